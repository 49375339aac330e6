#pragma once

#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/kinds/BuildingKind.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "stores/city/AS_LocalAction.h"

// Yields a resource. When it is found idle it asks for production until the server answers, whatever that is.
class LC_Building_Mine : public BuildingKind {
 public:
  LC_Building_Mine() : BuildingKind({.offers = {AT_PRODUCTION_COLLECT_RESOURCE}, .works = Always}) {}

  void ReUse() override {
    BuildingKind::ReUse();
    m_kStart.End();
    m_bIsAnswered = false;
  }

 private:
  void _refreshAction() override {
    BuildingKind::_refreshAction();
    if (m_bIsAnswered || m_kStart || m_iBuildingID < 1 || m_iBuildingLevel < 1) return;
    const engine::Ref<LC_Scene_MainCity> city = LC_SceneManager::Instance()->GetMainCity();
    if (!city || Store<AS_LocalAction>()->BuildingActionCount(m_iBuildingID) != 0) return;
    m_kStart.Begin();
    const auto onAnswer = [this, id = m_iBuildingID](NW_Task*) {
      if (id == m_iBuildingID) m_bIsAnswered = true;  // it may have become another one
      return true;
    };
    city->RequestStartActionOnBuildingSlot(m_iBuildingID, AT_PRODUCTION_RESOURCE, {this, onAnswer}, {});
  }

  PendingRequest m_kStart;
  bool m_bIsAnswered = false;
};
