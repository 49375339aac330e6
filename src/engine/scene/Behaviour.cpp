#include "engine/scene/Behaviour.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Steps.h"

namespace engine {

// Only a class without such a step gets here, and only once.
static void StopStepping(Behaviour& behaviour, uint8_t& idle, Steps::Kind kind) {
  Steps::Current().Leave(behaviour, kind);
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
  const bool isListed = IsActiveAndEnabled();
  if (isListed) Behaviour::Leave();  // from its place among the steps only
  priority_ = priority;
  if (isListed) Behaviour::Enter();
}

TaskHandle Behaviour::RunTask(Task task) {
  if (!Owner() || !Owner()->ActiveInHierarchy()) {
    Log::Error("A task can't start on an inactive object: " + Label());
    return {};
  }
  hasTasks_ = true;
  return Tasks::Start(this, std::move(task));
}

void Describe(Class<Behaviour>& type) {
  type.Base<Component>().Field<&Behaviour::Priority, &Behaviour::SetPriority>("Priority");
}

}  // namespace engine
