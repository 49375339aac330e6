// The replayed battle, with the sandbox's units and measures.

#include "../engine/graphics/Stage.h"
#include "Timings.h"
#include "app/lua/GameClasses.h"
#include "battle/replay/clock/BattleSimulateSystem.h"
#include "battle/replay/stage/BattleStage.h"
#include "battle/replay/stage/Reports.h"
#include "engine/ecs/EntityWorld.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/graphics/FrameMeshes.h"
#include "engine/graphics/Light.h"
#include "support/BuildPaths.h"

using namespace engine;

namespace {

constexpr float frameTime = 1.0f / 30;

// So many soldiers in all, who fire at each other for ever.
void FieldSoldiers(App& app, int64_t count, bool isHighQuality) {
  BattleController::SetIsUseHighQualtiy(isHighQuality);
  for (const bool isAtk : {true, false})
    for (const EntityType kind : unitKinds)
      SettingManager::SetSpawnNum(isAtk, kind,
                                  kind == EntityType::Infantry ? static_cast<int32_t>(count / 2) : 0);
  BattleController& battle = *BattleController::Instance();
  battle.CreateAllBattleAssets();
  battle.World().Get<BattleSimulateSystem>()->ResetData();
  for (int frame = 0; frame < 400; ++frame) app.Step(frameTime);
}

// Gives the yardstick what the next frame shows: the units in their coarse meshes, blobs, bullets, particles.
void CopyFrame(Stage& stage) {
  const Texture& glow = *TextureOf(ParticlePicture::Glow);
  std::map<std::pair<bool, const Mesh*>, std::vector<Matrix4>> batches;  // the blended ones last
  const Callback<void()> collect = [&] {
    FrameMeshes::ForEach([&](const MeshLook& look, std::span<const Matrix4> places) {
      const bool isBlob = look.mesh->Name() == "Quad";
      for (const Matrix4& place : places)
        if (stage.camera.GetFrustum().Sees(Bounds{place.Point({}), Vector3::One() * 5}))
          batches[{isBlob, look.mesh->Coarse() ? look.mesh->Coarse() : look.mesh.Get()}].push_back(place);
    });
  };
  stage.app.At(App::Phase::Layout).Add(collect);
  stage.app.Step(frameTime);
  stage.app.At(App::Phase::Layout).Remove(collect);
  for (const auto& [key, places] : batches)
    stage.yardstick.Add(*key.second, places,
                        key.first ? Yardstick::Look{.isLit = false, .texture = &glow} : stage.lit);

  std::vector<Vector3> particles;
  for (const Ref<ParticleSystem>& system : Scenes::FindAll<ParticleSystem>())
    particles.insert(particles.end(), system->ParticleCount(), system->GetTransform().Position());
  stage.AddQuads(particles, 4, glow);
}

// 4,000 units and 5,000 particles against the yardstick, in low and in high quality.
void Battle(benchmark::State& state) {
  TemporaryInstallation folder;
  std::filesystem::create_symlink(BuildPaths::Package() + "/resources.bd", folder / "package/resources.bd");
  RegisterGameClasses();
  Content content;
  Stage stage(0, 15);
  SceneObject::New("AtkBorn").GetTransform().SetPosition({82, 0, -200});
  SceneObject::New("DefBorn").GetTransform().SetPosition({82, 0, 200});
  stage.screen.SetDrawsFrames(false);
  FieldSoldiers(stage.app, 4000, state.range(0));
  stage.screen.SetDrawsFrames(true);
  CopyFrame(stage);
  stage.AddParticles(50, 100);
  stage.Compare(state);
}
BENCHMARK(Battle)->ArgName("high")->Arg(0)->Arg(1)->Iterations(60)->Unit(benchmark::kMillisecond);

// A frame without drawing, for all threads. The time for a unit should stay the same.
void BattleSystems(benchmark::State& state) {
  BattleStage stage;
  FieldSoldiers(stage.app, state.range(0), state.range(1));
  for (auto _ : state) stage.app.Step(frameTime);
  state.SetItemsProcessed(state.iterations() * state.range(0));
}
BENCHMARK(BattleSystems)
    ->ArgNames({"units", "high"})
    ->ArgsProduct({{1000, 4000, 16000}, {0, 1}})
    ->MeasureProcessCPUTime()
    ->Iterations(200)
    ->Unit(benchmark::kMillisecond);

// The largest siege that is shown, drawn from its set-up to its result: the longest frame over the median
// one, in processor time. It is played twice, as the game warms its shaders when it starts.
void BattleFrames(benchmark::State& state) {
  BattleStage stage;
  const Screen screen(Screen::Kind::OffScreen, 720, 1280);
  SceneObject::New("Sun").Add<Light>();
  Camera& camera = SceneObject::New("Camera").Add<Camera>();
  camera.SetFar(5000);
  camera.GetTransform().SetPosition({150, 490, -550});
  camera.GetTransform().LookAt({});

  const Army whole{60, 1600, 40, 80}, most{50, 1300, 30, 60}, half{30, 800, 20, 40};
  const Report report = reports::Between({whole, whole}, {{most, most}, {most, half}, {half, {}}});
  reports::AddWall(report, 100, {50, 0, 0});
  reports::AddCast(report, 0, true, reports::captainID, 200);
  Timings frames;
  for (auto _ : state) {
    stage.Begin(report);
    frames = {};
    while (!stage.Flags().HasBattleOver) frames.Take([&] { stage.app.Step(frameTime); });
  }
  state.counters["median_ms"] = Median(frames.allThreads);
  state.counters["longest"] = std::ranges::max(frames.allThreads) / Median(frames.allThreads);
  state.counters["longest_main"] = std::ranges::max(frames.mainThread) / Median(frames.mainThread);
}
BENCHMARK(BattleFrames)->Iterations(2)->Unit(benchmark::kMillisecond);

}  // namespace
