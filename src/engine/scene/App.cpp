#include "engine/scene/App.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Singletons.h"
#include "engine/core/Task.h"
#include "engine/scene/Destruction.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Steps.h"
#include "engine/scene/TimedCalls.h"

namespace engine {

static App* current = nullptr;

// The order in which things happen in a frame.
void App::Step(float seconds) {
  Clock::Advance(seconds);
  Scenes::Step();  // scenes come and go between frames
  Log::Deliver();

  Raise(At(Phase::Input));  // keys, touches, gestures, events of widgets
  RunFixedSteps();
  Raise(At(Phase::Tweens));  // before the steps: a position set by a step wins the frame
  Steps::Current().Run(Steps::Started);
  Steps::Current().Run(Steps::Step);
  Raise(At(Phase::Entities));
  TimedCalls::RunDue();
  Tasks::StepDue();
  Steps::Current().Run(Steps::Late);
  DestroyDue();
  Raise(At(Phase::Layout));
  Raise(At(Phase::Draw));
  Tasks::StepEndOfFrame();

  FreeReleased();
}

App::App() {
  current = this;
  Clock::Begin();
}

App::~App() {
  Raise(Quitting);
  Scenes::Clear();
  DestroyDue();
  Singletons::EndApp();
  Tasks::EndAll(nullptr);  // their hosts are gone
  FreeReleased();
  current = nullptr;
}

App& App::Current() {
  return *current;
}
bool App::IsRunning() {
  return current;
}

void App::Raise(Event<>& event) {
  try {
    event.Raise();
  } catch (const std::exception& error) {
    Log::Write(Log::Kind::Exception, error.what());
  }
}

void App::RunFixedSteps() {
  untilFixedStep_ += Clock::Delta();
  for (; untilFixedStep_ >= fixedInterval_; untilFixedStep_ -= fixedInterval_)
    Steps::Current().Run(Steps::Fixed);
}

void Describe(Class<App>& type) {
  type.Scriptable().Static<[] { App::Current().Quit(); }>("Quit");
}

}  // namespace engine
