#pragma once

#include "city/buildings/BuildingBubble.h"
#include "city/buildings/kinds/BuildingKind.h"

// Trades with other players. Its bubble tells of their deliveries, or else of the black market's offers.
class LC_Building_Market : public BuildingKind {
 public:
  LC_Building_Market();

  void Init(const AS_Building::Entry& entry, bool bColliderEnable) override;

 private:
  void _refreshAction() override;
  void _refreshBlackMarket();
  void _openBlackMarket();

  BuildingBubble m_kUI_MarketReceive{this, BuildingBubble::Offset::OfTemplate};
  BuildingBubble m_kUI_BlackMarket{this, BuildingBubble::Offset::OfTemplate};
  bool isShowingReceive = false;
};
