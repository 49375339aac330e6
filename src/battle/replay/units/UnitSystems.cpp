#include "battle/replay/units/UnitSystems.h"

#include <unordered_map>

#include "battle/replay/records/GroupRecords.h"
#include "engine/core/Clock.h"

using engine::Entity;
using engine::EntityStore;
using engine::Position;
using engine::Vector3;

namespace {

struct Candidate {
  Entity entity;
  EntityType kind;
  Vector3 position;
};
using CandidatesByGroup = std::unordered_map<int32_t, std::vector<Candidate>>;

// The first few units of each group, the dying among them.
template <class Units>
CandidatesByGroup CandidatesOf(const Units& units) {
  CandidatesByGroup byGroup;
  int32_t groupID = noGroup;
  std::vector<Candidate>* candidates = nullptr;  // a group's units follow each other
  units.ForEach([&](Entity entity, UnitAttackComponent&, const UnitComponent& unit, const StateComponent&,
                    const Position& position, const UnitRefGroupComponent&) {
    if (std::exchange(groupID, unit.GroupID) != unit.GroupID) candidates = &byGroup[groupID];
    if (candidates->size() < UnitAttackTargetSystem::UPDATE_TARGET_TIMES)
      candidates->push_back({entity, unit.UnitType, position.value});
  });
  return byGroup;
}

Candidate Nearest(const CandidatesByGroup& byGroup, int32_t groupID, const Vector3& from) {
  const auto found = byGroup.find(groupID);
  if (found == byGroup.end()) return {.position = from};
  return std::ranges::min(found->second, {},
                          [&](const Candidate& each) { return GroundDistance(from, each.position); });
}

void StartRun(PlaneAIData& run, const Vector3& position, const Vector3& target) {
  run.DistanceToTarget = GroundDistance(position, target);
  if (run.DistanceToTarget < PlaneAIData::MIN_TARGET_DISTANCE) return;
  const engine::Vector2 track =
      PlaneFlyRange::RANDOM_Z_POS[run.RandomFlyIndex++ % std::ssize(PlaneFlyRange::RANDOM_Z_POS)];
  run.BeginPosition = {position.x, position.y, track.x};
  run.AttackPosition = {target.x, target.y, track.y};
  run.PlaneState = PlaneState::FLY_TO_TARGET;
}

void FlyOut(PlaneAIData& run, const Vector3& position) {
  run.DistanceToTarget = GroundDistance(position, run.AttackPosition);
  if (run.DistanceToTarget >= PlaneAIData::PLANE_ATTACK_DISTANCE) return;
  run.PlaneState = PlaneState::FLY_TO_BEGIN_POSITION;
  ++run.RandomFlyIndex;
  run.DistanceToTarget = GroundDistance(position, run.BeginPosition);
}

void FlyBack(PlaneAIData& run, const Vector3& position) {
  run.DistanceToTarget = GroundDistance(position, run.BeginPosition);
  if (run.DistanceToTarget >= PlaneAIData::PLANE_RETURN_DISTANCE) return;
  run.PlaneState = PlaneState::WAIT_FOR_NEXT_ATTACK;
  run.DistanceToTarget = 0;
}

}  // namespace

void UnitStateSystem::OnStep() {
  const EntityStore& entities = Entities();
  units.InParallel(
      [&](Entity, StateComponent& state, const UnitComponent& unit, const UnitRefGroupComponent& group) {
        if (unit.Health < 1)
          state.State = State::State_Death;
        else if (const auto* ofGroup = entities.Find<GroupStateComponent>(group.refGroup))
          state.State = ofGroup->State;
      });
}

void UnitAttackTargetSystem::OnStep() {
  const EntityStore& entities = Entities();
  const float seconds = engine::Clock::Delta();
  const auto search = [&](const auto& units, const CandidatesByGroup& enemies) {
    if (enemies.empty()) return;
    units.InParallel([&](Entity, UnitAttackComponent& attack, const UnitComponent& unit,
                         const StateComponent& state, const Position& position,
                         const UnitRefGroupComponent& group) {
      if (unit.UnitType == EntityType::Wall) return;
      if (state.State != State::State_Attack) {
        attack = {};
        return;
      }
      constexpr float again = UnitAttackComponent::SearchTargetTime;
      const float before = attack.searchTargetTime, after = before + seconds;
      attack.searchTargetTime = after > SEARCH_TIME_DURATION ? 0 : after;
      if (before != 0 && !(before < again && after >= again)) return;

      const auto* ofGroup = entities.Find<AttackGroupTargetComponent>(group.refGroup);
      const Candidate enemy = Nearest(enemies, ofGroup ? ofGroup->Target : noGroup, position.value);
      attack = {enemy.entity, enemy.kind, enemy.position, attack.searchTargetTime};
    });
  };
  search(attackers, CandidatesOf(defenders));
  search(defenders, CandidatesOf(attackers));
}

void UnitAISystem::OnStep() {
  planes.InParallel([](Entity, PlaneAIData& run, const StateComponent& state, const Position& position,
                       const UnitAttackComponent& attack) {
    if (state.State != State::State_Attack)
      run.PlaneState = PlaneState::WAIT_FOR_NEXT_ATTACK;
    else if (run.PlaneState == PlaneState::FLY_TO_TARGET)
      FlyOut(run, position.value);
    else if (run.PlaneState == PlaneState::FLY_TO_BEGIN_POSITION)
      FlyBack(run, position.value);
    else if (attack.targetEntity)
      StartRun(run, position.value, attack.attackPosition);
  });
}

void UnitNavSystem::OnStep() {
  const EntityStore& entities = Entities();
  units.InParallel([&](Entity unit, UnitNavComponent& nav, const StateComponent& state,
                       const Position& position, const UnitRefGroupComponent& group,
                       const UnitIndexComponent& slot) {
    const Position* ofGroup = entities.Find<Position>(group.refGroup);
    const auto* run = state.State == State::State_Attack ? entities.Find<PlaneAIData>(unit) : nullptr;
    if (state.State == State::State_Idle || !ofGroup)
      nav.NavPosition = position.value;
    else if (run && run->PlaneState != PlaneState::WAIT_FOR_NEXT_ATTACK)
      nav.NavPosition =
          run->PlaneState == PlaneState::FLY_TO_TARGET ? run->AttackPosition : run->BeginPosition;
    else
      nav.NavPosition = ofGroup->value + slot.UnitPositionFromGroupPosition + slot.UnitRandomPositionDetal;
  });
}
