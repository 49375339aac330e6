#pragma once

#include "battle/replay/BattleTypes.h"
#include "engine/core/Math.h"
#include "engine/scene/Behaviour.h"

// The city wall in a battle's scene. It stands, collapses in smoke, and is then out of sight.
class WallController : public engine::Behaviour {
 public:
  static constexpr int32_t MAX_TRAP_DIVIDE = 4;  // only the first divides have traps

  static engine::Vector3 GetTrapPos(EntityType type, int32_t divide);

  void ResetWall();
  void DestroyWall();
  void MoveDownInTime();
  // Cuts a collapse short.
  void ForceMoveDownWallIfIsInvoking();
  void DestroySelf();

  // The model. Its animator, if it has one, has the states "Idle" and "Die".
  engine::Ref<engine::SceneObject> Walls;

 private:
  void OnCreated() override;
  void OnStep() override;
  bool _play(const char* state);  // false without an animator

  engine::Vector3 CacheBasePos;
};
void Describe(engine::Class<WallController>& type);
