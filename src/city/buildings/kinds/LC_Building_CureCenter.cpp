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
    : BuildingKind(
          {.offers = {AT_PRODUCTION_HOSPITAL}, .works = IsCuring, .effectAction = AT_PRODUCTION_CURE}) {}

void LC_Building_CureCenter::GetValidActionTypeList(ActionTypes& list) {
  BuildingKind::GetValidActionTypeList(list);
  if (!IsCuring(*this)) return;
  list.push_back(AT_MISC_SPEEDUP_CASH);
  std::erase(list, AT_PRODUCTION_HOSPITAL);
}

void LC_Building_CureCenter::_playAnimation() {
  using enum AnimationName;
  if (!_hasAnimatedModel()) return;
  const AnimationName atWork = IsCuring(*this) ? Building_Cure : Building_Work;
  const AnimationName atRest = Store<AS_InjuredUnit>()->HaveInjuredUnit() ? Building_Ready : Building_Idle;
  m_kBuildingRenderModel->PlayAnimation(IsInWorking() ? atWork : atRest, false, true);
}

void LC_Building_CureCenter::_playWorkingEffect() {
  constexpr auto cure = RD_Building_Base::BuildingState::BS_CURE;
  if (_hasStillModel() && m_kBuildingRenderModel->ContainStateGfxConfig(cure))
    m_kBuildingRenderModel->SwitchState(cure);
  else
    BuildingKind::_playWorkingEffect();
}
