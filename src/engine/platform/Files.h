#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Whole files and folders, from any thread. What can't be done throws std::system_error, which names the
// file.
class Files {
 public:
  static bool Exists(const std::string& path);  // a file, not a folder
  static bool FolderExists(const std::string& path);
  static uint64_t Length(const std::string& path);

  static std::string Read(const std::string& path);
  // Atomic: writes a temporary file and renames it, so readers find the old content or the new one.
  static void Write(const std::string& path, std::string_view bytes);
  static void Append(const std::string& path, std::string_view bytes);

  static void Move(const std::string& from, const std::string& to);  // replaces a file that is there
  static void Delete(const std::string& path);  // a file, or a folder with all in it; absent is fine
  // Deletes what Write has left in and below a folder when the program was killed. Nobody may write there
  // now.
  static void DeleteUnfinished(const std::string& folder);
  static void CreateFolder(const std::string& path);  // with those above it; there already is fine
  // The names in a folder, sorted.
  static std::vector<std::string> List(const std::string& folder);

  // Joins a name that came from outside; one that would leave the folder throws std::invalid_argument.
  static std::string Join(const std::string& folder, std::string_view name);
  static bool StaysInside(std::string_view name);
  // Whether a path leads into the folder. One with ".." doesn't.
  static bool LiesIn(const std::string& folder, const std::string& path);
};

}  // namespace engine
