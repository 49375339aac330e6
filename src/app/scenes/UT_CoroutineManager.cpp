/*
 * Runs tasks on behalf of other code, singly or as a list worked off in order. Quitting sets a
 * flag that ends RunTaskList between two routines.
 */
#include "app/scenes/UT_CoroutineManager.h"

#include "engine/core/Class.h"
#include "engine/scene/App.h"

void UT_CoroutineManager::OnCreated() {
  engine::App::Current().Quitting.Add(engine::Bind<&UT_CoroutineManager::Quit>(this));
}

engine::TaskHandle UT_CoroutineManager::StartCast(engine::Task routine,
                                                  std::vector<engine::TaskHandle>& list) {
  return list.emplace_back(StartCast(std::move(routine)));
}

engine::Task UT_CoroutineManager::RunTaskList() {
  while (!m_bQuit) {
    co_await engine::NextFrame();
    if (m_TaskList.empty()) continue;
    // Taken out before it runs, as the list may grow in the meantime.
    engine::Task routine = std::move(m_TaskList.front());
    m_TaskList.pop_front();
    co_await routine;
  }
}

void Describe(engine::Class<UT_CoroutineManager>& type) {
  type.Base<engine::Behaviour>();
}
