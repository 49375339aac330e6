#pragma once

#include "city/buildings/kinds/BuildingKind.h"
#include "stores/world/AS_Radar.h"

// Works while hostile marches come at the player.
class LC_ObservationTower : public BuildingKind {
 public:
  LC_ObservationTower() : BuildingKind({.offers = {AT_WORLDMAP_SPY}, .works = SeesEnemy}) {}

  void Init(const AS_Building::Entry& entry, bool bColliderEnable) override {
    BuildingKind::Init(entry, bColliderEnable);
    Store<AS_Radar>()->OnDataChange.Add(engine::Bind<&LC_ObservationTower::_onRadarChange>(this));
  }

  void ReUse() override {
    if (const auto radar = Store<AS_Radar>())
      radar->OnDataChange.Remove(engine::Bind<&LC_ObservationTower::_onRadarChange>(this));
    BuildingKind::ReUse();
  }

 private:
  static bool SeesEnemy(const LC_Building_Base& /*building*/) {
    for (const auto& [id, report] : Store<AS_Radar>()->WarningReprotDic) {
      const auto type = static_cast<ActionType>(report->actionType);
      if (type == AT_WORLDMAP_ATTCK || type == AT_WORLDMAP_SPYINTO || type == AT_WORLDMAP_MASS) return true;
    }
    return false;
  }

  void _onRadarChange() { _checkWorkingState(); }
};
