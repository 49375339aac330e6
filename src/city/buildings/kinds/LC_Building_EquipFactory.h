#pragma once

#include "city/buildings/kinds/BuildingKind.h"
#include "city/titles/UI_BuildingTitle.h"
#include "stores/army/AS_Equipment.h"

// Makes equipment. Its title tells of a finished piece, or of one that can be improved.
class LC_Building_EquipFactory : public BuildingKind {
 public:
  LC_Building_EquipFactory()
      : BuildingKind({.spedUp = {AT_EQUIP_FACTORY_MAKE},
                      .works = [](auto& factory) { return HasJob(factory, AT_EQUIP_FACTORY_MAKE); }}) {}

 private:
  void _refreshAction() override {
    BuildingKind::_refreshAction();
    if (!m_kUI_BuildingTitle) return;
    const AS_Building::Entry record = Store<AS_Building>()->FindDataEntry(m_iBuildingID);
    m_bReceiveEquipment = record && record->m_uiEquipCSVID != 0;
    m_kUI_BuildingTitle->SetEquipmentBtnEnable(Store<AS_Equipment>()->m_bShowEquipLevelUpTips ||
                                               (m_bReceiveEquipment && !m_bReceiveEquipmentNow));
  }
};
