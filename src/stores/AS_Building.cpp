/*
 * Searches the city's buildings by slot or by type, walking the entries in the map's order.
 */
#include "stores/AS_Building.h"

void AS_Building::ReUse() {
  m_kDataEntries.Clear();
  m_kMine2TowerDic.Clear();
}

std::shared_ptr<AS_Building::DataEntry> AS_Building::FindDataEntry(int32_t iBuildingSlotID) const {
  const std::shared_ptr<DataEntry>* entry = m_kDataEntries.Find(iBuildingSlotID);
  return entry ? *entry : nullptr;
}

int32_t AS_Building::GetSlotIDByBuildTypeID(int32_t iBuildingTypeID) const {
  for (const auto& [slot, entry] : m_kDataEntries)
    if (entry->m_iBuildingTypeID == iBuildingTypeID) return slot;
  return -1;
}

int32_t AS_Building::GetMaxLevelBuildingSlotID(int32_t iBuildingTypeID) const {
  int32_t best = -1, level = 0;
  for (const auto& [slot, entry] : m_kDataEntries) {
    // An equal level isn't skipped, so of the levels 3, 5, 5 the last slot wins. Level 0 counts
    // too, as the search starts there.
    if (entry->m_iBuildingTypeID != iBuildingTypeID || entry->m_iBuildingLevel < level) continue;
    best = slot;
    level = entry->m_iBuildingLevel;
  }
  return best;
}
