#include "battle/replay/wall/WallController.h"

#include <array>

using engine::Vector3;

namespace {

using TrapPlaces = std::array<Vector3, WallController::MAX_TRAP_DIVIDE>;

const TrapPlaces TrapPosArray_Armor{{{2, 39, -47}, {-108, 39, -47}, {239, 39, -15}, {-344, 39, -15}}};
const TrapPlaces TrapPosArray_Infantry{{{92, -38, -69}, {-200, -38, -69}, {383, -38, -69}, {-490, -38, -69}}};
const TrapPlaces TrapPosArray_Plane{{{143, 46, -15}, {-250, 46, -15}, {330, 46, -15}, {-440, 46, -15}}};
const TrapPlaces TrapPosArray_Tank{{{41, 69, -16}, {-148, 69, -16}, {434, 67, -16}, {-542, 69, -15}}};

}  // namespace

Vector3 WallController::GetTrapPos(EntityType type, int32_t divide) {
  const Vector3 origin(34, 44, 15);
  if (!IsTrap(type)) return origin;
  return origin +
         OfKind(type, TrapPosArray_Armor, TrapPosArray_Infantry, TrapPosArray_Plane, TrapPosArray_Tank)
             .at(divide);
}
