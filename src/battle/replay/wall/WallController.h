#pragma once

#include "battle/replay/BattleFlags.h"
#include "battle/replay/BattleTypes.h"
#include "engine/core/Math.h"
#include "engine/scene/Behaviour.h"

// The city wall in a battle's scene.
class WallController : public engine::Behaviour {
 public:
  static constexpr int32_t MAX_TRAP_DIVIDE = 4;  // only the first divides have traps

  static engine::Vector3 GetTrapPos(EntityType type, int32_t divide);

  void ResetWall() { BattleFlags::Instance()->HasDestroyWall = false; }
  void DestroyWall() { BattleFlags::Instance()->HasDestroyWall = true; }
};
