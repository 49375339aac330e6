#include "app/pools/UT_PrefabLoadingQueueManager.h"

#include <algorithm>

#include "app/device/UT_PerformanceSettings.h"

using TaskState = UT_PrefabLoadingTask::TaskState;

void UT_PrefabLoadingQueueManager::Init() {
  m_kLoadingTaskQueue.clear();
  m_iPrefabLoadingTaskGlobalID = 0;
  m_iQueueMaxNum = GetQueueNum();
}

int UT_PrefabLoadingQueueManager::GetQueueNum() {
  switch (UT_PerformanceSettings::Instance()->CurrentQuality()) {
    case UT_Helper::HIGH_QUALITY:
      return 10;
    case UT_Helper::MIDDLE_QUALITY:
    case UT_Helper::LOW_QUALITY:
      return 5;
    default:
      return 1;
  }
}

int UT_PrefabLoadingQueueManager::Enqueue(UT_PrefabLoadingTask::PrefabType ePrefabType,
                                          const std::string& kResName,
                                          UT_PrefabLoadingTask::OnLoad kOnLoadCallback,
                                          UT_PrefabLoadingTask::OnLoad kLuaCallback) {
  const auto task = std::make_shared<UT_PrefabLoadingTask>();
  task->Init(++m_iPrefabLoadingTaskGlobalID, ePrefabType, kResName, std::move(kOnLoadCallback),
             std::move(kLuaCallback));
  m_kLoadingTaskQueue.push_back(task);
  return task->m_iID;
}

void UT_PrefabLoadingQueueManager::Dequeue(int iTaskID) {
  const auto task =
      std::ranges::find_if(m_kLoadingTaskQueue, [&](const auto& each) { return each->m_iID == iTaskID; });
  if (task == m_kLoadingTaskQueue.end()) return;
  if ((*task)->GetTaskState() == TaskState::TS_WAIT)
    m_kLoadingTaskQueue.erase(task);
  else
    (*task)->CancelTask();
}

void UT_PrefabLoadingQueueManager::OnUpdate() {
  for (int i = 0; i < std::min(QueueCount(), m_iQueueMaxNum); ++i) {
    const std::shared_ptr<UT_PrefabLoadingTask> task = m_kLoadingTaskQueue[i];
    switch (task->GetTaskState()) {
      case TaskState::TS_WAIT:
        task->StartTask();
        break;
      case TaskState::TS_LOADING:
      case TaskState::TS_CANCEL:
        task->UpdateTask();
        break;
      case TaskState::TS_FINISH:
      case TaskState::TS_DISPOSE:
        m_kLoadingTaskQueue.erase(m_kLoadingTaskQueue.begin() + i);
        break;
    }
  }
}
