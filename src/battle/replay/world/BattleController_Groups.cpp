// A group, its units and their shadows, with the values that their records begin with.
#include <algorithm>

#include "battle/replay/records/GroupRecords.h"
#include "battle/replay/records/LookRecords.h"
#include "battle/replay/records/UnitRecords.h"
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/world/BattleController.h"
#include "battle/replay/world/Bootstrap.h"
#include "engine/core/Random.h"
#include "engine/ecs/EntityDrawing.h"

using engine::Entity;
using engine::EntityStore;
using engine::Position;
using engine::Random;
using engine::Vector3;

namespace {

constexpr float reachOfPlanes = 10000;  // any enemy of their divide

// The sign of z towards a side's rear.
float Backwards(bool isAtk) {
  return isAtk ? -1 : 1;
}

// The planes in the first rows behind the tip of a wedge: row 1 has one, row 2 has two.
int32_t PlanesInRows(int32_t rows) {
  return rows * (rows + 1) / 2;
}

UnitRemoveComponent NewRemoval(EntityType kind) {
  using Removal = UnitRemoveComponent;
  const float extraTime = kind == EntityType::Plane ? 0 : Removal::UNIT_EXTRA_REMOVE_TIME;
  return {.RemoveTime = Removal::UNIT_BASE_REMOVE_TIME + extraTime,
          .RandomFix = Random::Range(Removal::BOOM_FLY_DSITANCE_FIX_MIN, Removal::BOOM_FLY_DSITANCE_FIX_MAX)};
}

}  // namespace

void BattleController::CreateGroup(TeamType team, EntityType unitType, const Vector3& bornPos,
                                   int32_t divideIndex, int32_t lineIndex, float moveDelayTime) {
  const Setting& setting = SettingManager::SettingData();
  const bool isAtk = team == TeamType::Team_Atk, flies = unitType == EntityType::Plane;
  const int32_t width = setting.Spawn_Group_Width, height = setting.Spawn_Group_Height;
  const int32_t count = flies ? GetPlaneUnitNum(width * height) : width * height;
  const float depth = SettingManager::GetSpawnDistanceInGroup(unitType) * static_cast<float>(height - 1);
  const float behindFront =
      (bornPos.z - _bornPosition(isAtk).z) * Backwards(isAtk) - _frontOffsets(isAtk).at(divideIndex);

  EntityStore& entities = *entityManager;
  const Entity group = entities.Create(Bootstrap::Group_Archetype);
  entities.Set(group, GroupComponent{GROUP_ID++, unitType, count, count, setting.Group_MoveSpeed});
  entities.Set(group, Position{bornPos});
  entities.Set(group, TeamComponent{team});
  entities.Set(group, LineComponent{lineIndex});
  entities.Set(group, DivideComponent{divideIndex});
  entities.Add<AttackGroupTargetComponent>(group);
  entities.Set(group, GroupSizeComponent{width, height, depth});
  entities.Set(group, GroupNavComponent{GetNavData(divideIndex, isAtk)});
  entities.Set(group, AttackDistanceDetalComponent{flies ? reachOfPlanes : behindFront});
  entities.Set(group, RandomData{.MoveSpeedFix = GetRandomMoveFix(isAtk, divideIndex)});
  entities.Set(group, MoveDelayComponent{moveDelayTime});
  AddTeamFilter(group, isAtk);

  std::vector<Vector3> taken;
  for (int32_t index = 0; index < count; ++index) _createUnit(group, index, taken);
  AddTeamUnitNum(isAtk, unitType, count);
  AddTeamUnitTotalNum(isAtk, unitType, count);
}

void BattleController::_createUnit(Entity group, int32_t index, std::vector<Vector3>& taken) {
  EntityStore& entities = *entityManager;
  const int32_t groupID = entities.Get<GroupComponent>(group).GroupID;
  const EntityType kind = entities.Get<GroupComponent>(group).UnitType;
  const GroupSizeComponent& size = entities.Get<GroupSizeComponent>(group);
  const Vector3 groupPos = entities.Get<Position>(group).value;
  const TeamType team = entities.Get<TeamComponent>(group).Team;
  const bool isAtk = team == TeamType::Team_Atk, flies = kind == EntityType::Plane;
  const UnitProperty& property = SettingManager::Unit(kind);
  const float spacing = property.SpawnDistanceInGroup;

  Vector3 slot = flies ? GetUnitPositionByIndex_Triangle(isAtk, groupPos, index, spacing)
                       : GetUnitPositionByIndex(kind, isAtk, groupPos, size.Group_Width_Num,
                                                size.Group_Height_Num, index, spacing);
  if (flies) slot.y = Random::Range(PlaneAIData::RANDOM_Y_MIN, PlaneAIData::RANDOM_Y_MAX);
  // At random, but not into another unit.
  Vector3 jitter;
  const auto isTooNear = [&](const Vector3& other) {
    const Vector3 apart = (slot + jitter - other) / spacing;
    return std::abs(apart.x) < 0.65f && std::abs(apart.z) < 0.7f;
  };
  int tries = 20;
  do jitter = Vector3{Random::Range(-0.5f, 0.5f), 0, Random::Range(-0.25f, 0.25f)} * spacing;
  while (--tries > 0 && std::ranges::any_of(taken, isTooNear));
  taken.push_back(slot + jitter);

  const Entity unit = entities.Create(Bootstrap::Unit_Archetype);
  entities.Set(unit, UnitComponent{.UnitType = kind, .Health = 1, .GroupID = groupID});
  entities.Set(unit, Position{slot + jitter});
  entities.Set(unit, engine::Rotation{engine::Quaternion::AngleAxis(isAtk ? 0 : 180, Vector3::Up())});
  entities.Set(unit, engine::Scale{property.Scale});
  entities.Set(unit, TeamComponent{team});
  entities.Set(unit, entities.Get<LineComponent>(group));
  entities.Set(unit, entities.Get<DivideComponent>(group));
  entities.Set(unit, UnitIndexComponent{groupID, index, slot - groupPos, jitter});
  entities.Set(unit, NewRemoval(kind));
  entities.Set(unit, UnitRefGroupComponent{group});
  entities.Set(unit, RandomData{Random::Range(RANDOM_ATTACK_POSITION_MIN, RANDOM_ATTACK_POSITION_MAX)});
  if (flies) entities.Add(unit, PlaneAIData{.RandomFlyIndex = Random::Range(0, 100)});
  AddAniComponent(unit, team, kind, static_cast<int16_t>(SettingManager::GetSpawnUnitLevel(isAtk, kind)));
  AddShadowEntity(unit, slot, kind);
  AddTeamFilter(unit, isAtk);
  AddUnitTypeFilter(unit, kind);
}

