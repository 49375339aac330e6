#pragma once

#include "city/buildings/LC_Building_Base.h"

// A square of road. It has no model: the scene draws one plate under all of them. Once a new one is accepted,
// the player gets the next one in hand.
class LC_Building_Road : public LC_Building_Base {
 public:
  static constexpr int32_t Side = 2;  // in tiles

  void SetData(const AS_Building::Entry& entry, bool bColliderEnable) override;
  void ReUse() override;
  void LoadModel() override {}
  bool ShowPanelMesh() const override { return true; }
  void SetMovingState(bool moving) override;
  void ChangeShaderToSelect() override;
  void ChangeShaderToNormal() override;

  // For a member of a column, which the scene sends as one: whether it may stay where it is drawn.
  bool TryCheckMoveConfirm();

 private:
  void OnDestroyed() override;
  void _onBuildAnswer(const NW_Task& task) override;

  engine::Ref<RD_Gfx> m_kMovingRoadGfxMain;              // the arrow over it while it is selected
  engine::Ref<ISelectableCityObject> m_kSelectedBefore;  // when the player last picked it up
};
