#include "render/RD_Helper.h"

#include "engine/physics/Physics.h"
#include "util/LC_Helper.h"

float RD_Helper::GetTerrainHeight(float fLocationX, float fLocationZ) {
  const engine::Ray down{{fLocationX, 500, fLocationZ}, {0, -1, 0}};
  const auto hit = engine::Physics::Cast(down, 500, 1u << int(LC_Helper::Layer::LY_TERRAIN));
  return hit ? hit->point.y : 0;
}
