// 5,000 particles of 16 pixels a side in 50 systems; they move, turn, fade and are replaced.
#include "Stage.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

static void Particles(benchmark::State& state) {
  constexpr int systems = 50, each = 100;
  const Bounds air{{0, 4, 0}, {Stage::reach, 1, Stage::reach}};
  Stage stage;
  for (int i = 0; i < systems; ++i) {
    ParticleSystem& system = SceneObject::New("Particles").Add<ParticleSystem>();
    system.GetTransform().SetPosition(air.center);
    system.shape = ParticleSystem::Shape::Box;
    system.box = air.Size();
    system.prewarms = true;
    system.rate = each;
    system.size = stage.LengthOf(16);
    system.gravity = 2;
    system.spin = 20;
    system.colorOverLife.SetAlphas({{0, 1}, {1, 0.2f}});
  }
  stage.AddQuads(Scatter(systems * each, air), stage.LengthOf(16), *TextureOf(ParticlePicture::Glow));
  stage.Compare(state);
}
BENCHMARK(Particles)->Iterations(60)->Unit(benchmark::kMillisecond);
