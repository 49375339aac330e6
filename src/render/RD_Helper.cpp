#include "render/RD_Helper.h"

#include "engine/graphics/Painter.h"
#include "engine/physics/Physics.h"
#include "util/LC_Helper.h"

float RD_Helper::GetTerrainHeight(float fLocationX, float fLocationZ) {
  const engine::Ray down{{fLocationX, 500, fLocationZ}, {0, -1, 0}};
  const auto hit = engine::Physics::Cast(down, 500, 1u << int(LC_Helper::Layer::LY_TERRAIN));
  return hit ? hit->point.y : 0;
}

std::string RD_Helper::ConvertColorHx16(const engine::Color& kColor) {
  constexpr char digits[] = "0123456789ABCDEF";
  std::string text = "#";
  uint32_t bytes = engine::PaintColor(kColor);
  for (int part = 0; part < 3; ++part, bytes >>= 8) text += {digits[bytes >> 4 & 15], digits[bytes & 15]};
  return text;
}
