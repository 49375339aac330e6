/*
 * Replaces the hospital's counts with what the server sends under "as_hospital" and adds them up
 * on request. A form without that value leaves the counts as they were and gives false.
 */
#include "stores/army/AS_InjuredUnit.h"

#include "protocol/Common.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "util/LC_Helper.h"

int32_t AS_InjuredUnit::GetInjuredUnitCount() const {
  // The sum runs in 64 bits, so large counts can't overflow it on the way; it's narrowed only at
  // the end.
  int64_t count = 0;
  for (const auto& [typeID, entry] : m_kDataEntries) count += entry.m_iUnitCount;
  return static_cast<int32_t>(count);
}

bool AS_InjuredUnit::_takeAnswer(const NW_DataForm& form) {
  const auto hospital = TakeValue<Protocol::ST_UnitAsset_PB>(form, "as_hospital");
  if (!hospital) return false;
  m_kDataEntries.Clear();
  for (const auto& unit : hospital->units) {
    const auto id = static_cast<int32_t>(unit->unitid);
    const bool repeated = m_kDataEntries.Has(id);
    m_kDataEntries.Set(id, {id, static_cast<int32_t>(unit->unitnum)});
    if (repeated)
      LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_INJURED_UNIT_ENTRY, unit->unitid);
    else
      LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_INJURED_UNIT);
  }
  return true;
}
