#include "stores/progress/AS_Dispatch_Task.h"

#include <algorithm>

#include "stores/StoreValue.h"

bool AS_Dispatch_Task::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_DispatchTaskAsset_PB>(form, "as_dispatchtask");
  if (!value) return false;
  m_kDispatchTaskList = std::move(value->taskList);
  m_ulLastRefreshTime = value->lastRefreshTime;
  return true;
}

int32_t AS_Dispatch_Task::GetCanRewardTaskCount() const {
  constexpr auto waiting = static_cast<uint32_t>(Protocol::DispatchTaskStatus::DTS_CAN_REWARD);
  return static_cast<int32_t>(
      std::ranges::count_if(m_kDispatchTaskList, [](const auto& task) { return task->status == waiting; }));
}
