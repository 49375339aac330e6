// Agents that cross a circle to its other side: how they get there, and what a step costs as the crowd grows.
#include <benchmark/benchmark.h>

#include "engine/navigation/Avoidance.h"

namespace {

using engine::Vector2;

struct Crossing {
  explicit Crossing(int count) {
    const float radius = static_cast<float>(count) / 2;  // a little more than an agent's width for each
    for (int i = 0; i < count; ++i) {
      const float angle = 360 * engine::degreesToRadians * static_cast<float>(i) / static_cast<float>(count);
      goals.push_back(Vector2{std::cos(angle), std::sin(angle)} * radius);
      crowd.AddAgent(-goals.back());
    }
    crowd.SetTimeStep(1.0f / 6);
  }

  // How many are still on their way.
  int Step() {
    int walking = 0;
    for (int agent = 0; agent < crowd.AgentCount(); ++agent) {
      const Vector2 way = goals[agent] - crowd.Position(agent);
      crowd.SetPreferredVelocity(agent, way / std::max(1.0f, way.Length()));
      walking += way.Length() > 1;
    }
    crowd.Step();
    return walking;
  }

  // The deepest one, as a fraction of an agent's width.
  float Overlap() const {
    float least = 2;
    for (int a = 0; a < crowd.AgentCount(); ++a)
      for (int b = 0; b < a; ++b) least = std::min(least, (crowd.Position(a) - crowd.Position(b)).Length());
    return 1 - least / 2;
  }

  engine::Avoidance crowd;
  std::vector<Vector2> goals;
};

void Step(benchmark::State& state) {
  Crossing crossing(static_cast<int>(state.range()));
  for (auto _ : state) crossing.Step();
}
BENCHMARK(Step)->Arg(400)->Arg(4000)->Iterations(300)->Unit(benchmark::kMillisecond);

void WholeCrossing(benchmark::State& state) {
  for (auto _ : state) {
    Crossing crossing(400);
    int steps = 0, walking = 0;
    float overlap = 0;
    do {
      walking = crossing.Step();
      overlap = std::max(overlap, crossing.Overlap());
    } while (walking > 0 && ++steps < 10'000);
    state.counters["steps"] = steps;
    state.counters["not arrived"] = walking;
    state.counters["deepest overlap %"] = 100 * overlap;
  }
}
BENCHMARK(WholeCrossing)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
