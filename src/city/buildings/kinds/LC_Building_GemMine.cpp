#include "city/buildings/kinds/LC_Building_GemMine.h"

#include "app/scenes/LC_SceneManager.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/core/Clock.h"
#include "stores/city/AS_LocalAction.h"
#include "stores/social/AS_League.h"

LC_Building_GemMine::LC_Building_GemMine()
    : ActivatedKind({.offers = {AT_PRODUCTION_COLLECT_RESOURCE}, .works = IsActivated}) {}

void LC_Building_GemMine::GetValidActionTypeList(ActionTypes& list) {
  if (m_bActive) return ActivatedKind::GetValidActionTypeList(list);
  if (Store<AS_League>()->InLeague()) {
    std::erase(list, AT_BUILD_ACTIVATE);  // its bubble offers that
    return;
  }
  if (m_kUITransform) m_kUITransform->SetActive(false);
  list.push_back(AT_BUILD_ACTIVATE);
  std::erase(list, AT_BUILD_LEVELUP);
}

void LC_Building_GemMine::_refreshAction() {
  ActivatedKind::_refreshAction();
  const bool isIdle =
      m_bActive && m_iBuildingID >= 1 && Store<AS_LocalAction>()->BuildingActionCount(m_iBuildingID) == 0;
  m_flastUpdateTime = isIdle ? m_flastUpdateTime + engine::Clock::Delta() : 0;
  if (m_flastUpdateTime > m_fUpdateDuration) {
    m_flastUpdateTime = 0;
    if (const auto city = LC_SceneManager::Instance()->GetScene<LC_Scene_MainCity>(SceneType::ST_MAIN_CITY))
      city->RequestStartActionOnBuildingSlot(m_iBuildingID, AT_PRODUCTION_RESOURCE, {});
  }
  _offerActivation(!m_bActive && Store<AS_League>()->InLeague());
}
