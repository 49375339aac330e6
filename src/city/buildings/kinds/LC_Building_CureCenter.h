#pragma once

#include "city/buildings/kinds/BuildingKind.h"

// A hospital. All of them work while one of them heals.
class LC_Building_CureCenter : public BuildingKind {
 public:
  LC_Building_CureCenter();

  void GetValidActionTypeList(ActionTypes& list) override;

 private:
  void _refreshAction() override {
    BuildingKind::_refreshAction();
    _checkWorkingState();
  }
  void _playAnimation() override;
  void _playWorkingEffect() override;
};
