/*
 * Gathers the files of several source folders and what their layouts expand to, and packs both
 * into one bundle. Add must have seen the folders before the rest is called, and ExpandLayouts
 * must run before ListExpanded and Resolve, which walk its results. IsCurrent and Pack come after
 * Resolve: the one compares the expanded JSON with the bundle, the other writes it. The order in
 * which Pack adds entries is part of the contract, as HoldsExpanded looks for the expanded ones at
 * the end.
 */
#include "tools/pack/BundleFolder.h"

#include <algorithm>
#include <filesystem>
#include <set>
#include <span>
#include <stdexcept>

#include "engine/assets/BundleFile.h"
#include "engine/assets/BundleWriter.h"
#include "engine/platform/Files.h"
#include "tools/pack/AtlasFolder.h"
#include "tools/pack/FileName.h"

namespace fs = std::filesystem;
using engine::Files;

constexpr std::string_view atlasEnding = ".atlas";

// Turns "ui/icons.atlas" into "ui/icons". The path must have the ending, as it is cut off by
// length alone.
static std::string AtlasName(const std::string& path) {
  return path.substr(0, path.size() - atlasEnding.size());
}

void BundleFolder::Add(const std::string& folder) {
  folders_.push_back(folder);
  // The loop is written out because the iterator itself is needed to keep it from entering an
  // atlas folder. Such a folder counts as a single file, and its pictures are not listed on their
  // own.
  for (auto each = fs::recursive_directory_iterator(folder); each != fs::recursive_directory_iterator();
       ++each) {
    const std::string path = each->path().lexically_relative(folder);
    const bool isAtlas = each->is_directory() && path.ends_with(atlasEnding);
    if (isAtlas) each.disable_recursion_pending();
    // Sidecars are no entries of their own; Pack reads them through SettingsOf along with the file
    // they belong to.
    if ((!isAtlas && !each->is_regular_file()) || IsSidecar(each->path())) continue;
    if (path.ends_with(Layouts::ending))
      layouts_.emplace(each->path(), fs::path(path).parent_path());
    else if (!files_.emplace(path, each->path()).second)
      throw std::runtime_error(name_ + ": " + path + " is in two sources");
  }
}

// ---------------------------------------------------------------- layouts

void BundleFolder::ListFiles(Catalog& catalog) const {
  for (const auto& [path, file] : files_) {
    if (!path.ends_with(atlasEnding)) {
      const FileName name(path);
      catalog.Add({name_, name.name, name.kind, ""});
      continue;
    }
    // An atlas is listed as a texture and also as one sprite for each picture in it. The names are
    // made by FileName from the same folder listing as in AtlasFolder, so they agree with those in
    // the atlas's settings.
    catalog.Add({name_, AtlasName(path), "texture", ""});
    for (const std::string& picture : Files::List(file))
      if (const FileName name(picture); name.kind == "texture")
        catalog.Add({name_, name.name, "sprite", AtlasName(path)});
  }
}

void BundleFolder::ExpandLayouts(const Layouts& layouts) {
  std::set<std::string> templates;
  for (const auto& [file, folder] : layouts_) {
    engine::Json objects = layouts.Expand(file);
    if (file.ends_with(Layouts::sceneEnding)) {
      // A scene is named by its file alone, without its folder and its last two endings. Templates
      // below are named by the layout's folder and the object's name.
      expanded_.push_back({fs::path(file).stem().stem(), "scene", {{"objects", std::move(objects)}}});
      continue;
    }
    for (engine::Json& object : objects) {
      const std::string name = folder / object.at("name").get<std::string>();
      // A template may clash with one from another layout or with a JSON file in the sources, so
      // both are checked.
      if (!templates.insert(name).second || files_.contains(name + ".json"))
        throw std::runtime_error(file + ": there is a template " + name + " already");
      expanded_.push_back({name, "template", std::move(object)});
    }
  }
}

void BundleFolder::ListExpanded(Catalog& catalog) const {
  for (const Expanded& each : expanded_) catalog.Add({name_, each.name, each.kind, ""});
}

void BundleFolder::Resolve(const Layouts& layouts) {
  for (Expanded& each : expanded_) layouts.Resolve(each.json, name_);
}

// ---------------------------------------------------------------- the bundle

// What a layout expands to also depends on files elsewhere, so its time doesn't tell.
bool BundleFolder::HoldsExpanded() const {
  const engine::BundleFile bundle(target_);
  const auto& entries = bundle.Entries();
  // With 10 files and 3 expanded entries the bundle must hold 13, and its last 3 are compared. The
  // check also makes sure that there are enough entries for last(), which has no bounds check of
  // its own.
  if (entries.size() != files_.size() + expanded_.size()) return false;
  return std::ranges::equal(expanded_, std::span(entries).last(expanded_.size()),
                            [&](const Expanded& now, const engine::BundleFile::Entry& packed) {
                              return engine::WriteJson(now.json) == bundle.Read(packed);
                            });
}

bool BundleFolder::IsCurrent() const {
  if (!Files::Exists(target_)) return false;
  const auto made = fs::last_write_time(target_);
  const auto isNewer = [&](const fs::path& path) { return fs::last_write_time(path) > made; };
  const auto holdsNewer = [&](const std::string& folder) {
    // The times of folders count too: removing a file changes no other file's time, but it does
    // change that of its folder.
    return isNewer(folder) || std::ranges::any_of(fs::recursive_directory_iterator(folder), isNewer);
  };
  // The first test is against the running program, so a newly built packer packs everything again.
  // HoldsExpanded is last because it has to read the bundle, which is spared when a time has
  // already settled the matter.
  return !isNewer("/proc/self/exe") && std::ranges::none_of(folders_, holdsNewer) && HoldsExpanded();
}

// Files go first and expanded entries last, in the order of expanded_, as HoldsExpanded expects.
// Save is reached only when every entry could be added; an error in a file is thrown on with the
// file's path before it.
void BundleFolder::Pack() const {
  engine::BundleWriter writer(name_);
  for (const auto& [path, file] : files_) {
    try {
      if (path.ends_with(atlasEnding)) {
        AtlasFolder atlas(file);
        const std::string name = AtlasName(path);
        writer.Add(name, "texture", std::move(atlas.png), std::move(atlas.settings), name + ".png");
      } else {
        const FileName name(path);
        writer.Add(name.name, name.kind, Files::Read(file), SettingsOf(file), path);
      }
    } catch (const std::exception& error) {
      throw std::runtime_error(path + ": " + error.what());
    }
  }
  for (const Expanded& each : expanded_) writer.Add(each.name, each.kind, engine::WriteJson(each.json));
  writer.Save(target_);
}
