/*
 * Keeps the ids of the researched technologies and compares a given technology with them, one by
 * one, through LC_DBHelper.
 */
#include "stores/city/AS_Research.h"

#include <algorithm>

#include "config/LC_DBHelper.h"
#include "protocol/City.h"
#include "stores/StoreValue.h"

bool AS_Research::IncludeTechnology(int32_t id) const {
  return std::ranges::any_of(m_kTechnologyList, [id](int32_t researched) {
    return LC_DBHelper::Instance()->IncludeTech(id, researched);
  });
}

bool AS_Research::_takeAnswer(const NW_DataForm& form) {
  const auto research = TakeValue<Protocol::ST_ResearchEntryList_PB>(form, "as_research");
  if (!research) return false;
  // Cleared only once a value has come, so an answer without one leaves the former list in place.
  ReUse();
  for (const auto& entry : research->entryList) m_kTechnologyList.push_back(static_cast<int32_t>(entry->rID));
  return true;
}
