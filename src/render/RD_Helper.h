#pragma once

#include <string>

#include "engine/core/Math.h"

struct RD_Helper {
  // 0 where there is no ground.
  static float GetTerrainHeight(float fLocationX, float fLocationZ);
  // "#RRGGBB"
  static std::string ConvertColorHx16(const engine::Color& kColor);
};
