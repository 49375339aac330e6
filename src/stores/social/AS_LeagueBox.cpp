/*
 * Takes the box lists from an answer and counts the boxes by their state. The counts are worked
 * out from the lists at each call, so there is no tally to keep in step. Two of them compare with
 * the server's time and can therefore change without a new answer.
 */
#include "stores/social/AS_LeagueBox.h"

#include <algorithm>

#include "app/time/UT_TimeManager.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "util/LC_Helper.h"
#include "world/alliance/LC_LeagueBoxManager.h"

bool AS_LeagueBox::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_Asset_LeagueBox_PB>(form, "as_leaguebox");
  if (!value) return false;
  m_kLeagueBoxAsset = std::move(*value);
  // The lists are replaced before the manager and the semaphore hear of it, so what reads this
  // store from then on finds the new boxes.
  LC_LeagueBoxManager::Instance()->RefreshBoxData();
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_LEAGUE_BOX);
  return true;
}

template <class F>
static int32_t Count(const AS_LeagueBox::Boxes& boxes, F condition) {
  return static_cast<int32_t>(std::ranges::count_if(boxes, [&](const auto& box) { return condition(*box); }));
}

using Box = Protocol::ST_LeagueBox_Item_PB;

int32_t AS_LeagueBox::GetNotOpendBoxCount() const {
  return Count(GetMyBoxList(), [](const Box& box) { return box.endTime == 0; });
}

// Of 5 boxes with 2 whose endTime is 0, this gives 3.
int32_t AS_LeagueBox::GetMyTreasureCount() const {
  return GetMyBoxCount() - GetNotOpendBoxCount();
}

int32_t AS_LeagueBox::GetNotHelpedBoxCount() const {
  return Count(GetMyBoxList(), [](const Box& box) { return box.endTime != 0 && !box.isSendMsg; });
}

int32_t AS_LeagueBox::GetRewardBoxCount() const {
  const uint64_t now = UT_TimeManager::Instance()->GetServerTime();
  // An endTime of 0 would pass the comparison with now, so unopened boxes are ruled out first.
  return Count(GetMyBoxList(),
               [&](const Box& box) { return box.endTime != 0 && box.isHelped && box.endTime <= now; });
}

int32_t AS_LeagueBox::GetRewardHelpListCount() const {
  const uint64_t now = UT_TimeManager::Instance()->GetServerTime();
  return Count(GetHelpList(), [&](const Box& box) { return box.endTime <= now; });
}
