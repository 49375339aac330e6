#pragma once

#include "city/buildings/kinds/BuildingKind.h"
#include "city/titles/UI_BuildingTitle.h"
#include "stores/city/AS_Statue.h"

// Makes statues. Its title tells of one that waits to be placed.
class LC_Building_Forge : public BuildingKind {
 public:
  LC_Building_Forge()
      : BuildingKind({.offers = {AT_PRODUCTION_STATUE},
                      .spedUp = {AT_PRODUCTION_STATUE},
                      .effectAction = AT_PRODUCTION_STATUE}) {}

  void Init(const AS_Building::Entry& entry, bool bColliderEnable) override {
    BuildingKind::Init(entry, bColliderEnable);
    _listenTo(Store<AS_Statue>(), engine::Bind<&LC_Building_Forge::_refreshButton>(this));
    _refreshButton();
  }

 private:
  void _refreshButton() {
    if (m_kUI_BuildingTitle)
      m_kUI_BuildingTitle->SetOpenStatuePageBtnEnable(Store<AS_Statue>()->LastStatueStatus() ==
                                                      Protocol::StatueStatus::SS_BUILD_FINISHED);
  }
};
