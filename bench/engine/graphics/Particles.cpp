// 5,000 particles in 50 systems.
#include "Stage.h"

// The yardstick draws as many still quads, 50 * 100, in one mesh.
static void Particles(benchmark::State& state) {
  Stage stage;
  stage.AddParticles(50, 100);
  stage.Compare(state);
}
BENCHMARK(Particles)->Iterations(60)->Unit(benchmark::kMillisecond);
