#pragma once

#include <array>

#include "engine/core/Event.h"

namespace engine {

// The running program: one at a time, on the main thread.
class App {
 public:
  // What other parts of the engine do within a frame; App.cpp tells the order.
  enum class Phase { Input, Tweens, Entities, Layout, Draw, phases };

  App();
  ~App();  // raises Quitting, then disables and destroys all objects

  static App& Current();
  static bool IsRunning();

  // Runs exactly one frame of so many seconds.
  void Step(float seconds);
  Event<>& At(Phase phase) { return phases_[static_cast<int>(phase)]; }

  // Ends the program after this frame.
  void Quit() { wantsToQuit_ = true; }
  bool WantsToQuit() const { return wantsToQuit_; }

  Event<bool> FocusChanged;
  Event<bool> PauseChanged;
  Event<> Quitting;  // before anything is destroyed

  float FixedInterval() const { return fixedInterval_; }
  void SetFixedInterval(float seconds) { fixedInterval_ = seconds; }

 private:
  static void Raise(Event<>& event);  // an error ends it, and is logged
  void RunFixedSteps();

  std::array<Event<>, static_cast<int>(Phase::phases)> phases_;
  bool wantsToQuit_ = false;
  float fixedInterval_ = 0.02f;
  float untilFixedStep_ = 0;
};
void Describe(Class<App>& type);

}  // namespace engine
