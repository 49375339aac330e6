/*
 * Ties a component to the lists of steps, its tasks and its timed calls. Entering joins the lists
 * and leaving quits them. The default step hooks are there to be called at most once: each takes
 * the behaviour off the list for that kind.
 */
#include "engine/scene/Behaviour.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Steps.h"
#include "engine/scene/TimedCalls.h"

namespace engine {

// Only a class without such a step gets here, and only once.
static void StopStepping(Behaviour& behaviour, uint8_t& idle, Steps::Kind kind) {
  Steps::Current().Leave(behaviour, kind);
  // The kind is a bit position: kind 2 sets the value 4.
  idle |= 1 << kind;
}
void Behaviour::OnStep() {
  StopStepping(*this, idle_, Steps::Step);
}
void Behaviour::OnLateStep() {
  StopStepping(*this, idle_, Steps::Late);
}
void Behaviour::OnFixedStep() {
  StopStepping(*this, idle_, Steps::Fixed);
}

void Behaviour::Enter() {
  Steps::Current().Join(*this);
}
void Behaviour::Leave() {
  Steps::Current().Leave(*this);
}

void Behaviour::SetPriority(int priority) {
  // It leaves under the old priority and joins under the new one, so the number doesn't change
  // while it is listed.
  if (isEntered_) Steps::Current().Leave(*this);
  priority_ = priority;
  if (isEntered_) Steps::Current().Join(*this);
}

TaskHandle Behaviour::RunTask(Task task) {
  // Only the object counts, not the own enabled flag. A refusal gives an empty handle.
  if (!Owner() || !Owner()->ActiveInHierarchy()) {
    Log::Error("A task can't start on an inactive object: " + Label());
    return {};
  }
  // Set before the start: the first step runs at once and may switch the object off, and RunHooks
  // ends tasks only where this is set.
  hasTasks_ = true;
  return Tasks::Start(this, std::move(task));
}

void Behaviour::CallLater(std::string operation, float seconds, float period) {
  TimedCalls::Add(*this, std::move(operation), seconds, period);
}
void Behaviour::CancelCalls(std::string_view operation) {
  TimedCalls::Cancel(*this, operation);
}
bool Behaviour::IsCallPending(std::string_view operation) const {
  return TimedCalls::IsPending(*this, operation);
}

void Describe(Class<Behaviour>& type) {
  type.Base<Component>()
      .Scriptable()
      .Field<&Behaviour::Priority, &Behaviour::SetPriority>()
      .Method<[](Behaviour& self, const std::string& operation, float seconds, std::optional<float> period) {
        self.CallLater(operation, seconds, period.value_or(0));
      }>("CallLater")
      .Method<&Behaviour::CancelCalls>()
      .Method<&Behaviour::IsCallPending>();
}

}  // namespace engine
