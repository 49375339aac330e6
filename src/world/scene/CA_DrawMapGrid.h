#pragma once

#include <vector>

#include "engine/graphics/Painter.h"
#include "engine/scene/Component.h"

// For developers, on the game camera's object: outlines the free tiles around the middle of the world map in
// red.
class CA_DrawMapGrid : public engine::Component, private engine::Layered {
 public:
  static void ShowMapGrid() { _showOnGameCamera(true); }
  static void HideMappGrid() { _showOnGameCamera(false); }
  bool ShowGrid() const { return m_bShowGrid; }
  void SetShowGrid(bool bShow) { m_bShowGrid = bShow; }

  std::vector<engine::Rect> FreeSquares() const;  // along x and z

 private:
  friend void Describe(engine::Class<CA_DrawMapGrid>& type);

  static void _showOnGameCamera(bool bShow);
  void OnEnabled() override { JoinDrawing(); }
  void OnDisabled() override { LeaveDrawing(); }
  int SortingOrder() const override { return INT16_MAX; }
  void Paint(engine::Painter& painter, const engine::Camera* camera) override;

  int32_t m_iCount = 10;  // tiles to each side
  float m_fHeight = 31.05f;
  bool m_bShowGrid = false;
};
