#include "tools/pack/BundleFolder.h"

#include <algorithm>
#include <filesystem>
#include <stdexcept>
#include <vector>

#include "engine/assets/BundleWriter.h"
#include "engine/platform/Files.h"
#include "tools/pack/AtlasFolder.h"
#include "tools/pack/FileName.h"

namespace fs = std::filesystem;
using engine::Files;

BundleFolder::BundleFolder(std::string folder, std::string name, std::string target)
    : folder_(std::move(folder)), name_(std::move(name)), target_(std::move(target)) {}

bool BundleFolder::IsCurrent() const {
  if (!Files::Exists(target_)) return false;
  const auto made = fs::last_write_time(target_);
  if (fs::last_write_time("/proc/self/exe") > made || fs::last_write_time(folder_) > made) return false;
  return std::ranges::none_of(fs::recursive_directory_iterator(folder_),
                              [&](const fs::directory_entry& each) { return each.last_write_time() > made; });
}

void BundleFolder::Pack() const {
  constexpr std::string_view atlasEnding = ".atlas";
  std::vector<std::string> paths;  // from the folder on
  for (auto each = fs::recursive_directory_iterator(folder_); each != fs::recursive_directory_iterator();
       ++each) {
    const std::string path = each->path().lexically_relative(folder_);
    const bool isAtlas = each->is_directory() && path.ends_with(atlasEnding);
    if (isAtlas) each.disable_recursion_pending();
    if (isAtlas || each->is_regular_file()) paths.push_back(path);
  }
  std::ranges::sort(paths);

  engine::BundleWriter writer(name_);
  for (const std::string& path : paths) {
    const std::string file = folder_ + "/" + path;
    if (TellsAboutAnother(file)) continue;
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
