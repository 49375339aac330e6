/*
 * Keeps the folders of the running program in one shared object and translates between package
 * addresses and file paths. Set replaces that object whole, and Current gives a reference to it,
 * so later changes show through references already handed out.
 */
#include "engine/platform/Folders.h"

#include <filesystem>

#include "engine/platform/Files.h"

namespace engine {
namespace {

Folders& TheFolders() {
  // Never destroyed, so destructors of other static objects can still use it at exit.
  static Folders& folders = *new Folders;
  return folders;
}

}  // namespace

std::string Folders::PackageAddress(std::string_view name) const {
  return "jar:file://" + package + "!/assets/" + std::string(name);
}

std::optional<std::string> Folders::PackageFile(std::string_view address) const {
  const std::string start = PackageAddress("");
  if (!address.starts_with(start)) return std::nullopt;
  address.remove_prefix(start.size());
  if (!Files::StaysInside(address)) return std::nullopt;
  return package + "/" + std::string(address);
}

bool Folders::Holds(const std::string& path) const {
  return Files::LiesIn(package, path) || Files::LiesIn(Persistent(), path);
}

const Folders& Folders::Current() {
  return TheFolders();
}

void Folders::Set(Folders folders) {
  if (!folders.data.empty()) {
    // This makes the data folder too, as the parent, and so has to come before its permissions are
    // changed.
    Files::CreateFolder(folders.Persistent());
    // The name that a visitor signs in with lies there.
    std::error_code ignored;
    using enum std::filesystem::perms;
    std::filesystem::permissions(folders.data, group_all | others_all, std::filesystem::perm_options::remove,
                                 ignored);
  }
  TheFolders() = std::move(folders);
}

}  // namespace engine
