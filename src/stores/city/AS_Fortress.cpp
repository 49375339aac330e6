/*
 * Replaces both lists of colony ids with those in "as_colony"; without that value they stay.
 */
#include "stores/city/AS_Fortress.h"

#include "protocol/World.h"
#include "stores/StoreValue.h"

void AS_Fortress::ReUse() {
  m_kOwnerFortIDs.clear();
  m_kShareFortIDs.clear();
}

bool AS_Fortress::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_ColonyAsset_PB>(form, "as_colony");
  if (!value) return false;
  m_kOwnerFortIDs = std::move(value->ownColonyIDList);
  m_kShareFortIDs = std::move(value->shareColonyIDList);
  return true;
}

std::vector<uint64_t> AS_Fortress::GetAllFortIDList() const {
  // Builds a new list, so callers may change it. An id that's in both lists appears twice.
  std::vector<uint64_t> all = m_kOwnerFortIDs;
  all.insert(all.end(), m_kShareFortIDs.begin(), m_kShareFortIDs.end());
  return all;
}
