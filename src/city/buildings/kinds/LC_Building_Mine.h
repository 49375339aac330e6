#pragma once

#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/kinds/BuildingKind.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "stores/city/AS_LocalAction.h"

// Yields a resource. When it is found idle it asks for production, once, whatever the answer.
class LC_Building_Mine : public BuildingKind {
 public:
  LC_Building_Mine() : BuildingKind({.offers = {AT_PRODUCTION_COLLECT_RESOURCE}, .works = Always}) {}

  void ReUse() override {
    BuildingKind::ReUse();
    m_bIsStartingProduce = false;
  }

 private:
  void _refreshAction() override {
    BuildingKind::_refreshAction();
    if (m_bIsStartingProduce || m_iBuildingID < 1 || m_iBuildingLevel < 1) return;
    const engine::Ref<LC_Scene_MainCity> city = LC_SceneManager::Instance()->GetMainCity();
    if (!city || Store<AS_LocalAction>()->BuildingActionCount(m_iBuildingID) != 0) return;
    m_bIsStartingProduce = true;
    city->RequestStartActionOnBuildingSlot(m_iBuildingID, AT_PRODUCTION_RESOURCE, {});
  }

  bool m_bIsStartingProduce = false;
};
