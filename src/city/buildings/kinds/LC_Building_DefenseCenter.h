#pragma once

#include "city/buildings/kinds/BuildingKind.h"

// Makes traps.
class LC_Building_DefenseCenter : public BuildingKind {
 public:
  LC_Building_DefenseCenter()
      : BuildingKind({.offers = {AT_PRODUCTION_PITFALL},
                      .spedUp = {AT_PRODUCTION_PITFALL},
                      .effectAction = AT_PRODUCTION_PITFALL}) {}

  void PlayActionAnim_End(LC_LocalAction_Base* /*job*/) override { _deselect(); }
};
