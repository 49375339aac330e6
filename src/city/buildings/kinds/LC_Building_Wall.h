#pragma once

#include "city/buildings/kinds/ActivatedKind.h"

// The city's wall. It has a fixed place, and what is seen of it belongs to the scene.
class LC_Building_Wall : public ActivatedKind {
 public:
  LC_Building_Wall()
      : ActivatedKind({.offers = {AT_PRODUCTION_PITFALL}, .spedUp = {AT_PRODUCTION_PITFALL}}) {}

  engine::Rect GetPosRect() const override { return wallRect; }
  void SetData(const AS_Building::Entry& entry, bool bColliderEnable) override {
    if (entry) _takeEntry(*entry, bColliderEnable);
  }
  void LoadModel() override {}
  engine::Ref<engine::SceneObject> GetActiveWallUI() const override { return m_kUI_Active.Object(); }

 private:
  static constexpr engine::Rect wallRect{50, 20, 6, 46};

  bool _hasActionRing() const override { return m_bActive; }
  void _refreshAction() override {
    if (m_iBuildingID < 1) return;
    ActivatedKind::_refreshAction();
    _offerActivation(!m_bActive);
  }
};
