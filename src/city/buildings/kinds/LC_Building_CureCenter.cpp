#include "city/buildings/kinds/LC_Building_CureCenter.h"

#include "city/buildings/RD_Building_Base.h"
#include "stores/army/AS_InjuredUnit.h"
#include "stores/city/AS_LocalAction.h"

static bool IsCuring(const LC_Building_Base& hospital) {
  const auto jobs = Store<AS_LocalAction>();
  return jobs && jobs->HaveActionInBuildingByBuildingType(hospital.BuildingTypeID(),
                                                          Protocol::ActionType::AT_PRODUCTION_CURE);
}

LC_Building_CureCenter::LC_Building_CureCenter()
    : BuildingKind({.offers = {AT_PRODUCTION_HOSPITAL},
                    .works = IsCuring,
                    .isTestedOften = true,
                    .effectAction = AT_PRODUCTION_CURE}) {}

void LC_Building_CureCenter::GetValidActionTypeList(ActionTypes& list) {
  BuildingKind::GetValidActionTypeList(list);
  if (!IsCuring(*this)) return;
  list.push_back(AT_MISC_SPEEDUP_CASH);
  std::erase(list, AT_PRODUCTION_HOSPITAL);
}

void LC_Building_CureCenter::_loadModelCallback(engine::Object* object) {
  BuildingKind::_loadModelCallback(object);
  hasCureGfxInit = false;
  _playAnimation();
}

void LC_Building_CureCenter::_playAnimation() {
  using enum AnimationName;
  if (!_hasAnimatedModel()) return;
  const bool hasPatients = IsInWorking() ? IsCuring(*this) : Store<AS_InjuredUnit>()->HaveInjuredUnit();
  SetIsPlayCureGfx(hasPatients);
  if (IsInWorking())
    m_kBuildingRenderModel->PlayAnimation(hasPatients ? Building_Cure : Building_Work, false, true);
  else
    m_kBuildingRenderModel->PlayAnimation(hasPatients ? Building_Ready : Building_Idle, false, true);
}

void LC_Building_CureCenter::SetIsPlayCureGfx(bool value) {
  const bool isChange = std::exchange(isPlayCureGfx, value) != value;
  const bool isFirst = !std::exchange(hasCureGfxInit, true);
  if (!(isChange || isFirst) || !_hasStillModel()) return;
  if (value)
    m_kBuildingRenderModel->SwitchState(RD_Building_Base::BuildingState::BS_CURE);
  else
    m_kBuildingRenderModel->ResetState();
}
