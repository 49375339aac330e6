#include "engine/scene/App.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Task.h"
#include "engine/scene/Destruction.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Steps.h"

namespace engine {

static App* current = nullptr;

// The order in which things happen in a frame.
void App::Step(float seconds) {
  Clock::Advance(seconds);
  Scenes::Step();  // scenes come and go between frames
  Log::Deliver();

  Run(Phase::Input);  // keys, touches, gestures, events of widgets
  RunFixedSteps();
  Run(Phase::Tweens);  // before the steps: a position set by a step wins the frame
  Steps::Current().Run(Steps::Started);
  Steps::Current().Run(Steps::Step);
  Run(Phase::Entities);
  Tasks::StepDue();
  Steps::Current().Run(Steps::Late);
  DestroyDue();
  Run(Phase::Layout);
  Run(Phase::Draw);
  Tasks::StepEndOfFrame();

  FreeReleased();
}

App::App() {
  current = this;
  Clock::Begin();
}

App::~App() {
  Quitting.Raise();
  Scenes::Clear();
  DestroyDue();
  FreeReleased();
  current = nullptr;
}

App& App::Current() {
  return *current;
}
bool App::IsRunning() {
  return current;
}

void App::Run(Phase phase) {
  try {
    At(phase).Raise();
  } catch (const std::exception& error) {
    Log::Write(Log::Kind::Exception, error.what());
  }
}

void App::RunFixedSteps() {
  untilFixedStep_ += Clock::Delta();
  for (; untilFixedStep_ >= fixedInterval_; untilFixedStep_ -= fixedInterval_)
    Steps::Current().Run(Steps::Fixed);
}

}  // namespace engine
