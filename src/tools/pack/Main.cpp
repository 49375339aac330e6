#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <sstream>

#include "app/lua/GameClasses.h"
#include "engine/audio/SoundCard.h"
#include "engine/core/ClassInfo.h"
#include "engine/core/Log.h"
#include "engine/core/Threads.h"
#include "engine/platform/Files.h"
#include "tools/pack/BundleFolder.h"
#include "tools/pack/Check.h"
#include "tools/pack/ScriptReferencePage.h"

namespace fs = std::filesystem;
using engine::Log;

namespace {

constexpr const char* usage =
    "varnmark-pack SOURCE[:SOURCE...] TARGET [PACKAGE]\n"
    "varnmark-pack --classes\n"
    "varnmark-pack --script-reference\n"
    "\n"
    "Turns every folder below SOURCE whose name has an extension (pt_ui.bd) into a bundle below TARGET, and\n"
    "copies the files outside of them. What is up to date stays. The content may refer to the bundles and\n"
    "built-in resources of PACKAGE, which is TARGET unless given. docs/content.md tells all about it.\n"
    "Several sources count as one folder with the files of all.\n"
    "The second form lists the classes that content may name, with their fields.\n"
    "The third writes the page docs/script-reference.md, which lists what scripts can call.\n";

// The client knows those in the folder Android by their place below it.
std::string BuiltName(const fs::path& name) {
  return *name.begin() == "Android" ? name.lexically_relative("Android") : name;
}

// What the sources hold.
struct Sources {
  std::vector<BundleFolder> bundles;
  std::map<fs::path, std::string> parts;   // the files of values and parts, by their names
  std::map<fs::path, std::string> scenes;  // layouts outside of bundles, by the files that they become
};

// Other files are copied on the way.
void Collect(const fs::path& source, const fs::path& target, Sources& sources) {
  for (auto each = fs::recursive_directory_iterator(source); each != fs::recursive_directory_iterator();
       ++each) {
    const fs::path name = each->path().lexically_relative(source), to = target / name;
    if (each->is_directory() && name.has_extension()) {
      each.disable_recursion_pending();
      const auto known = std::ranges::find(sources.bundles, to.string(), &BundleFolder::Target);
      (known != sources.bundles.end() ? *known : sources.bundles.emplace_back(BuiltName(name), to))
          .Add(each->path());
    } else if (name.extension() == Layouts::sharedEnding) {
      sources.parts[name] = each->path();
    } else if (name.string().ends_with(Layouts::sceneEnding)) {
      sources.scenes[to.parent_path() / (to.stem().stem() += ".json")] = each->path();
    } else if (each->is_regular_file()) {
      fs::create_directories(to.parent_path());
      const std::string bytes = engine::Files::Read(each->path());
      if (!engine::Files::Exists(to) || engine::Files::Read(to) != bytes) engine::Files::Write(to, bytes);
    }
  }
}

// The scenes outside of bundles come last, so that they can list the templates of all.
void ExpandLayouts(Sources& sources) {
  Catalog catalog;
  Layouts layouts(catalog);
  for (const BundleFolder& bundle : sources.bundles) bundle.ListFiles(catalog);
  for (const auto& [name, file] : sources.parts) layouts.Share(file);
  for (BundleFolder& bundle : sources.bundles) bundle.ExpandLayouts(layouts);
  for (const BundleFolder& bundle : sources.bundles) bundle.ListExpanded(catalog);
  for (BundleFolder& bundle : sources.bundles) bundle.Resolve(layouts);
  for (const auto& [target, file] : sources.scenes) {
    engine::Json scene = {{"objects", layouts.Expand(file)}};
    layouts.Resolve(scene, "");
    fs::create_directories(target.parent_path());
    engine::Files::Write(target, engine::WriteJson(scene));
  }
}

// The files of the bundles that were out of date.
std::vector<std::string> Pack(const std::vector<BundleFolder>& bundles) {
  std::vector<std::string> packed;
  std::vector<engine::Job> jobs;  // end before this returns
  for (const BundleFolder& bundle : bundles) {
    if (bundle.IsCurrent()) continue;
    packed.push_back(bundle.Target());
    jobs.push_back(engine::Job::Schedule([&bundle] {
      try {
        bundle.Pack();
      } catch (const std::exception& error) {
        Log::Error(bundle.Target() + ": " + error.what());
      }
    }));
  }
  return packed;
}

// Each with its base, and the fields that it adds.
void PrintClasses() {
  for (const engine::ClassInfo* type : engine::ClassInfo::All()) {
    std::printf("%s%s%s\n", type->Name().c_str(), type->Base() ? " : " : "",
                type->Base() ? type->Base()->Name().c_str() : "");
    for (const engine::ClassInfo::Field& field : type->OwnFields())
      if (field.copy) std::printf("    %s\n", field.name.c_str());
  }
}

int Run(const std::string& folders, const fs::path& target, const fs::path& package) {
  std::atomic<int> errors = 0;
  // What the client would only warn of, such as a name that leads nowhere, is a fault in the sources, too.
  const auto subscription = Log::Subscribe(Log::Delivery::AtOnce, [&](const Log::Entry& entry) {
    using enum Log::Kind;
    if (entry.kind == Warning || entry.kind == Error || entry.kind == Exception) ++errors;
  });
  Sources sources;
  std::istringstream list(folders);
  for (std::string folder; std::getline(list, folder, ':');) Collect(folder, target, sources);
  ExpandLayouts(sources);
  const std::vector<std::string> packed = Pack(sources.bundles);
  std::vector<std::string> scenes;
  for (const auto& [file, layout] : sources.scenes) scenes.push_back(file);
  if (errors == 0 && packed.size() + scenes.size() > 0) CheckContent(packed, scenes, {target, package});
  std::printf("%zu of %zu bundles packed\n", packed.size(), sources.bundles.size());
  if (errors == 0) return 0;
  for (const std::string& file : packed) fs::remove(file);  // so that the next run tells again
  return 1;
}

}  // namespace

int main(int argc, char** argv) {
  engine::SoundCard::UseLoopback();  // sounds are loaded, not played: that needs no device
  RegisterGameClasses();
  if (argc == 2 && argv[1] == std::string_view("--classes")) {
    PrintClasses();
    return 0;
  }
  if (argc == 2 && argv[1] == std::string_view("--script-reference")) {
    std::fputs(ScriptReferencePage().c_str(), stdout);
    return 0;
  }
  if (argc < 3 || argc > 4) {
    std::fputs(usage, stderr);
    return 2;
  }
  try {
    return Run(argv[1], argv[2], argv[argc - 1]);
  } catch (const std::exception& error) {
    Log::Error(error.what());
    return 1;
  }
}
