#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Archive.h"
#include "engine/assets/AssetReader.h"

namespace engine {

// What a bundle stores: its manifest and its files. Any thread may read it.
class BundleFile {
 public:
  static constexpr std::string_view sceneKind = "scene";  // loaded by Scenes, not as an asset

  struct Entry {
    std::string name, kind, file;
    Value::Map settings;
  };

  // Throws std::exception, which says what is wrong, as Decode does.
  explicit BundleFile(const std::string& path);

  // Null, with an error in the log, when it can't be read.
  static std::shared_ptr<const BundleFile> Open(const std::string& path);

  const std::string& Name() const { return name_; }
  const std::vector<Entry>& Entries() const { return entries_; }
  const Entry* FindScene(std::string_view name) const;
  std::string Read(const Entry& entry) const { return archive_.Read(entry.file); }
  // Everything that can be done away from the main thread.
  AssetMaker Decode(const Entry& entry) const;

 private:
  Archive archive_;
  std::string name_;
  std::vector<Entry> entries_;
};

}  // namespace engine
