/*
 * Keeps the latest black market answer and decides from it, together with the level of the main
 * base, whether a bubble is needed.
 */
#include "stores/economy/AS_BlackMarket.h"

#include "config/BuildingTypes.h"
#include "config/LC_DBManager.h"
#include "protocol/Item.h"
#include "stores/StoreValue.h"
#include "stores/city/AS_Building.h"

bool AS_BlackMarket::NeedShowBubble() const {
  // Row 154 holds the lowest main base level for the bubble. Without that row, or before the first
  // answer, there is none.
  const auto* lowest = LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(154);
  return lowest && Store<AS_Building>()->GetBuildingMaxLevel(BuildingTypes::MainBase) >= lowest->ValueInt &&
         m_kBlackMarketAsset && m_kBlackMarketAsset->isClicked;
}

bool AS_BlackMarket::_takeAnswer(const NW_DataForm& form) {
  const auto market = TakeValue<Protocol::ST_Asset_BlackMarket_PB>(form, "as_blackmarket");
  if (!market) return false;
  m_kBlackMarketAsset = market;
  return true;
}
