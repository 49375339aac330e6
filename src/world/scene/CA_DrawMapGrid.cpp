#include "world/scene/CA_DrawMapGrid.h"

#include "app/GameMain.h"
#include "engine/core/Class.h"
#include "render/camera/CA_GameCamera.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"

using engine::Rect;

void CA_DrawMapGrid::_showOnGameCamera(bool bShow) {
  if (const auto grid = GameMain::Instance()->m_kMainCamera->Get<CA_DrawMapGrid>()) grid->SetShowGrid(bShow);
}

std::vector<Rect> CA_DrawMapGrid::FreeSquares() const {
  constexpr float margin = 0.05f, side = 1 - 2 * margin;
  LC_WorldManager& world = *LC_WorldManager::Instance();
  const engine::Vector2 center = LC_Helper::ComputeWorldTile2DPos2(world.GetCenterTileID());
  std::vector<Rect> squares;
  for (int32_t i = -m_iCount; i < m_iCount; ++i) {
    for (int32_t j = -m_iCount; j < m_iCount; ++j) {
      const int32_t x = static_cast<int32_t>(center.x) + i, y = static_cast<int32_t>(center.y) + j;
      if (!world.CheckTileIsToken(x + LC_Helper::WORLD_MAP_MUL * y, 1, 1, false, false))
        squares.push_back({static_cast<float>(x) + margin, static_cast<float>(y) + margin, side, side});
    }
  }
  return squares;
}

void CA_DrawMapGrid::Paint(engine::Painter& painter, const engine::Camera* camera) {
  if (!m_bShowGrid || !camera || camera != GameMain::Instance()->m_kMainCamera->GetCurCamera().Get()) return;
  constexpr float thickness = 0.03f;
  const uint32_t red = engine::PaintColor({1, 0, 0});
  for (const Rect& square : FreeSquares()) {
    for (const Rect& line : {Rect{square.x, square.y, square.width, thickness},
                             Rect{square.x, square.Top() - thickness, square.width, thickness},
                             Rect{square.x, square.y, thickness, square.height},
                             Rect{square.Right() - thickness, square.y, thickness, square.height}}) {
      const std::span<engine::PaintVertex> quad = painter.AddQuads(1, nullptr, nullptr);
      quad[0] = {{line.Left(), m_fHeight, line.Bottom()}, {}, red};
      quad[1] = {{line.Left(), m_fHeight, line.Top()}, {}, red};
      quad[2] = {{line.Right(), m_fHeight, line.Top()}, {}, red};
      quad[3] = {{line.Right(), m_fHeight, line.Bottom()}, {}, red};
    }
  }
}

void Describe(engine::Class<CA_DrawMapGrid>& type) {
  using T = CA_DrawMapGrid;
  type.Base<engine::Component>()
      .Field<&T::m_iCount>()
      .Field<&T::m_fHeight>()
      .Property<&T::ShowGrid, &T::SetShowGrid>();
}
