/*
 * Merges formations from "as_teamconf" into the saved ones by id; those that the value doesn't
 * mention stay.
 */
#include "stores/army/AS_TeamConfig.h"

#include "protocol/Unit.h"
#include "stores/StoreValue.h"

bool AS_TeamConfig::_takeAnswer(const NW_DataForm& form) {
  const auto teams = TakeValue<Protocol::ST_TeamConfList_PB>(form, "as_teamconf");
  if (!teams) return false;
  for (const auto& team : teams->confList) {
    const auto id = static_cast<int32_t>(team->confid);
    if (!team->unitList && !ExistData(id)) continue;  // a name alone makes no formation
    DataEntry& entry = m_kDataEntries[id];
    entry.m_iTeamConfigID = id;
    entry.m_kTeamConfigName = team->confName;
    // Without a unit list the known troops stay: for a saved formation 3 only the name changes.
    if (team->unitList) entry.m_kTeamConfigDataList = team->unitList->units;
  }
  return true;
}
