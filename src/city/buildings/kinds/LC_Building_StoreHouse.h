#pragma once

#include "city/buildings/kinds/BuildingKind.h"
#include "city/titles/UI_BuildingTitle.h"
#include "stores/social/AS_LeagueBox.h"

// Its title tells of the alliance's boxes that can be opened.
class LC_Building_StoreHouse : public BuildingKind {
 public:
  LC_Building_StoreHouse() : BuildingKind({.offers = {AT_PRODUCTION_LEAGUE_BOX}, .works = Always}) {}

  void Init(const AS_Building::Entry& entry, bool bColliderEnable) override {
    BuildingKind::Init(entry, bColliderEnable);
    _listenTo(Store<AS_LeagueBox>(), engine::Bind<&LC_Building_StoreHouse::_refreshButton>(this));
  }

 private:
  void _refreshAction() override {
    BuildingKind::_refreshAction();
    _refreshButton();
  }

  void _refreshButton() {
    if (m_iBuildingLevel < 1 || !m_kUI_BuildingTitle) return;
    const AS_LeagueBox& boxes = *Store<AS_LeagueBox>();
    m_kUI_BuildingTitle->SetLeagueBoxButtonEnable(boxes.GetRewardBoxCount() > 0 ||
                                                  boxes.GetRewardHelpListCount() > 0);
  }
};
