// The whole client on the sandbox's world map. Times are the processor's, in milliseconds.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "Timings.h"
#include "app/GameMain.h"
#include "engine/core/Clock.h"
#include "render/camera/CA_Controller_Base.h"
#include "server/world/Marches.h"
#include "walks/WorldMapWalk.h"
#include "world/marches/LC_GlobalActionManager.h"

namespace {

// The empty TestBody makes the fixture a class that can be created here, outside a test.
struct Game : WorldMapWalk {
  void TestBody() override {}
};

// 100 entries with their titles and 100 marches, all within the window that the client polls.
void CrowdedView(benchmark::State& state) {
  constexpr size_t wanted = 100;
  Game game;
  game.LogIn();
  game.EnterWorld();
  game.Server().Game().WithWorld([](World& world) {
    Land land(world);
    const Area window = Land::firstHome.Square(0).Grown(15);
    // The loop counts what stands inside the window, not what was added, so an entry that lands
    // outside leads to another attempt. Each third one is a monster; the others take the mine
    // kinds at offsets 1, 2, 4 and 5.
    for (int32_t i = 0; land.Within(window).size() < wanted; ++i)
      land.Add(i % 3 ? Land::firstMineKind + i % 6 : Land::monsterKind, 1,
               land.FreeNear(Land::firstHome, 1, 1));
    const std::vector<Land::Entry> targets = land.Within(window);
    for (size_t i = 0; MarchesOf(world).size() < wanted; ++i)
      SendPatrol(world, i % 2 ? Game::ada : Game::grim, Tile::Of(targets[i]->simpleEntry->tileId),
                 engine::WallClock::UtcMilliseconds() / 1000);
  });
  game.Pass(11);
  game.DrawFrame();

  Timings whole, own;
  for (auto _ : state) {
    // Each round draws two frames, one with draw calls and one without. The benchmark's own time
    // covers both, so the counters are the figures to read.
    whole.Take([&] { game.DrawFrame(); });
    own.Take([&] { WithoutDrawCalls([&] { game.DrawFrame(); }); });
  }
  state.counters["entries"] = LC_WorldManager::Instance()->GetWorldDataMap().Size();
  state.counters["marches"] = LC_GlobalActionManager::Instance()->GetAllActionList().size();
  state.counters["frame"] = Median(whole.allThreads);
  state.counters["frame_main"] = Median(whole.mainThread);
  state.counters["own_work"] = Median(own.mainThread);
}
BENCHMARK(CrowdedView)->Iterations(60)->Unit(benchmark::kMillisecond);

// From one side of the world to the other, at 10 tiles a second. Memory includes the servers'.
void DragAcross(benchmark::State& state) {
  // Half a tile per frame at 10 tiles a second means 20 frames a second, and 1980 frames for the
  // whole way.
  constexpr float tilesPerFrame = 0.5f, row = 300;
  // Large blocks are mapped apart from the heap and counted in hblkhd only, so both numbers are
  // needed.
  const auto megabytes = [] { return double(mallinfo2().uordblks + mallinfo2().hblkhd) / (1 << 20); };
  Game game;
  game.LogIn();
  game.EnterWorld();
  game.DrawFrame();
  game.LookAt(0, row);
  game.DrawFrame();

  Timings frames;
  for (auto _ : state)
    for (float x = 0; x < 990; x += tilesPerFrame) {
      GameMain::Instance()->GetMainCameraCtrl()->LookAt({x, 0, row}, true);
      // Only the frame is timed; moving the camera and taking the requests stay outside.
      frames.Take([&] { game.DrawFrame(); });
      game.TakeRequests();
      // Halves are exact in a float, so x meets 100 exactly, after 200 steps. A step such as 0.1
      // could miss it.
      if (x == 100) state.counters["MB_after_100_tiles"] = megabytes();
    }
  state.counters["MB_at_end"] = megabytes();
  state.counters["median_main"] = Median(frames.mainThread);
  state.counters["longest_over_median"] = std::ranges::max(frames.mainThread) / Median(frames.mainThread);
}
BENCHMARK(DragAcross)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
