// Clearing the field.
#include "battle/replay/wall/WallController.h"
#include "battle/replay/world/BattleController.h"
#include "engine/scene/SceneObject.h"

void BattleController::ResetAllData() {
  if (const auto wall = GetWallController()) wall->ResetWall();
  entityManager->DestroyAll();
  if (battleRoot) engine::Destroy(battleRoot->Owner());
  battleRoot = heroRoot = heroSkillRoot = bulletRoot = nullptr;
  for (const bool isAtk : {true, false})
    for (const EntityType kind : unitKinds) UnitNum(isAtk, kind) = UnitTotalNum(isAtk, kind) = 0;
}
