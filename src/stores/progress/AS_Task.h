#pragma once

#include <memory>
#include <vector>

#include "protocol/Task.h"
#include "stores/AS_Base.h"

namespace engine {
class LuaFunction;
}

// The tasks of the city's growth.
class AS_Task : public AS_Base {
 public:
  static constexpr const char* AssetUrl = "as_achievement";

  int32_t CanGetRewardNum() const { return canGetRewardNum; }
  bool GetTaskCanGetReward(int32_t iTaskID) const;
  // A task that isn't listed any more.
  bool IsFinishedAndRewarded(uint64_t ullTaskID) const;
  // The function is told whether the player got it.
  void GetReward(uint32_t uiTaskID, const engine::LuaFunction& kFunction);

  std::vector<std::shared_ptr<Protocol::ST_AchievementFinishedItem_PB>> m_kAllTaskEntryList;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  int32_t canGetRewardNum = 0;
};
void Describe(engine::Class<AS_Task>& type);
