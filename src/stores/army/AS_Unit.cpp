/*
 * Swaps the units at home for those in "as_unit", then marks the semaphore, and looks units up by
 * the level and category in their table row.
 */
#include "stores/army/AS_Unit.h"

#include "config/LC_DBManager.h"
#include "protocol/Common.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "util/LC_Helper.h"

// Gives the first match in the map's order and skips types without a table row. The pointer leads
// into the map, which the next value clears, so don't keep it.
const AS_Unit::DataEntry* AS_Unit::GetUnitByLevelAndType(int32_t level, int32_t category) const {
  for (const auto& [typeID, entry] : m_kDataEntries) {
    const auto* type = LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(typeID);
    if (type && type->Type == category && type->UnitLevel == level) return &entry;
  }
  return nullptr;
}

bool AS_Unit::_takeAnswer(const NW_DataForm& form) {
  const auto army = TakeValue<Protocol::ST_UnitAsset_PB>(form, "as_unit");
  if (!army) return false;
  ReUse();
  for (const auto& unit : army->units) {
    const auto id = static_cast<int32_t>(unit->unitid);
    m_kDataEntries.Set(id, {id, static_cast<int32_t>(unit->unitnum)});
  }
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_ASSET_ACTION_CONTENT);
  return true;
}
