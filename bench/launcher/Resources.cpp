// What a pool saves, and how long the frames take in which bundles are opened.
#include <benchmark/benchmark.h>
#include <time.h>

#include <algorithm>
#include <filesystem>

#include "app/pools/Classes.h"
#include "app/pools/UT_PrefabPool.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Content.h"
#include "engine/codecs/Text.h"
#include "engine/platform/Folders.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "launcher/Classes.h"
#include "launcher/bundles/AssetBundleManager.h"

namespace {

using engine::SceneObject;
using enum UT_PrefabPoolManager::PrefabType;

constexpr int copies = 1000;
constexpr int baseBundles = 80;  // as many as the client opens at its start
// A root with three children, so each copy is more than a single object.
constexpr const char* house = R"({"children": [{"name": "Walls"}, {"name": "Roof"}, {"name": "Smoke"}]})";

// The folder is the first member, since the constructor, Save and the destructor build their paths
// from it. The classes are registered before any bundle is opened.
struct Program {
  Program() {
    // A run that was broken off may have left its files behind.
    std::filesystem::remove_all(folder);
    engine::Folders::Set({folder + "/package", folder + "/data"});
    engine::RegisterSceneClasses();
    engine::RegisterAssetClasses();
    RegisterLauncherClasses();
    RegisterPoolsClasses();
  }
  ~Program() { std::filesystem::remove_all(folder); }

  void Save(const std::string& name, int templates) {
    engine::BundleWriter writer(name);
    // The names count from 0, so a bundle with one template holds just "House0".
    for (int i = 0; i < templates; ++i) writer.Add(engine::Concat("House", i), "template", house);
    std::filesystem::create_directories(folder + "/package/Android");
    writer.Save(folder + "/package/Android/" + name);
  }

  const std::string folder = std::filesystem::temp_directory_path() / "varnmark-bench-resources";
  engine::Content content;
  engine::App app;
  AssetBundleManager& bundles = SceneObject::New("AssetBundleManager").Add<AssetBundleManager>();
  UT_PrefabPoolManager& pools = SceneObject::New("UT_PrefabPoolManager").Add<UT_PrefabPoolManager>();
};

// Takes 1,000 houses and gives them back; the pool keeps so many.
void TakeAndReturn(benchmark::State& state, int kept) {
  Program program;
  program.Save("pt_model.bd", 1);
  // Loading goes on over several frames, so the app has to be stepped until the bundle is there.
  program.bundles.LoadAssetBundle(PT_MODEL);
  while (!program.bundles.GetLoadedAssetBundle(PT_MODEL)) program.app.Step(0.01f);
  // Set before Init, with the number of copies to keep as its last value.
  program.pools.m_kModelPrefabPoolConfigList = {{"House0", "", kept}};
  program.pools.Init();
  std::vector<engine::Ref<engine::Object>> houses(copies);
  // Takes all 1,000 before it returns the first, so the pool can't get by with handing out one
  // copy again and again.
  const auto run = [&] {
    for (auto& each : houses) each = program.pools.Alloc(PT_MODEL, "House0");
    for (auto& each : houses) program.pools.Dealloc(PT_MODEL, each);
  };
  // An untimed round fills the pool; from then on the timed ones can reuse what it keeps.
  run();
  for (auto _ : state) {
    run();
    // The clock stands still during the step, so the freeing isn't part of either figure.
    state.PauseTiming();
    program.app.Step(0.01f);  // frees what was destroyed
    state.ResumeTiming();
  }
}
void TakeAndReturn1000FromAPool(benchmark::State& state) {
  TakeAndReturn(state, copies);
}
// With nothing kept, each Alloc has to make a house and each Dealloc destroys it.
void MakeAndDestroyThe1000(benchmark::State& state) {
  TakeAndReturn(state, 0);
}
BENCHMARK(TakeAndReturn1000FromAPool)->Unit(benchmark::kMillisecond);
BENCHMARK(MakeAndDestroyThe1000)->Unit(benchmark::kMillisecond);

// What this thread itself has worked: on a busy machine a frame also waits for its turn.
double WorkedSeconds() {
  // Work that other threads do for this one isn't in it.
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
}

// The time is that of the longest frame.
void OpenBundles(benchmark::State& state, bool atOnce) {
  Program program;
  std::vector<std::string> names;
  // 80 bundles with 500 templates each, 40,000 in all, written before the timing.
  for (int i = 0; i < baseBundles; ++i)
    program.Save(names.emplace_back(engine::Concat("base", i, ".bd")), 500);
  for (auto _ : state) {
    double longest = 0;
    // The work and the step after it count as one frame, and the longest so far is kept.
    const auto measure = [&](const auto& work) {
      const double start = WorkedSeconds();
      work();
      program.app.Step(0.01f);
      longest = std::max(longest, WorkedSeconds() - start);
    };
    // The first frame. At once, it contains the opening of all the bundles; otherwise it only asks
    // for them, and the frames below go on until the engine holds all 80.
    measure([&] {
      for (const std::string& name : names)
        if (atOnce)
          engine::Bundle::Open(AssetBundleManager::GetBundlePath(name, false, false));
        else
          program.bundles.LoadAssetBundle(name, false);
    });
    while (engine::Bundle::All().size() < names.size()) measure([] {});
    // Reports the longest frame as the iteration's time, so the benchmark's figure is the mean of
    // these over 20 rounds.
    state.SetIterationTime(longest);
    // Closed by the same road by which they were opened, so that the next round starts with none.
    for (const engine::Ref<engine::Bundle>& bundle : engine::Bundle::All())
      if (atOnce)
        bundle->Close(true);
      else
        program.bundles.UnloadAssetBundle(std::string(bundle->Name()), true);
    // Outside measure, so the cost of closing doesn't count as a frame.
    program.app.Step(0.01f);
  }
}
void LongestFrameWhile80BundlesOpen(benchmark::State& state) {
  OpenBundles(state, false);
}
// The counterpart without the manager: the engine opens the files directly within one frame.
void LongestFrameWhenTheyOpenAtOnce(benchmark::State& state) {
  OpenBundles(state, true);
}
BENCHMARK(LongestFrameWhile80BundlesOpen)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(20);
BENCHMARK(LongestFrameWhenTheyOpenAtOnce)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(20);

}  // namespace
