/*
 * Reads the manifest of a bundle once, in the constructor, and keeps its entries and an index by
 * name. Nothing changes them afterwards, and the archive locks its own reads, so several threads
 * can share one object. Open and Decode turn exceptions into log entries, while Read passes them
 * on.
 */
#include "engine/assets/BundleFile.h"

#include <algorithm>

#include "engine/assets/JsonValue.h"
#include "engine/core/Log.h"

namespace engine {

BundleFile::BundleFile(const std::string& path) : archive_(path) {
  const Json manifest = ReadJson(archive_.Read("manifest.json"));
  name_ = manifest.at("name").get<std::string>();
  // One budget for all files together. An archive of 10 MiB allows 266 MiB: a file of 200 leaves
  // 66, so another of 100 is refused. The comparison must precede the subtraction, which would
  // wrap around below zero. A missing file counts as 0 and only fails when it is read.
  uint64_t left = archive_.MostUnpacked();
  for (const Json& asset : manifest.at("assets")) {
    Entry& entry = entries_.emplace_back();
    entry.name = asset.at("name").get<std::string>();
    entry.kind = asset.at("kind").get<std::string>();
    entry.file = asset.at("file").get<std::string>();
    for (const auto& [name, setting] : asset.items())
      if (name != "name" && name != "kind" && name != "file") entry.settings.Set(name, ValueOf(setting));
    const uint64_t length = archive_.Length(entry.file);
    if (length > left) throw std::runtime_error("its files unpack to more than allowed");
    left -= length;
    if (entry.kind != sceneKind) indices_[entry.name].push_back(entries_.size() - 1);
  }
}

std::shared_ptr<const BundleFile> BundleFile::Open(const std::string& path) {
  try {
    return std::make_shared<BundleFile>(path);
  } catch (const std::exception& error) {
    Log::Error("Can't open the bundle " + path + ": " + error.what());
    return nullptr;
  }
}

const BundleFile::Entry* BundleFile::FindScene(std::string_view name) const {
  const auto found = std::ranges::find_if(
      entries_, [&](const Entry& entry) { return entry.kind == sceneKind && entry.name == name; });
  // Points into entries_, so it is valid only as long as this object.
  return found == entries_.end() ? nullptr : &*found;
}

std::vector<size_t> BundleFile::IndicesOf(std::string_view name) const {
  const std::vector<size_t>* indices = indices_.Find(name);
  return indices ? *indices : std::vector<size_t>();
}

AssetMaker BundleFile::Decode(const Entry& entry, std::string* bytes) const {
  try {
    const AssetReader* reader = FindAssetReader(entry.kind);
    if (!reader) throw std::runtime_error("nothing here reads the kind \"" + entry.kind + "\"");
    const StoredAsset stored{entry.name, Read(entry), entry.settings};
    // Copied before the reader runs, so the caller has the bytes even if the reader throws.
    if (bytes) *bytes = stored.bytes;
    return (*reader)(stored);
  } catch (const std::exception& error) {
    Log::Error("Can't load " + entry.name + " from " + name_ + ": " + error.what());
    // A callable maker, not an empty one: LoadAt takes an empty maker as "not decoded yet" and
    // would decode again.
    return [](const AssetLinks&) { return AssetObjects(); };
  }
}

}  // namespace engine
