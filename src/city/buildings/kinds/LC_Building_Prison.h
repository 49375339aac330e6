#pragma once

#include "city/buildings/RD_Building_Base.h"
#include "city/buildings/kinds/BuildingKind.h"
#include "stores/army/AS_Prison.h"

// Holds captured heroes.
class LC_Building_Prison : public BuildingKind {
 public:
  LC_Building_Prison() : BuildingKind({.offers = {AT_PRODUCTION_PRISON}, .works = HoldsHeroes}) {}

 private:
  static bool HoldsHeroes(const LC_Building_Base& /*building*/) {
    return Store<AS_Prison>() && Store<AS_Prison>()->Capacity() > 0;
  }

  void _playAnimation() override {
    const AnimationName name = HoldsHeroes(*this) ? AnimationName::Building_Work : AnimationName::IDLE_1;
    if (m_kBuildingRenderModel) m_kBuildingRenderModel->PlayAnimation(name, false, true);
  }
};
