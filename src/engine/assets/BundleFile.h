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

  // Throws std::exception, which says what is wrong.
  explicit BundleFile(const std::string& path);
  // Null, with an error in the log, when it can't be read.
  static std::shared_ptr<const BundleFile> Open(const std::string& path);

  const std::string& Name() const { return name_; }
  const std::vector<Entry>& Entries() const { return entries_; }
  const Entry* FindScene(std::string_view name) const;
  // The assets of that name: several of different kinds may share one.
  std::vector<size_t> IndicesOf(std::string_view name) const;

  std::string Read(const Entry& entry) const { return archive_.Read(entry.file); }
  // Everything that can be done away from the main thread. What is damaged is told in the log and makes
  // nothing. The asset's file is given, too, where it is wanted.
  AssetMaker Decode(const Entry& entry, std::string* bytes = nullptr) const;

 private:
  Archive archive_;
  std::string name_;
  std::vector<Entry> entries_;
  OrderedMap<std::string, std::vector<size_t>> indices_;  // of all but scenes
};

}  // namespace engine
