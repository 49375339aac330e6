#pragma once

#include <memory>
#include <vector>

#include "protocol/Task.h"
#include "stores/AS_Base.h"

// The tasks of the city's growth.
class AS_Task : public AS_Base {
 public:
  void ReUse() override { m_kTaskList.clear(); }

  // Whether the first one of that id has got as far as it needs.
  bool GetTaskCanGetReward(int32_t taskID) const;
  // True for one that isn't listed any more.
  bool IsFinishedAndRewarded(uint64_t ulTaskID) const;

  std::vector<std::shared_ptr<Protocol::ST_AchievementFinishedItem_PB>> m_kTaskList;
};
