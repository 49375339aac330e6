#pragma once

#include "city/buildings/BuildingBubble.h"
#include "city/buildings/kinds/BuildingKind.h"
#include "city/titles/Bubbles.h"
#include "config/LC_DBHelper.h"

// A kind of building that is of no use until the player has activated it. Until then it has another model.
class ActivatedKind : public BuildingKind {
 protected:
  using BuildingKind::BuildingKind;

  static bool IsActivated(const LC_Building_Base& building) { return building.IsActive(); }

  void _refreshAction() override {
    BuildingKind::_refreshAction();
    _checkWorkingState();
  }
  // The bubble that offers to activate it.
  void _offerActivation(bool isOffered) {
    m_kUI_Active.Offer(isOffered, "UI_BuildingActive", [this](engine::SceneObject& made) {
      made.Get<UI_BuildingActive>()->SetBuildingID(m_iBuildingID);
    });
  }

  BuildingBubble m_kUI_Active{this};

 private:
  std::string _getBuildingModelName(int32_t level) const override {
    const auto* row = LC_DBHelper::Instance()->GetBuildingLevelUpEntry(m_iBuildingTypeID, level);
    return row ? std::string(m_bActive ? row->ModelResource : row->SpecModelRes) : std::string();
  }
  bool _checkNeedChangeModel() const override {
    return BuildingKind::_checkNeedChangeModel() || m_bActiveChange;
  }
};
