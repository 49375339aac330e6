#pragma once

#include "city/buildings/kinds/BuildingKind.h"
#include "city/titles/UI_BuildingTitle.h"
#include "stores/economy/AS_CardPool.h"

// Its title tells of free draws from the pools of cards.
class LC_Building_DrawCard : public BuildingKind {
 public:
  LC_Building_DrawCard() : BuildingKind({.hasLevels = false, .works = Always}) {}

  void Init(const AS_Building::Entry& entry, bool bColliderEnable) override {
    BuildingKind::Init(entry, bColliderEnable);
    _listenTo(Store<AS_CardPool>(), engine::Bind<&LC_Building_DrawCard::_refreshButton>(this));
  }

 private:
  void _refreshAction() override {
    BuildingKind::_refreshAction();
    _refreshButton();  // a free draw also opens as time passes
  }

  static bool HasFreeDraw(uint32_t pool) {
    return Store<AS_CardPool>()->GetFreeOpenTimes(pool) != 0 && !Store<AS_CardPool>()->IsInCDTime(pool);
  }

  void _refreshButton() {
    if (m_kUI_BuildingTitle)
      m_kUI_BuildingTitle->SetCardPoolBtnEnable(Store<AS_Building>()->FindDataEntry(m_iBuildingID) &&
                                                (HasFreeDraw(1) || HasFreeDraw(2)));
  }
};
