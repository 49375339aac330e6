// What the first frame with a shader costs more than the later ones, after the warm-up.
#include <algorithm>
#include <chrono>

#include "Stage.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/ShaderSources.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

static void FirstDraw(benchmark::State& state) {
  Stage stage;
  const auto frameMilliseconds = [&] {
    const auto start = std::chrono::steady_clock::now();
    stage.app.Step(1.0f / 30);
    // The time covers fetching the picture as well as the step.
    benchmark::DoNotOptimize(stage.screen.LastFrame());
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
  };
  const Held<Mesh> ball = Ball(2, 8, 8);
  const auto renderer = stage.AddMeshes(*ball, std::array{Vector3(0, 2, 0)})[0]->Owner()->Get<MeshRenderer>();
  for (const ShaderSource& source : ShaderSources()) Shader::Find(source.name)->WarmUp();
  // An unmeasured frame, so that the cost of the stage and the new ball isn't blamed on the first
  // shader.
  frameMilliseconds();

  double worst = 0;
  for (auto _ : state) {
    for (const ShaderSource& source : ShaderSources()) {
      if (source.Has("SHADOW") || source.Has("SKY") || source.Has("SCREEN")) continue;  // not for meshes
      const Held<Material> material = MakeAsset<Material>(source.name);
      renderer->SetSharedMaterial(material);
      const double first = frameMilliseconds();
      // The second frame repeats the first with the same material: 9 ms and then 5 ms give an
      // extra of 4.
      const double extra = first - frameMilliseconds();
      // Compared before the maximum is raised, so that the label names the shader with the largest
      // extra.
      if (extra > worst) state.SetLabel(std::string(source.name));
      worst = std::max(worst, extra);
    }
  }
  state.counters["worst_extra_ms"] = worst;
}
// Just one iteration, because in a second one each shader would have been drawn with already.
BENCHMARK(FirstDraw)->Iterations(1)->Unit(benchmark::kMillisecond);
