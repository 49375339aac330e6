#include "battle/replay/wall/TrapSystem.h"

#include "battle/replay/BattleFlags.h"
#include "engine/core/Clock.h"

using engine::Entity;
using engine::Position;
using engine::Vector3;

namespace {

// The first group of the divide, not the nearest.
void Search(TrapComponent& trap, const Vector3& position, int32_t divide,
            const std::vector<EnemyGroup>& enemies) {
  const auto enemy = std::ranges::find(enemies, divide, &EnemyGroup::divide);
  const bool isFound = enemy != enemies.end();
  trap.TargetGroup = isFound ? enemy->id : noGroup;
  trap.TargetPos = isFound ? enemy->position : Vector3();
  trap.DistanceToTargetGroup = isFound ? GroundDistance(position, enemy->position) : noDistance;
}

void CoolDown(TrapComponent& trap, float seconds) {
  trap.AttackTime += seconds;
  if (trap.TargetGroup != noGroup && trap.AttackTime <= TrapComponent::ATTACK_CD) return;
  trap.AttackTime = 0;
  trap.Shoot = trap.TargetGroup != noGroup;
}

}  // namespace

void TrapSystem::OnStep() {
  if (traps.Empty()) return;
  const float seconds = engine::Clock::Delta();
  const bool isTutorial = BattleFlags::Instance()->IsTutorial();
  if (isTutorial && DelayTime > 0) DelayTime -= seconds;
  const bool waits = isTutorial && DelayTime > 0;

  const engine::EntityStore& entities = Entities();
  const std::vector<EnemyGroup> groups = enemyGroups.AsEnemies();
  traps.InParallel([&](Entity, TrapComponent& trap, StateComponent& state, TrapAttackComponent& attack,
                       const Position& position, const DivideComponent& divide) {
    if (!waits) Search(trap, position.value, divide.DivideIndex, groups);
    state.State = trap.TargetGroup == noGroup ? State::State_Idle : State::State_Attack;
    CoolDown(trap, seconds);

    attack = {.targetUnitType = attack.targetUnitType};
    if (trap.TargetGroup == noGroup) return;
    const auto unit = std::ranges::find(enemyUnits, divide.DivideIndex, [&](Entity each) {
      return entities.Get<DivideComponent>(each).DivideIndex;
    });
    if (unit == enemyUnits.end()) return;
    attack.targetEntity = *unit;
    attack.attackPosition = entities.Get<Position>(*unit).value;
  });
}
