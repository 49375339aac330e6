/*
 * Drives the groups of both armies: whom they face, whether they wait, run, shoot or are dead, and
 * where they move. The systems work together through components. GroupTargetSystem writes the
 * nearest enemy and its distance, GroupNavSystem the distance to the nav point, and
 * GroupMoveDelaySystem counts down the wait. GroupStateSystem turns these into a state, and
 * GroupMoveSystem moves the groups that run. AttackGroupTargetSystem picks a separate target for
 * shooting, at intervals.
 */
#include "battle/replay/groups/GroupSystems.h"

#include "battle/replay/BattleFlags.h"
#include "battle/replay/data/ECSBattleData.h"
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/world/BattleController.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "util/UT_Math.h"

using engine::Clock;
using engine::Entity;
using engine::Position;
using engine::Vector3;

namespace {

// The first of the divide from a random start on. Gives up after a few, so it may miss one.
const EnemyGroup* AnyInDivide(const std::vector<EnemyGroup>& enemies, int32_t divide, size_t start) {
  constexpr size_t maxProbes = 25;
  // The index wraps around, so the list must not be empty. With 10 enemies and a start of 97, the
  // search looks at 7, 8, 9, 0 and so on.
  for (size_t probe = 0; probe < maxProbes; ++probe)
    if (const EnemyGroup& enemy = enemies[(start + probe) % enemies.size()]; enemy.divide == divide)
      return &enemy;
  return nullptr;
}

// Of a defender's group while the wall stands: only armour and planes shoot over it.
State BehindWall(EntityType kind, bool hasTarget) {
  const bool shoots = kind == EntityType::Armor || kind == EntityType::Plane;
  return shoots && hasTarget ? State::State_Attack : State::State_Idle;
}

}  // namespace

const EnemyGroup* NearestInDivide(const std::vector<EnemyGroup>& enemies, int32_t divide,
                                  const Vector3& from) {
  const EnemyGroup* nearest = nullptr;
  float least = noDistance;
  for (const EnemyGroup& enemy : enemies) {
    if (enemy.divide != divide) continue;
    // Strictly less, so of two equally near groups the earlier in the list is kept.
    if (const float distance = GroundDistance(from, enemy.position); distance < least) {
      nearest = &enemy;
      least = distance;
    }
  }
  return nearest;
}

void GroupTargetSystem::OnStep() {
  const auto search = [this](const auto& groups, const std::vector<EnemyGroup>& enemies) {
    groups.InParallel(
        [&](Entity group, const GroupComponent&, const Position& position, const DivideComponent& divide) {
          const EnemyGroup* enemy = NearestInDivide(enemies, divide.DivideIndex, position.value);
          // Without an enemy the group's own place is stored, at distance 0. Readers must
          // therefore test for noGroup first, as GroupStateSystem does, or the group would seem to
          // be in reach of something.
          const Vector3 place = enemy ? enemy->position : position.value;
          Entities().Set(group, GroupTargetComponent{enemy ? enemy->id : noGroup, place,
                                                     GroundDistance(position.value, place)});
        });
  };
  search(attackers, defenders.AsEnemies());
  search(defenders, attackers.AsEnemies());
}

void AttackGroupTargetSystem::OnStep() {
  SearchTime += Clock::Delta();
  if (SearchTime < SEARCH_TIME_DURATION) return;
  SearchTime = 0;

  const auto search = [this](const auto& groups, const std::vector<EnemyGroup>& enemies, bool stormsWall) {
    // Drawn once before the parallel part, so all groups of a side start from the same index in
    // this search.
    const auto start = static_cast<size_t>(engine::Random::Range(0, 100));
    // AnyInDivide divides by the size of this list. The groups keep the target they had.
    if (enemies.empty()) return;
    groups.InParallel(
        [&](Entity group, const GroupComponent&, const Position& position, const DivideComponent& divide) {
          const EnemyGroup* enemy = stormsWall ? NearestInDivide(enemies, divide.DivideIndex, position.value)
                                               : AnyInDivide(enemies, divide.DivideIndex, start);
          Entities().Set(group, AttackGroupTargetComponent{enemy ? enemy->id : noGroup});
        });
  };
  // While the wall stands, attackers take the nearest group of their divide. Defenders get one by
  // the random start in either case.
  search(attackers, defenders.AsEnemies(), BattleController::Instance()->WallIsExist());
  search(defenders, attackers.AsEnemies(), false);
}

