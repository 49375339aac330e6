#pragma once

#include <array>
#include <vector>

#include "stores/AS_Base.h"

// The score of the day and its five boxes.
class AS_Active_Task : public AS_Base {
 public:
  void ReUse() override { m_kActiveBoxList.clear(); }

  int32_t GetCanRewardCount() const { return canGetRewardNum; }
  uint32_t GetActiveScore() const { return m_TotalScore; }

  std::vector<uint32_t> m_kActiveBoxList;  // 1 for those that were taken
  uint64_t m_ulLastRefreshTime = 0;
  int32_t m_MaincityLevel = 0;
  uint32_t m_TotalScore = 0;
  std::array<int32_t, 5> m_ScoreReward{};  // what each box needs at the player's level

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  void _chooseRewards();

  int32_t canGetRewardNum = 0;
};
