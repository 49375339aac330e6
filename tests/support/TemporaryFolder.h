#pragma once

#include <stdlib.h>

#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/platform/Folders.h"

// An empty folder that goes with everything in it when the test ends.
class TemporaryFolder {
 public:
  explicit TemporaryFolder(const std::filesystem::path& parent = std::filesystem::temp_directory_path()) {
    std::string pattern = (parent / "varnmark-test-XXXXXX").string();
    if (!mkdtemp(pattern.data())) throw std::runtime_error("no temporary folder");
    path_ = pattern;
  }
  TemporaryFolder(const TemporaryFolder&) = delete;
  ~TemporaryFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(path_, ignored);
  }

  const std::string& Path() const { return path_; }
  std::string operator/(std::string_view name) const { return path_ + "/" + std::string(name); }

 private:
  std::string path_;
};

// Lets the program under test begin as if newly installed: empty folders "package" and "data", no
// preferences.
class TemporaryInstallation : public TemporaryFolder {
 public:
  TemporaryInstallation() : former_(engine::Folders::Current()) {
    std::filesystem::create_directories(*this / "package");
    engine::Folders::Set({*this / "package", *this / "data"});
  }
  ~TemporaryInstallation() { engine::Folders::Set(former_); }

 private:
  engine::Folders former_;
};
