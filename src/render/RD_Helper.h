#pragma once

struct RD_Helper {
  // 0 where there is no ground.
  static float GetTerrainHeight(float fLocationX, float fLocationZ);
};
