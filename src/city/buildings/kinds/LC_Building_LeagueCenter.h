#pragma once

#include "city/buildings/BuildingBubble.h"
#include "city/buildings/kinds/BuildingKind.h"
#include "stores/social/AS_LeagueExtra.h"

// Houses the troops of allies. Its bubble tells that members ask for help.
class LC_Building_LeagueCenter : public BuildingKind {
 public:
  LC_Building_LeagueCenter()
      : BuildingKind({.offers = {AT_WORLDMAP_GARRISON},
                      .works = [](auto&) { return IsMarchWorking(AT_WORLDMAP_GARRISON); }}) {}

  void ShowProgress() override { m_kUI_HelpAll.SetActive(true); }
  void HideProgress() override { m_kUI_HelpAll.SetActive(false); }

 private:
  void _refreshAction() override {
    BuildingKind::_refreshAction();
    _checkWorkingState();
    m_kUI_HelpAll.Offer(Store<AS_LeagueExtra>()->HaveLeagueHelper(), "UI_BuildingHelpAll");
  }

  BuildingBubble m_kUI_HelpAll{this};
};
