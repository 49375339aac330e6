#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Where the running program finds its files. Set once at start, before other threads run; without a closing
// "/".
struct Folders {
  std::string package;  // what was installed; read only
  std::string data;     // what the program itself keeps from run to run, preferences among them

  // The client's own files; it may empty this folder without losing the preferences.
  std::string Persistent() const { return data + "/files"; }

  // The address of a file of the package, "jar:file://<package>!/assets/<name>".
  std::string PackageAddress(std::string_view name) const;
  // The file behind such an address; none for any other one, or for a name that would leave the package.
  std::optional<std::string> PackageFile(std::string_view address) const;

  // Whether a file lies in the package or among the client's own files. What comes from a server, such as
  // scripts and addresses, may read no others.
  bool Holds(const std::string& path) const;

  static const Folders& Current();
  // Makes the folders for data if need be. Nobody but the player can look into them.
  static void Set(Folders folders);
};

}  // namespace engine
