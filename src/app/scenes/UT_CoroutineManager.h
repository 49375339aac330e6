#pragma once

#include <deque>
#include <vector>

#include "engine/scene/Scene.h"

// Hosts the tasks of code that has no scene object of its own, or whose own may go before the task ends.
class UT_CoroutineManager : public engine::Behaviour {
 public:
  static engine::Ref<UT_CoroutineManager> Instance() { return engine::Single<UT_CoroutineManager>(); }

  engine::TaskHandle StartCast(engine::Task routine) { return RunTask(std::move(routine)); }
  // Also adds it to the caller's list.
  engine::TaskHandle StartCast(engine::Task routine, std::vector<engine::TaskHandle>& list);
  void StopTask(const engine::TaskHandle& task) { EndTask(task); }

  // Runs the routines of the list one after the other, until the program quits.
  engine::Task RunTaskList();
  std::deque<engine::Task> m_TaskList;

 private:
  friend void Describe(engine::Class<UT_CoroutineManager>& type);

  void OnCreated() override;
  void Quit() { m_bQuit = true; }

  bool m_bQuit = false;
};
