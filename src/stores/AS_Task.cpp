/*
 * Judges tasks by their place and progress in the list.
 */
#include "stores/AS_Task.h"

#include <algorithm>

bool AS_Task::GetTaskCanGetReward(int32_t taskID) const {
  for (const auto& task : m_kTaskList)
    if (static_cast<int32_t>(task->taskId) == taskID)
      return task->accNum != 0 && task->accNum >= task->needNum;
  return false;
}

// Absence is the only evidence, so it is also true while the list is empty.
bool AS_Task::IsFinishedAndRewarded(uint64_t ulTaskID) const {
  return std::ranges::none_of(
      m_kTaskList, [=](const auto& task) { return task->taskId != 0 && task->taskId == ulTaskID; });
}
