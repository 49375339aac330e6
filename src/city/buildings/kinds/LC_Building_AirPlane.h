#pragma once

#include "city/buildings/kinds/ActivatedKind.h"

// Leads to the map of chapters.
class LC_Building_AirPlane : public ActivatedKind {
 public:
  LC_Building_AirPlane() : ActivatedKind({.hasLevels = false, .works = IsActivated}) {}

  // Larger than its row says.
  engine::Rect GetPosRect() const override {
    return m_kBuildingConfig ? engine::Rect{TilePos().x, TilePos().y, 15, 10} : engine::Rect();
  }

  void GetValidActionTypeList(ActionTypes& list) override {
    ActivatedKind::GetValidActionTypeList(list);
    if (m_iBuildingLevel >= 1 && m_bActive) list.push_back(AT_MISC_PUSH_MAP);
  }

 private:
  void _refreshAction() override {
    ActivatedKind::_refreshAction();
    _offerActivation(!m_bActive);
  }
};
