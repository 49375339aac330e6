#pragma once

#include <array>

#include "city/buildings/kinds/BuildingKind.h"

// Feeds the mines beside it, in the directions that its level allows.
class LC_Building_EnergyTower : public BuildingKind {
 public:
  LC_Building_EnergyTower() : BuildingKind(Rules{}) {}

  void SetData(const AS_Building::Entry& entry, bool bColliderEnable) override;

 private:
  void _onBuildingAssetChange() override;
  void _checkWorkingState() override;
  void _playAnimation() override;

  std::array<bool, 4> m_kCnUseLinkPos{};  // by direction
  std::vector<bool> m_akGfxEnableArray;   // its own effect, then a link for each direction
};
