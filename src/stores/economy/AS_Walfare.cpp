/*
 * Keeps the latest welfare answer and counts, for one kind of reward at a time, how many are
 * ready. Each kind has its own part of the answer and its own test; a part that is null, or no
 * answer yet, gives 0.
 */
#include "stores/economy/AS_Walfare.h"

#include <algorithm>

#include "app/time/UT_TimeManager.h"
#include "protocol/Task.h"
#include "stores/StoreValue.h"

using Protocol::BoonLogicType;

int32_t AS_Walfare::UnGetRewardNum(BoonLogicType type, int32_t childID) const {
  if (!m_kWalfarePB) return 0;
  const Protocol::ST_Asset_BoonCenter_PB& boons = *m_kWalfarePB;
  // Daily offers and fund entries are ready at 0, whereas the two purchase rewards below are ready
  // at 1.
  const auto isReady = [](const auto& reward) { return reward->statue == 0; };
  switch (type) {
    case BoonLogicType::BLT_PayFirst:
      // The truth value becomes the count, so this kind gives 0 or 1.
      return boons.payFirst && boons.payFirst->statue == 1;
    case BoonLogicType::BLT_PaySecond:
      return boons.paySecond && boons.paySecond->statue == 1;
    case BoonLogicType::BLT_TimeDuration: {
      if (!boons.durations) return 0;
      constexpr uint64_t day = 24 * 60 * 60;
      const uint64_t now = UT_TimeManager::Instance()->GetServerTime();
      return static_cast<int32_t>(std::ranges::count_if(boons.durations->datas, [now](const auto& card) {
        // Checking lastGet < now first keeps the unsigned difference from wrapping. More than a
        // full day must have passed: a card last collected at 1000 counts from 87401 on, not yet
        // at 87400.
        return card->endTime != 0 && card->lastGet < now && now - card->lastGet > day;
      }));
    }
    case BoonLogicType::BLT_DailyBoon:
      if (!boons.dalies) return 0;
      return static_cast<int32_t>(std::ranges::count_if(boons.dalies->datas, [&](const auto& offer) {
        return isReady(offer) && (childID == -1 || int64_t{offer->id} == childID);
      }));
    case BoonLogicType::BLT_Funding: {
      int64_t count = 0;
      // Here childID must be a fund's own boonID; -1 doesn't stand for all as it does for the
      // daily offers.
      for (const auto& fund : boons.funds)
        if (int64_t{fund->boonID} == childID) count += std::ranges::count_if(fund->datas, isReady);
      return static_cast<int32_t>(count);
    }
    default:
      return 0;
  }
}

bool AS_Walfare::_takeAnswer(const NW_DataForm& form) {
  const auto boons = TakeValue<Protocol::ST_Asset_BoonCenter_PB>(form, "as_userboons");
  if (!boons) return false;
  m_kWalfarePB = boons;
  return true;
}
