/*
 * Keeps the unlocked commander heads with their end times, and puts all heads of the table in
 * order. A head counts as unlocked when the latest answer listed it; its end time isn't compared
 * with the clock here. The head in use comes from AS_UserInfo instead.
 */
#include "stores/player/AS_CommanderFashion.h"

#include <algorithm>

#include "config/LC_DBManager.h"
#include "protocol/Player.h"
#include "stores/StoreValue.h"
#include "stores/player/AS_UserInfo.h"
#include "util/UT_Math.h"

int32_t AS_CommanderFashion::GetInUseHeadID() const {
  const int32_t id = UT_Math::ParseInt(Store<AS_UserInfo>()->GetLordIcon());
  // An icon that parses to 0 gives head 1.
  return id == 0 ? 1 : id;
}

int64_t AS_CommanderFashion::GetEndTime(int32_t id) const {
  const int64_t* end = m_kUnlockCommanderHeadDic.Find(id);
  return end ? *end : -1;
}

std::vector<int32_t> AS_CommanderFashion::GetOrderedHeadIDList() const {
  std::vector<int32_t> ids;
  for (const auto& head : LC_DBManager::Instance()->m_kCSVCommanderHead->m_kDataEntryTable)
    ids.push_back(head.ID);
  // The stable sort keeps the table's order for heads that compare as equal.
  std::ranges::stable_sort(ids, [this](int32_t id1, int32_t id2) { return SortHeadID(id1, id2) < 0; });
  return ids;
}

int32_t AS_CommanderFashion::SortHeadID(int32_t id1, int32_t id2) const {
  const bool unlocked = IsHeadFashionUnlock(id1);
  // Being unlocked outweighs the Sort column: an unlocked head with Sort 9 stands before a locked
  // one with Sort 1. Sort decides only between two of the same state.
  if (unlocked != IsHeadFashionUnlock(id2)) return unlocked ? -1 : 1;
  const auto place = [](int32_t id) {
    const auto* head = LC_DBManager::Instance()->m_kCSVCommanderHead->GetEntryPtr(id);
    return head ? head->Sort : 0;
  };
  const int32_t place1 = place(id1), place2 = place(id2);
  return place1 < place2 ? -1 : place1 > place2 ? 1 : 0;
}

bool AS_CommanderFashion::_takeAnswer(const NW_DataForm& form) {
  const auto fashion = TakeValue<Protocol::ST_Asset_CommanderFashion_PB>(form, "as_commanderfashion");
  if (!fashion) return false;
  ReUse();
  for (const auto& head : fashion->iconSkins)
    m_kUnlockCommanderHeadDic.Add(static_cast<int32_t>(head->id), head->endTime);
  return true;
}
