#include "city/buildings/kinds/BuildingKind.h"

#include "app/scenes/LC_SceneManager.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "stores/city/AS_LocalAction.h"
#include "world/marches/LC_GlobalActionManager.h"

void BuildingKind::GetValidActionTypeList(ActionTypes& list) {
  const bool isBuilt = m_iBuildingLevel >= 1;
  if (!isBuilt && !m_kRules.hasLevels) return;
  LC_Building_Base::GetValidActionTypeList(list);
  if (!m_kRules.hasLevels) {
    std::erase(list, AT_BUILD_EMPTY);
    std::erase(list, AT_BUILD_LEVELUP);
  }
  if (isBuilt) list.insert(list.end(), m_kRules.offers.begin(), m_kRules.offers.end());
  if (std::ranges::any_of(m_kRules.spedUp, [this](ActionType type) { return HasJob(*this, type); }))
    list.push_back(AT_MISC_SPEEDUP_CASH);
}

bool BuildingKind::HasJob(const LC_Building_Base& building, ActionType type) {
  const auto jobs = Store<AS_LocalAction>();
  return jobs && jobs->HaveActionInBuildingByType(building.BuildingID(), type);
}

bool BuildingKind::IsMarchWorking(ActionType type) {
  const auto isWorking = [type](const auto& march) {
    return march->GetActionType() == type && march->GetActionStage() == Protocol::MapStageType::MST_WORKING;
  };
  return std::ranges::any_of(LC_GlobalActionManager::Instance()->GetAllActionList(), isWorking);
}

void BuildingKind::_checkWorkingState() {
  if (m_kRules.works)
    SetIsInWorking(m_kRules.works(*this));
  else
    LC_Building_Base::_checkWorkingState();
}

void BuildingKind::_deselect() {
  LC_SceneManager& scenes = *LC_SceneManager::Instance();
  if (scenes.GetCurrentShowSceneType() != SceneType::ST_MAIN_CITY) return;
  const engine::Ref<LC_Scene_MainCity> city = scenes.GetMainCity();
  if (city && city->CurSelectCityObject() == this) city->SetCurSelectCityObject(nullptr);
}
