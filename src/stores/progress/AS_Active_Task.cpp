#include "stores/progress/AS_Active_Task.h"

#include <algorithm>

#include "config/LC_DBManager.h"
#include "config/cells/Player.h"
#include "protocol/Activity.h"
#include "stores/StoreValue.h"

bool AS_Active_Task::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_Asset_ActivityTask_PB>(form, "as_activitytask");
  if (!value) return false;
  m_ulLastRefreshTime = value->refreshTime;
  m_MaincityLevel = static_cast<int32_t>(value->mainCityLevel);
  m_TotalScore = value->totalScore;
  _chooseRewards();

  // Boxes are taken in their order, so their number says which.
  const size_t boxCount = m_ScoreReward.size();
  m_kActiveBoxList.assign(boxCount, 0);
  std::fill_n(m_kActiveBoxList.begin(), std::min(value->rewardedBoxIdxs.size(), boxCount), 1);
  canGetRewardNum = 0;
  for (size_t i = 0; i < boxCount; ++i)
    canGetRewardNum += m_kActiveBoxList[i] == 0 && int64_t{m_TotalScore} >= m_ScoreReward[i];
  return true;
}

// The first row for the player's level, else the last one.
void AS_Active_Task::_chooseRewards() {
  const CF_ActivityBoxReward::DataEntry* chosen = nullptr;
  for (int32_t id = 100001; id <= 100005 && (!chosen || chosen->Level < m_MaincityLevel); ++id)
    if (const auto* row = LC_DBManager::Instance()->m_kCSVActivityBoxReward->GetEntryPtr(id)) chosen = row;
  if (!chosen) return;
  const std::vector<int32_t> scores = cells::BoxThresholds(chosen->Rewards);
  std::copy_n(scores.begin(), std::min(scores.size(), m_ScoreReward.size()), m_ScoreReward.begin());
}
