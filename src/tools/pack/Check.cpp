/*
 * Opens bundles, then builds their scenes and loads their other entries, so that problems show up
 * as log entries on stderr. A log subscription prints each entry behind the place being checked,
 * which the loops update as they go. Everything is opened before the first check, because scenes
 * and assets may refer to other bundles. A scene that throws is logged, and the check goes on with
 * the next.
 */
#include "tools/pack/Check.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "engine/assets/BundleFile.h"
#include "engine/assets/Content.h"
#include "engine/assets/ObjectTrees.h"
#include "engine/core/Log.h"
#include "engine/graphics/AssetKinds.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"

namespace fs = std::filesystem;
using namespace engine;

namespace {

// Goes by the content: the first two bytes must be "PK", as in a ZIP archive. A shorter file
// leaves zeros in the array and doesn't match.
bool IsBundle(const fs::directory_entry& entry) {
  if (!entry.is_regular_file() || entry.path().filename() == "resources.bd") return false;
  char start[2] = {};
  std::ifstream(entry.path()).read(start, sizeof start);
  return start[0] == 'P' && start[1] == 'K';
}

void OpenAll(const std::vector<std::string>& files, const std::vector<std::string>& folders) {
  std::vector<fs::path> open;
  const auto add = [&](const fs::path& file) {
    const fs::path path = fs::canonical(file);
    // Compared by canonical path, so a bundle that is both listed and found in a folder is opened
    // once.
    if (std::ranges::find(open, path) == open.end()) Bundle::Open(open.emplace_back(path));
  };
  for (const std::string& file : files) add(file);
  for (const std::string& folder : folders)
    for (const fs::directory_entry& each : fs::recursive_directory_iterator(folder))
      if (IsBundle(each)) add(each.path());
}

void CheckScene(const std::string& json, Bundle* home) {
  try {
    const Scenes::TargetScope target(Content::Current().Templates());
    ObjectTrees(json).Build(ContentLinks(home));
  } catch (const std::exception& error) {
    Log::Error(error.what());
  }
}

}  // namespace

void CheckContent(const std::vector<std::string>& bundles, const std::vector<std::string>& scenes,
                  const std::vector<std::string>& folders) {
  std::string place;
  Log::SetTerminal(false);
  // The callback holds a reference to place, so entries must be delivered at once: later, place
  // would already name another entry.
  const auto subscription = Log::Subscribe(Log::Delivery::AtOnce, [&](const Log::Entry& entry) {
    std::fprintf(stderr, "error: %s%s\n", place.c_str(), entry.text.c_str());
  });

  LetBundlesHoldShaderCode();
  // At least one folder is needed, as back() is undefined on an empty list.
  Folders::Set({folders.back(), ""});
  Content content;
  OpenAll(bundles, folders);
  for (const std::string& path : scenes) {
    place = path + ": ";
    CheckScene(Files::Read(path), nullptr);
  }
  for (const std::string& path : bundles) {
    const auto file = BundleFile::Open(path);
    const Ref<Bundle> bundle = file ? Bundle::Find(file->Name()) : Ref<Bundle>();
    if (!bundle) continue;
    for (const BundleFile::Entry& entry : file->Entries()) {
      place = file->Name() + ", " + entry.name + ": ";
      if (entry.kind == BundleFile::sceneKind)
        CheckScene(file->Read(entry), bundle);
      else if (FindAssetReader(entry.kind))
        bundle->LoadAll(entry.name);
      else
        Log::Error("unknown kind " + entry.kind);
    }
    place.clear();
  }
  Log::SetTerminal(true);
}
