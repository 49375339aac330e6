#pragma once

#include "city/buildings/kinds/BuildingKind.h"
#include "stores/city/AS_MainCitySkin.h"

// The main building. It wears the skin that the player has chosen.
class LC_Building_MainBase : public BuildingKind {
 public:
  LC_Building_MainBase() : BuildingKind({.offers = {AT_PRODUCTION_CITYINFO}, .works = Always}) {}

  void Init(const AS_Building::Entry& entry, bool bColliderEnable) override {
    BuildingKind::Init(entry, bColliderEnable);
    m_iCurrentSkinId = Store<AS_MainCitySkin>()->GetCurrentActiveSkinId();
    _listenTo(Store<AS_MainCitySkin>(), engine::Bind<&LC_Building_MainBase::_onSkinChange>(this));
  }

 private:
  std::string _getBuildingModelName(int32_t level) const override {
    const AS_MainCitySkin::Row* skin = nullptr;
    if (Store<AS_MainCitySkin>()->ShouldShowMySkin(skin) && skin && !skin->MainCityModel.empty())
      return std::string(skin->MainCityModel);
    return BuildingKind::_getBuildingModelName(level);
  }

  void _onSkinChange() {
    const uint32_t skin = Store<AS_MainCitySkin>()->GetCurrentActiveSkinId();
    if (std::exchange(m_iCurrentSkinId, skin) != skin) LoadModel();
  }

  uint32_t m_iCurrentSkinId = 0;  // of its model
};
