#pragma once

#include "city/buildings/kinds/BuildingKind.h"
#include "city/jobs/LC_LocalAction_Base.h"

// Trains units.
class LC_Building_Barracks : public BuildingKind {
 public:
  LC_Building_Barracks()
      : BuildingKind({.offers = {AT_PRODUCTION_UNIT},
                      .spedUp = {AT_PRODUCTION_UNIT, AT_PRODUCTION_LEVELUP},
                      .effectAction = AT_PRODUCTION_UNIT}) {}

  void PlayActionAnim_End(LC_LocalAction_Base* job) override {
    if (job && job->m_eActionType == AT_PRODUCTION_UNIT) _deselect();
  }

  engine::Ref<engine::Transform> m_kDummy_UnitMoveStart;  // its door, which is found by that child's name
};
