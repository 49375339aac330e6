// The wall as a target in every divide, and the traps on it.
#include "battle/replay/records/GroupRecords.h"
#include "battle/replay/records/TrapRecords.h"
#include "battle/replay/records/UnitRecords.h"
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/wall/WallController.h"
#include "battle/replay/world/BattleController.h"
#include "battle/replay/world/Bootstrap.h"
#include "engine/ecs/EntityDrawing.h"
#include "engine/scene/Scene.h"

using engine::Entity;
using engine::EntityStore;
using engine::Position;
using engine::Vector3;

void BattleController::CreateWall() {
  const Vector3 wallPosition(0, 0, -40);
  CreateWallGroupAndUnit(wallPosition);
  CreateTrap();
}

void BattleController::CreateWallGroupAndUnit(const Vector3& wallPosition) {
  constexpr float beforeWall = 5;
  EntityStore& entities = *entityManager;
  for (int32_t divide = 0; divide < std::ssize(NavPoints); ++divide) {
    const int32_t groupID = WALL_GROUP_ID++;
    const auto create = [&](const engine::Archetype& archetype) {
      const Entity entity = entities.Create(archetype);
      entities.Set(entity, Position{wallPosition + Vector3(NavPoints[divide][0].x, 0, -beforeWall)});
      entities.Set(entity, TeamComponent{TeamType::Team_Def});
      entities.Set(entity, DivideComponent{divide});
      AddTeamFilter(entity, false);
      return entity;
    };
    const Entity group = create(Bootstrap::Group_Wall_Archetype);
    entities.Set(group, GroupComponent{groupID, EntityType::Wall, 1, 1, 0});
    entities.Add(group, AttackGroupTargetComponent{groupID});
    const Entity unit = create(Bootstrap::Unit_Wall_Archetype);
    entities.Set(unit, UnitComponent{EntityType::Wall, INT32_MAX, groupID});
    entities.Add(unit, UnitRefGroupComponent{group});
  }
}

void BattleController::CreateTrap() {
  EntityStore& entities = *entityManager;
  for (const EntityType kind : trapKinds) TrapHP(kind) = SettingManager::GetTrapHP(kind);
  for (int32_t divide = 0; divide < WallController::MAX_TRAP_DIVIDE; ++divide)
    for (const EntityType kind : trapKinds) {
      if (TrapHP(kind) <= 0) continue;
      const Vector3 position = WallController::GetTrapPos(kind, divide);
      const Entity trap = entities.Create(Bootstrap::Trap_Archetype);
      entities.Set(trap, TrapComponent{kind});
      entities.Set(trap, Position{position});
      entities.Set(trap, engine::Rotation{engine::Quaternion::AngleAxis(180, Vector3::Up())});
      entities.Set(trap, engine::Scale{SettingManager::Trap(kind).Scale});
      entities.Set(trap, TeamComponent{TeamType::Team_Def});
      entities.Set(trap, DivideComponent{divide});
      AddShadowEntity(trap, position, kind);
      AddAniComponent(trap, TeamType::Team_Def, kind, 1);
      AddTeamFilter(trap, false);
    }
}

Vector3 BattleController::GetWallPositionByIndex(const Vector3& originPos, int32_t totalNum, int32_t index,
                                                 float distance) {
  const float places = static_cast<float>(index) - static_cast<float>(totalNum - 1) * 0.5f;
  return originPos + Vector3(places * distance, 0, 0);
}

int32_t& BattleController::TrapHP(EntityType type) {
  return OfKind(type, Trap_Armor_HP, Trap_Infantry_HP, Trap_Plane_HP, Trap_Tank_HP);
}

engine::Ref<WallController> BattleController::GetWallController() {
  return engine::Scenes::FindFirst<WallController>();
}

void BattleController::DestroyWall() {
  if (const auto wall = GetWallController()) wall->DestroyWall();
}

void BattleController::SetWallHPZero() {
  WallHP = 0;
  DestroyWall();
}

void BattleController::ForceMoveDownWallIfIsInvoking() {
  if (const auto wall = GetWallController()) wall->ForceMoveDownWallIfIsInvoking();
}