void GroupStateSystem::OnStep() {
  using enum State;
  constexpr float arrived = 1;  // so near to the divide's end
  // Flags and settings are read once here and copied into the parallel work, so every group is
  // judged by the same values.
  const BattleFlags flags = *BattleFlags::Instance();
  const bool wallStands = BattleController::Instance()->WallIsExist();
  const float baseReach = SettingManager::SettingData().Group_Attack_Distance;
  const float reachPerLine = SettingManager::SettingData().Attack_Distance_Extra_Per_Line;

  groups.InParallel([=](Entity, GroupStateComponent& state, const GroupComponent& group,
                        const TeamComponent& team, const GroupTargetComponent& target,
                        const GroupNavComponent& nav, const MoveDelayComponent& delay,
                        const LineComponent& line, const AttackDistanceDetalComponent& extra) {
    const bool startsAtOnce = group.UnitType == EntityType::Plane && !flags.IsTutorial();
    // A waiting group keeps its present state, whatever else has changed. Planes don't wait,
    // except in the tutorial.
    if (delay.DelayTime > 0 && !startsAtOnce) return;

    const bool hasTarget = target.Target != noGroup;
    const float reach =
        baseReach + reachPerLine * static_cast<float>(line.LineIndex) + extra.AttackDistanceDetal;
    // The order decides. The end of the battle overrides everything, and the wall comes before the
    // count of units, so a defending group isn't set to State_Death while the wall stands. A group
    // without a target runs on to its nav point and idles there.
    if (flags.HasBattleOver)
      state.State = State_Idle;
    else if (wallStands && team.Team == TeamType::Team_Def)
      state.State = BehindWall(group.UnitType, hasTarget);
    else if (group.UnitNum < 1)
      state.State = State_Death;
    else if (hasTarget)
      state.State = target.TargetDistance <= reach ? State_Attack : State_Run;
    else
      state.State = nav.DistanceToCurrentNavPoint < arrived ? State_Idle : State_Run;
  });
}

void GroupMoveDelaySystem::OnStep() {
  // The last step may take the delay a little below zero, which counts as over just like zero.
  groups.InParallel([seconds = Clock::Delta()](Entity, MoveDelayComponent& delay) {
    if (delay.DelayTime > 0) delay.DelayTime -= seconds;
  });
}

void GroupMoveSystem::OnStep() {
  const float seconds = Clock::Delta() * static_cast<float>(BattleFlags::Instance()->BattleSpeed);
  groups.InParallel([=](Entity, Position& position, const GroupComponent& group,
                        const GroupStateComponent& state, const GroupNavComponent& nav,
                        const RandomData& random) {
    if (state.State != State::State_Run) return;
    // The random part varies the pace of groups: 0.04 scaled seconds at speed 5 with a fix of 0.1
    // make a step of 0.22.
    const float step = seconds * group.MoveSpeed * (1 + random.MoveSpeedFix);
    position.value = MathUtil::MoveTowards(position.value, nav.NavPosition, step);
  });
}

void GroupNavSystem::OnStep() {
  groups.InParallel([](Entity, GroupNavComponent& nav, const Position& position) {
    nav.DistanceToCurrentNavPoint = GroundDistance(position.value, nav.NavPosition);
  });
}

void CacheGroupPositionSystem::OnStep() {
  if (CurrentTime > CACHE_POSITION_TIME) {
    ECSBattleData& data = *ECSBattleData::Instance();
    // Cleared first, so the cache holds one snapshot and not a trail of old positions.
    data.ClearCachePositions();
    groups.ForEach(
        [&](Entity, const GroupComponent& group, const Position& position, const TeamComponent& team) {
          data.AddCachePositions({team.Team, group.UnitType, position.value});
        });
    // Subtracts the interval instead of starting from zero, so the excess carries over: with an
    // interval of 1, a time of 1.05 leaves 0.05.
    CurrentTime -= CACHE_POSITION_TIME;
  }
  CurrentTime += Clock::Delta();
}
