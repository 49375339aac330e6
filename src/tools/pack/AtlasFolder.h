#pragma once

#include <string>

// One picture with all PNG and JPEG files of a folder in it, and the manifest's settings that name each part.
struct AtlasFolder {
  // Throws std::runtime_error when a picture is damaged or they don't all fit.
  explicit AtlasFolder(const std::string& folder);

  std::string png;
  std::string settings;  // JSON
};
