#pragma once

#include "engine/ui/widgets/RowList.h"

// The list of the city's skins, side by side. The one in the middle of the view has its full size, and the
// others shrink towards the edges.
class UI_MainCitySkinScaleScroll : public engine::RowList {
 public:
  UI_MainCitySkinScaleScroll() { SetDirection(engine::Axis::Horizontal); }

  // Of the row that is nearest to the middle; -1 without rows.
  int32_t MiddleIndex() const;

  float m_fEdgeScale = 0.7f;

 private:
  friend void Describe(engine::Class<UI_MainCitySkinScaleScroll>& type);

  void OnLateStep() override;

  // 0 in the middle of the view, 1 at its edges.
  float _distanceOf(const engine::SceneObject& row) const;
};
