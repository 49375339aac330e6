#include "city/buildings/kinds/LC_Building_EnergyTower.h"

#include "city/buildings/RD_Building_Base.h"
#include "config/cells/Building.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"

static void ReportLinks(std::string_view error) {
  engine::Log::Error(engine::Concat("LC_Building_EnergyTower.initLinkPosition failed!!! ", error));
}

void LC_Building_EnergyTower::SetData(const AS_Building::Entry& entry, bool bColliderEnable) {
  BuildingKind::SetData(entry, bColliderEnable);
  m_kCnUseLinkPos = {};
  if (!m_kLevelUpConfig) return ReportLinks("Its level has no row.");
  for (const int32_t direction : cells::TowerDirections(m_kLevelUpConfig)) {
    if (direction < 1 || direction > 4)
      return ReportLinks(engine::Concat("There is no direction ", direction));
    m_kCnUseLinkPos[direction - 1] = true;
  }
}

void LC_Building_EnergyTower::_onBuildingAssetChange() {
  BuildingKind::_onBuildingAssetChange();
  _checkWorkingState();
}

void LC_Building_EnergyTower::_checkWorkingState() {
  const engine::Ref<AS_Building> buildings = Store<AS_Building>();
  if (!buildings) return;
  m_akGfxEnableArray.assign(5, false);
  bool isFeeding = false;
  if (const auto* mines = buildings->m_kTower2MineDic.Find(m_iBuildingID)) {
    m_akGfxEnableArray[0] = true;
    for (size_t i = 0; i < mines->size(); ++i) {
      if (!(*mines)[i]) continue;
      m_akGfxEnableArray[i + 1] = true;
      isFeeding |= m_kCnUseLinkPos[i];
    }
  }
  SetIsInWorking(isFeeding);
}

void LC_Building_EnergyTower::_playAnimation() {
  if (_hasAnimatedModel() && IsInWorking())
    m_kBuildingRenderModel->PlayAnimation(AnimationName::Building_Work, false, true, m_akGfxEnableArray);
  else
    BuildingKind::_playAnimation();
}
