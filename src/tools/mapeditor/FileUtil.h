#pragma once

#include <string>
#include <string_view>

#include "engine/codecs/Text.h"

namespace orvikP {

// Parts of path names. "\" counts as "/".
struct FileUtil {
  // What follows the last ".".
  static std::string GetFilePostfix(std::string_view fileName) {
    const size_t dot = fileName.rfind('.');
    return dot == fileName.npos ? "" : WithSlashes(fileName.substr(dot + 1));
  }

  // The folder around a file or folder, with its closing "/".
  static std::string GetFolderPath(std::string_view path) {
    std::string folder = WithSlashes(path);
    folder.erase(folder.find_last_not_of('/') + 1);
    return folder.erase(folder.rfind('/') + 1);
  }

  static std::string GetFileName(std::string_view path, bool needPostfix) {
    const std::string_view name = path.substr(path.find_last_of("/\\") + 1);
    return std::string(needPostfix ? name : name.substr(0, name.rfind('.')));
  }

 private:
  static std::string WithSlashes(std::string_view path) { return engine::ReplaceAll(path, "\\", "/"); }
};

}  // namespace orvikP
