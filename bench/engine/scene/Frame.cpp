// A frame with 20,000 idle and 2,000 stepping components, beside a plain loop of virtual calls over as many
// objects.
#include <benchmark/benchmark.h>

#include <memory>

#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"

namespace {

constexpr int idle = 20'000;
constexpr int stepping = 2'000;

class Counter : public engine::Behaviour {
 public:
  float value = 0;

 private:
  void OnStep() override { value += 0.5f; }
};

// Its empty Step is the counterpart of an idle component: the call is made and does nothing.
struct Plain {
  virtual ~Plain() = default;
  virtual void Step() {}
};
struct PlainCounter : Plain {
  float value = 0;
  void Step() override { value += 0.5f; }
};

void Frame(benchmark::State& state) {
  engine::App app;
  // A bare Behaviour, without an OnStep of its own.
  for (int i = 0; i < idle; ++i) engine::SceneObject::New("idle").Add<engine::Behaviour>();
  for (int i = 0; i < stepping; ++i) engine::SceneObject::New("counter").Add<Counter>();
  // One step ahead of the timing, so that what only the first frame does stays out of the figure.
  app.Step(0.001f);
  for (auto _ : state) app.Step(0.001f);
}
BENCHMARK(Frame);

void PlainLoop(benchmark::State& state) {
  // Each object is an allocation of its own behind a base pointer, so the loop makes 22,000
  // virtual calls, of which 2,000 add to a value.
  std::vector<std::unique_ptr<Plain>> objects;
  for (int i = 0; i < idle; ++i) objects.push_back(std::make_unique<Plain>());
  for (int i = 0; i < stepping; ++i) objects.push_back(std::make_unique<PlainCounter>());
  for (auto _ : state)
    for (const auto& object : objects) object->Step();
}
BENCHMARK(PlainLoop);

}  // namespace
