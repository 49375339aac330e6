#pragma once

#include "app/pools/UT_PrefabLoadingTask.h"
#include "engine/core/Singletons.h"

// Works on the first few tasks in each frame; how many depends on the quality tier.
class UT_PrefabLoadingQueueManager {
 public:
  static UT_PrefabLoadingQueueManager* Instance() { return engine::PerGame<UT_PrefabLoadingQueueManager>(); }

  // Empties the queue; ids begin anew.
  void Init();
  // The result is the task's id.
  int Enqueue(UT_PrefabLoadingTask::PrefabType ePrefabType, const std::string& kResName,
              UT_PrefabLoadingTask::OnLoad kOnLoadCallback, UT_PrefabLoadingTask::OnLoad kLuaCallback);
  // The callbacks of a task that hasn't finished are never called.
  void Dequeue(int iTaskID);
  void OnUpdate();

  int QueueCount() const { return static_cast<int>(m_kLoadingTaskQueue.size()); }
  // How many tasks are served in each frame at the current quality.
  static int GetQueueNum();

 private:
  std::vector<std::shared_ptr<UT_PrefabLoadingTask>> m_kLoadingTaskQueue;
  int m_iPrefabLoadingTaskGlobalID = 0;
  int m_iQueueMaxNum = 1;
};
