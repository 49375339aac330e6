/*
 * Keeps the number of free supplies from the latest answer and grants them only from a certain
 * main city level on.
 */
#include "stores/economy/AS_Supply.h"

#include "config/LC_DBManager.h"
#include "protocol/Item.h"
#include "stores/StoreValue.h"
#include "stores/city/AS_Building.h"

bool AS_Supply::CanFreeSupply() const {
  const auto& buildings = Store<AS_Building>();
  // Row 160 holds that lowest level; without the row there is no free supply, whatever the count.
  const auto* lowest = LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(160);
  return buildings && lowest && buildings->GetMainCityLevel() >= lowest->ValueInt && m_iFreeTimes != 0;
}

bool AS_Supply::_takeAnswer(const NW_DataForm& form) {
  const auto supply = TakeValue<Protocol::ST_Asset_Supply_PB>(form, "as_supply");
  if (!supply) return false;
  m_iFreeTimes = static_cast<int32_t>(supply->freeTimes);
  return true;
}
