#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <sstream>

#include "engine/core/ClassInfo.h"
#include "engine/core/Log.h"
#include "engine/core/Threads.h"
#include "tools/pack/BundleFolder.h"
#include "tools/pack/Check.h"

namespace fs = std::filesystem;
using engine::Log;

namespace {

constexpr const char* usage =
    "varnmark-pack SOURCE[:SOURCE...] TARGET [PACKAGE]\n"
    "varnmark-pack --classes\n"
    "\n"
    "Turns every folder below SOURCE whose name has an extension (pt_ui.bd) into a bundle below TARGET, and\n"
    "copies the files outside of them. What is up to date stays. The content may refer to the bundles and\n"
    "built-in resources of PACKAGE, which is TARGET unless given. docs/content.md tells all about it.\n"
    "Several sources count as one folder with the files of all.\n"
    "The second form lists the classes that content may name, with their fields.\n";

// The client knows those in the folder Android by their place below it.
std::string BuiltName(const fs::path& name) {
  return *name.begin() == "Android" ? name.lexically_relative("Android") : name;
}

// Adds the folders that become bundles. Other files are copied on the way.
void Collect(const fs::path& source, const fs::path& target, std::vector<BundleFolder>& bundles) {
  for (auto each = fs::recursive_directory_iterator(source); each != fs::recursive_directory_iterator();
       ++each) {
    const fs::path name = each->path().lexically_relative(source), to = target / name;
    if (each->is_directory() && name.has_extension()) {
      each.disable_recursion_pending();
      const auto known = std::ranges::find(bundles, to.string(), &BundleFolder::Target);
      if (known != bundles.end())
        known->Add(each->path());
      else
        bundles.emplace_back(each->path(), BuiltName(name), to);
    } else if (each->is_regular_file()) {
      fs::create_directories(to.parent_path());
      fs::copy_file(each->path(), to, fs::copy_options::update_existing);
    }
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

int Run(const std::string& sources, const fs::path& target, const fs::path& package) {
  std::atomic<int> errors = 0;
  const auto subscription = Log::Subscribe(Log::Delivery::AtOnce, [&](const Log::Entry& entry) {
    if (entry.kind == Log::Kind::Error || entry.kind == Log::Kind::Exception) ++errors;
  });
  std::vector<BundleFolder> bundles;
  std::istringstream list(sources);
  for (std::string source; std::getline(list, source, ':');) Collect(source, target, bundles);
  const std::vector<std::string> packed = Pack(bundles);
  if (errors == 0 && !packed.empty()) CheckBundles(packed, {target, package});
  std::printf("%zu of %zu bundles packed\n", packed.size(), bundles.size());
  if (errors == 0) return 0;
  for (const std::string& file : packed) fs::remove(file);  // so that the next run tells again
  return 1;
}

}  // namespace

int main(int argc, char** argv) {
  RegisterContentClasses();
  if (argc == 2 && argv[1] == std::string_view("--classes")) {
    PrintClasses();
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
