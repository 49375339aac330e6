/*
 * Derives an asset's name and kind from its file name, and tells settings files from assets. A
 * known ending gives a default kind, which a second ending before it can replace. Settings are
 * looked up on disk, so those functions need a path that can be opened from the working directory.
 */
#include "tools/pack/FileName.h"

#include <algorithm>
#include <filesystem>
#include <utility>

#include "engine/assets/AssetReader.h"
#include "engine/assets/BundleFile.h"
#include "engine/platform/Files.h"

namespace {

constexpr std::pair<std::string_view, std::string_view> kindsByEnding[] = {
    {".json", "template"}, {".png", "texture"}, {".jpg", "texture"}, {".jpeg", "texture"}, {".glb", "model"},
    {".ogg", "sound"},     {".wav", "sound"},   {".flac", "sound"},  {".txt", "text"},     {".bytes", "text"},
};

bool IsKind(std::string_view text) {
  return text == engine::BundleFile::sceneKind || engine::FindAssetReader(text);
}

}  // namespace

FileName::FileName(std::string_view file) : name(file), kind("text") {
  const auto* known = std::ranges::find_if(kindsByEnding, [&](const auto& each) {
    // The ending must leave a name over, so a file called just ".json" stays a text under its full
    // name.
    return file.size() > each.first.size() && file.ends_with(each.first);
  });
  if (known == std::end(kindsByEnding)) return;
  kind = known->second;
  name.resize(name.size() - known->first.size());
  const size_t dot = name.rfind('.');
  // An inner ending counts only if it is a kind: "Red.material.json" becomes the material "Red",
  // while in "Red.old.json" an unknown "old" stays in the name.
  if (dot == std::string::npos || !IsKind(std::string_view(name).substr(dot + 1))) return;
  kind = name.substr(dot + 1);
  name.resize(dot);
}

constexpr std::string_view settingsEnding = ".json";

std::string SettingsOf(const std::string& path) {
  const std::string beside = path + std::string(settingsEnding);
  return engine::Files::Exists(beside) ? engine::Files::Read(beside) : "{}";
}

bool IsSidecar(const std::string& file) {
  if (!file.ends_with(settingsEnding)) return false;
  const std::filesystem::path other = file.substr(0, file.size() - settingsEnding.size());
  // "Red.png.json" is a sidecar if "Red.png" exists. "UI_Title.json" isn't one even beside a
  // folder "UI_Title", which has no extension.
  return other.has_extension() && std::filesystem::exists(other);
}
