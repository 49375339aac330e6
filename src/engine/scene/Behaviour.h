#pragma once

#include "engine/core/Task.h"
#include "engine/scene/Component.h"

namespace engine {

// A component that takes part in the frames. Hooks that a class doesn't override cost nothing.
class Behaviour : public Component {
 public:
  // Behaviours of a lower priority step first; otherwise the order of creation holds.
  int Priority() const { return priority_; }
  void SetPriority(int priority);

  // Runs the first step now. The task ends when this component is destroyed or its object becomes inactive.
  TaskHandle RunTask(Task task);
  void EndTask(const TaskHandle& task) { Tasks::End(task); }
  void EndTasks() { Tasks::EndAll(this); }

  // Calls a described operation of this component after so many seconds of game time, and with a period again
  // and again. That goes on while the object is inactive, and ends with the component.
  void CallLater(std::string operation, float seconds, float period = 0);
  // An empty name matches every pending call.
  void CancelCalls(std::string_view operation = {});
  bool IsCallPending(std::string_view operation = {}) const;

 protected:
  // An override must call these.
  void Enter() override;
  void Leave() override;

 private:
  friend class Steps;
  friend class SceneObject;
  friend void Describe(Class<Behaviour>& type);

  // Once, before the first step.
  virtual void OnStarted() {}
  virtual void OnStep();
  virtual void OnLateStep();
  virtual void OnFixedStep();

  int priority_ = 0;
  bool isStarted_ = false;
  bool hasTasks_ = false;
  uint8_t idle_ = 0;  // the kinds of step that this class doesn't have
};

}  // namespace engine
