#include "battle/replay/units/RemovalSystems.h"

#include "battle/replay/world/BattleController.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"

using engine::Entity;

void RemoveUnitSystem::OnStep() {
  const float seconds = engine::Clock::Delta();
  units.ForEach([&](Entity entity, UnitRemoveComponent& removal, const UnitComponent& unit,
                    const engine::Position& position) {
    if (unit.Health > 0) return;
    if (!std::exchange(removal.HasSetBoomPos, true)) {
      const auto angle = static_cast<float>(engine::Random::Range(0, 360));
      const float length = UnitRemoveComponent::BOOM_FLY_DISTANCE_BASE * removal.RandomFix;
      removal.BoomFlyToPos = position.value + engine::Vector3(std::sin(angle), 0, std::cos(angle)) * length;
    }
    removal.RemoveTime -= seconds;
    if (removal.RemoveTime < 0 && !std::exchange(removal.HasEnqueue, true)) removeQueue.push_back(entity);
  });

  for (int removed = 0; removed < MAX_REMOVE_NUM_PER_FRAME && !removeQueue.empty(); ++removed) {
    _remove(removeQueue.front());
    removeQueue.pop_front();
  }
}

void RemoveUnitSystem::_remove(Entity unit) {
  const engine::EntityStore& entities = Entities();
  if (auto* group = entities.Find<GroupComponent>(entities.Get<UnitRefGroupComponent>(unit).refGroup))
    --group->UnitNum;
  BattleController::Instance()->RemoveOneTeamUnit(entities.Has<Team_Atk_Filter>(unit),
                                                  entities.Get<UnitComponent>(unit).UnitType);
  DestroyLater(entities.Get<ShadowRefComponent>(unit).refShadow);
  DestroyLater(unit);
}

void RemoveGroupSystem::OnStep() {
  groups.ForEach([this](Entity entity, const GroupComponent& group) {
    if (group.UnitNum <= 0) DestroyLater(entity);
  });
}

void RemoveTrapSystem::OnStep() {
  const BattleController& battle = *BattleController::Instance();
  const bool armor = battle.TrapArmorIsExist(), infantry = battle.TrapInfantryIsExist();
  const bool plane = battle.TrapPlaneIsExist(), tank = battle.TrapTankIsExist();
  traps.ForEach([&](Entity entity, const TrapComponent& trap, const ShadowRefComponent& shadow) {
    if (battle.WallIsExist() && OfKind(trap.TrapType, armor, infantry, plane, tank)) return;
    DestroyLater(shadow.refShadow);
    DestroyLater(entity);
  });
}

void RemoveWallSystem::OnStep() {
  if (BattleController::Instance()->WallIsExist()) return;
  for (const Entity entity : wall) DestroyLater(entity);
}
