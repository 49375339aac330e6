#include "tools/pack/BundleFolder.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <stdexcept>

#include "engine/assets/BundleWriter.h"
#include "engine/platform/Files.h"
#include "tools/pack/AtlasFolder.h"
#include "tools/pack/FileName.h"

namespace fs = std::filesystem;
using engine::Files;

BundleFolder::BundleFolder(std::string folder, std::string name, std::string target)
    : folders_{std::move(folder)}, name_(std::move(name)), target_(std::move(target)) {}

bool BundleFolder::IsCurrent() const {
  if (!Files::Exists(target_)) return false;
  const auto made = fs::last_write_time(target_);
  if (fs::last_write_time("/proc/self/exe") > made) return false;
  const auto isNewer = [&](const fs::path& path) { return fs::last_write_time(path) > made; };
  return std::ranges::none_of(folders_, [&](const std::string& folder) {
    return isNewer(folder) || std::ranges::any_of(fs::recursive_directory_iterator(folder), isNewer);
  });
}

void BundleFolder::Pack() const {
  constexpr std::string_view atlasEnding = ".atlas";
  std::map<std::string, std::string> files;  // by their paths from the folder on
  for (const std::string& folder : folders_)
    for (auto each = fs::recursive_directory_iterator(folder); each != fs::recursive_directory_iterator();
         ++each) {
      const std::string path = each->path().lexically_relative(folder);
      const bool isAtlas = each->is_directory() && path.ends_with(atlasEnding);
      if (isAtlas) each.disable_recursion_pending();
      if ((isAtlas || each->is_regular_file()) && !files.emplace(path, each->path()).second)
        throw std::runtime_error(path + " is in two sources");
    }

  engine::BundleWriter writer(name_);
  for (const auto& [path, file] : files) {
    if (IsSidecar(file)) continue;
    try {
      if (path.ends_with(atlasEnding)) {
        AtlasFolder atlas(file);
        const std::string name = path.substr(0, path.size() - atlasEnding.size());
        writer.Add(name, "texture", std::move(atlas.png), std::move(atlas.settings), name + ".png");
      } else {
        const FileName name(path);
        writer.Add(name.name, name.kind, Files::Read(file), SettingsOf(file), path);
      }
    } catch (const std::exception& error) {
      throw std::runtime_error(path + ": " + error.what());
    }
  }
  writer.Save(target_);
}
