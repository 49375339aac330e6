#pragma once

#include "city/buildings/BuildingBubble.h"
#include "city/buildings/kinds/BuildingKind.h"

// Offers the daily award, and once that is taken the free supply.
class LC_Building_EventHub : public BuildingKind {
 public:
  LC_Building_EventHub();

  void Init(const AS_Building::Entry& entry, bool bColliderEnable) override;
  void GetValidActionTypeList(ActionTypes& list) override;

 private:
  void _refreshAction() override;
  void _refreshButtons();

  BuildingBubble m_kUI_Supply{this}, m_kUI_DailyAward{this};
};
