/*
 * Replaces the held value with that of an answer, marks the semaphore for it and counts gifts by
 * their state.
 */
#include "stores/social/AS_LeagueExtra.h"

#include <algorithm>

#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "util/LC_Helper.h"

bool AS_LeagueExtra::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_LeagueExtra_PB>(form, "as_leagueextra");
  if (!value) return false;
  m_kLeagueExtraAsset = std::move(*value);
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_LEAGUE_EXTRA);
  return true;
}

// Gifts in other states stay in the list, so this can be 0 while HaveLeagueGift is true.
int32_t AS_LeagueExtra::LeagueGiftCount() const {
  return static_cast<int32_t>(std::ranges::count_if(m_kLeagueExtraAsset.leagueGiftList,
                                                    [](const auto& gift) { return gift->state == 1; }));
}
