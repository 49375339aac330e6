// 5,000 mesh renderers of 48 triangles each.
#include "Stage.h"

// Four rings of 6 segments are 24 quads, so 48 triangles; the radius is about 6 pixels.
static void MeshRenderers(benchmark::State& state) {
  Stage stage;
  stage.AddMeshes(*Ball(stage.LengthOf(6), 4, 6),
                  Scatter(5'000, {{0, 0.5f, 0}, {Stage::reach, 0, Stage::reach}}));
  stage.Compare(state);
}
BENCHMARK(MeshRenderers)->Iterations(60)->Unit(benchmark::kMillisecond);