// ---------------------------------------------------------------- slots

int32_t BattleController::GetPlaneUnitNum(int32_t num) {
  if (num <= 0) return 0;
  int32_t rows = num <= 10 ? 0 : num <= 20 ? 2 : 4;
  if (num > 30)
    while (PlanesInRows(rows) <= num) ++rows;
  return 1 + PlanesInRows(rows);
}

Vector3 BattleController::GetUnitPositionByIndex(EntityType entityType, bool isAtk, const Vector3& groupPos,
                                                 int32_t width, int32_t height, int32_t index,
                                                 float distance) {
  const UnitProperty& property = SettingManager::Unit(entityType);
  const int32_t row = index / width, column = index % width, runs = property.ExtraHeightLine;
  const int32_t rowsPerRun = runs > 0 ? (height + runs - 1) / runs : 0;
  const int32_t gaps = rowsPerRun > 0 ? row / rowsPerRun : 0;
  const float across = (static_cast<float>(column) - static_cast<float>(width - 1) * 0.5f) * distance;
  const float back =
      static_cast<float>(row) * distance + static_cast<float>(gaps) * property.ExtraHeightPerSpecialLine;
  return groupPos + Vector3(across, 0, back * Backwards(isAtk));
}

Vector3 BattleController::GetUnitPositionByIndex_Triangle(bool isAtk, const Vector3& groupPos, int32_t index,
                                                          float distance) {
  if (index == 0) return groupPos;
  int32_t row = 1;
  while (PlanesInRows(row) < index) ++row;
  const int32_t column = index - PlanesInRows(row - 1) - 1;
  const auto across = static_cast<float>(1 - row + 2 * column);
  return groupPos + Vector3(across, 0, static_cast<float>(row) * Backwards(isAtk)) * distance;
}

// ---------------------------------------------------------------- looks and tags

void BattleController::AddAniComponent(Entity entity, TeamType team, EntityType entityType,
                                       int16_t entityLevel) {
  const float interval = SettingManager::UnitOrTrap(entityType).Attack_Inteval;
  const AnimationRecord animation{.unitType = entityType,
                                  .level = entityLevel,
                                  .camp = team,
                                  .attackInteval = interval,
                                  .attackTime = Random::Range(0.0f, interval)};  // no group fires in step
  if (!IsUseHighQualtiy()) {
    entityManager->Add(entity, AnimationComponent{animation});
    return;
  }
  entityManager->Add(entity, AnimationHighComponent{animation});
  entityManager->Add(entity, engine::MaterialValue{{0, 1, IsTrap(entityType) ? 0 : Random::Fraction(), 0}});
  const auto look =
      IsUnit(entityType)
          ? unitRender.find({entityType, RevertUnitColor ? GetRevertTeam(team) : team, entityLevel})
          : unitRender.find({entityType, TeamType::Team_Def, 1});
  entityManager->Add(entity, engine::EntityRenderer{look == unitRender.end() ? nullptr : look->second});
}

void BattleController::AddShadowEntity(Entity entity, const Vector3& pos, EntityType type) {
  constexpr engine::Quaternion lyingFlat{0.7f, 0, 0, 0.7f};
  const auto& look = Bootstrap::Instance()->Shadow_MeshInstanceRender;
  if (!std::exchange(HasSetShadowInstanceEnable, true)) SetInstancingByQuality(look.get());

  EntityStore& entities = *entityManager;
  const Entity shadow = entities.Create(Bootstrap::Shadow_Archetype);
  entities.Set(shadow, Position{pos});
  entities.Set(shadow, engine::Rotation{lyingFlat});
  entities.Set(shadow, engine::Scale{SettingManager::UnitOrTrap(type).ShadowScale});
  entities.Add(shadow, UnitRefShadowComponent{entity});
  entities.Add(shadow, engine::EntityRenderer{look});
  entities.Add(entity, ShadowRefComponent{shadow});
  entities.Add(entity, ShadowPositionComponent{pos});
}

void BattleController::AddTeamFilter(Entity entity, bool isAtk) {
  if (isAtk)
    entityManager->Add<Team_Atk_Filter>(entity);
  else
    entityManager->Add<Team_Def_Filter>(entity);
}

void BattleController::AddUnitTypeFilter(Entity entity, EntityType entityType) {
  if (entityType == EntityType::Armor) entityManager->Add<Unit_Armor_Filter>(entity);
  if (entityType == EntityType::Infantry) entityManager->Add<Unit_Infantry_Filter>(entity);
  if (entityType == EntityType::Plane) entityManager->Add<Unit_Plane_Filter>(entity);
  if (entityType == EntityType::Tank) entityManager->Add<Unit_Tank_Filter>(entity);
}
