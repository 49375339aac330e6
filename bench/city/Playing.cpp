// The whole client in the sandbox's city, off-screen.
#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include "Timings.h"
#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/platform/Preferences.h"
#include "launcher/hotupdate/LauncherPopups.h"
#include "render/RD_RendererCombineManager.h"
#include "render/camera/CA_Controller_Base.h"
#include "server/city/City.h"
#include "support/SandboxGame.h"
#include "ui/core/UI_Manager.h"
#include "util/LC_Helper.h"

namespace {

constexpr uint32_t road = 1200000, fountain = 1210000, energyTower = 1190000;

struct Game : SandboxGame {
  void TestBody() override {}

  engine::Ref<LC_Scene_MainCity> EnterCity() {
    engine::Preferences::Shared().SetText("username", "player");
    engine::Preferences::Shared().SetInt(LC_Helper::FIRSTLOGIN, 1);
    StartClient();
    engine::Ref<UI_HotUpdatePopup> update;
    const auto isOpen = [](const char* screen) {
      return UI_Manager::Instance() && UI_Manager::Instance()->IsUIOpened(screen);
    };
    for (int frames = 0; !isOpen("UI_SYSTEM_MAINCITYUI") || isOpen("UI_SYSTEM_LOGIN"); ++frames) {
      if (frames > 1000) throw std::runtime_error("The city doesn't come");
      if (!update && (update = engine::Scenes::FindFirst<UI_HotUpdatePopup>())) update->OnButtonUpdate();
      DrawFrame();  // else no shader is warmed up
    }
    return LC_SceneManager::Instance()->GetMainCity();
  }
};

// From the client's start to the city of a known account. Frames follow each other at once, so `game_s` tells
// how long it takes at 20 frames a second. The memory is that of the client and the servers together.
void StartToCity(benchmark::State& state) {
  Game game;
  game.EnterCity();
  game.QuitClient();
  const int64_t start = engine::WallClock::UtcMilliseconds();
  for (auto _ : state) game.EnterCity();
  state.counters["game_s"] = double(engine::WallClock::UtcMilliseconds() - start) / 1000;
  for (int i = 0; i < 60; ++i) game.DrawFrame();  // the models come
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  state.counters["peak_mb"] = double(usage.ru_maxrss) / 1024;
}
BENCHMARK(StartToCity)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);

// Beside the main base: 200 buildings and 400 roads, in the 27 by 23 squares of the yard.
void Crowd(Account& account) {
  const auto town = account.Get<Protocol::ST_BuildingAsset_PB>("as_building");
  std::erase_if(town->buildings, [](const auto& each) {
    return each->buildingtype != City::mainBaseType && each->buildingtype != City::wallType;
  });
  for (uint32_t square = 0, added = 0; added < 600; ++square) {
    const uint32_t x = 56 + square % 27 * 2, y = 20 + square / 27 * 2;
    if (x >= 80 && x < 86 && y >= 46 && y < 52) continue;
    Protocol::ST_Building_PB& building = Append(town->buildings);
    building.buildingID = 100'000 + added;
    building.buildingtype = added % 3 ? road : added % 2 ? fountain : energyTower;
    building.buildinglevel = building.activated = 1;
    building.x = x;
    building.y = y;
    ++added;
  }
  account.Set("as_building", *town);
}

// What a frame of the city draws, and what it would draw with merged buildings.
void MergeBuildings(benchmark::State& state) {
  Game game;
  if (state.range(0)) game.Server().Game().WithAccount("player", Crowd);
  const auto city = game.EnterCity();
  game.Pass(20);
  const auto frame = [&] { game.DrawFrame(); };
  Drawn apart;
  for (auto _ : state) apart = CountDrawn(frame);
  city->Owner()->Add<RD_RendererCombineManager>();
  for (const auto& building : engine::Scenes::FindAll<LC_Building_Base>()) building->MergeModel();
  game.Pass(10);
  const Drawn merged = CountDrawn(frame);
  state.counters["calls"] = apart.calls;
  state.counters["triangles"] = apart.triangles;
  state.counters["merged_calls"] = merged.calls;
  state.counters["merged_triangles"] = merged.triangles;
}
BENCHMARK(MergeBuildings)->ArgName("crowded")->Arg(0)->Arg(1)->Iterations(1)->Unit(benchmark::kMillisecond);

// Reports the median frame, and the longest one over it.
void DragBuilding(benchmark::State& state) {
  Game game;
  game.Server().Game().WithAccount("player", Crowd);
  const auto city = game.EnterCity();
  game.Pass(20);  // all models are loaded and merged
  const auto held = city->GetBuildingBaseByType(energyTower).at(50);
  const engine::Vector3 start = held->GetTransform().Position() + engine::Vector3(1, 0, 1);
  GameMain::Instance()->GetMainCameraCtrl()->LookAt(start, true);
  for (int i = 0; i < 5; ++i) game.DrawFrame();

  city->StartDraging(held);
  const auto pixelOf = [](const engine::Vector3& point) {
    return engine::Vector2(engine::Camera::Main()->WorldToScreen(point));
  };
  Timings timings;
  const std::vector<double>& frames = timings.allThreads;
  timings.Take([&] { game.DrawFrame(); });
  engine::Input::Current().Press(pixelOf(start));
  int tiles = 0;
  for (auto _ : state) {
    const engine::Vector2 before = held->TilePos();
    timings.Take([&] { game.DrawFrame(); });
    tiles += held->TilePos() != before;
    engine::Input::Current().Move(pixelOf(start - engine::Vector3(1, 0, 1) * float(frames.size() % 16)));
  }
  state.counters["moves"] = tiles;
  state.counters["median_ms"] = Median(frames);
  state.counters["longest"] = std::ranges::max(frames) / Median(frames);
}
BENCHMARK(DragBuilding)->Iterations(100)->Unit(benchmark::kMillisecond);

}  // namespace
