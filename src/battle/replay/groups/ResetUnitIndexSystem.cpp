/*
 * Checks at a fixed interval for blocks that have lost their whole front row. The units' slots are
 * first sorted by group; then, for each block that qualifies, slot numbers, offsets, height and
 * position change in one pass, because they describe the same formation. The timer stays at zero
 * until the battle begins.
 */
#include "battle/replay/groups/ResetUnitIndexSystem.h"

#include <map>

#include "battle/replay/BattleFlags.h"
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/world/BattleController.h"
#include "engine/core/Clock.h"

using engine::Entity;
using engine::Position;

void ResetUnitIndexSystem::OnStep() {
  if (BattleFlags::Instance()->simulateState == SimulateState::WaitForBattleBegin) {
    currentTime = 0;
    return;
  }
  currentTime += engine::Clock::Delta();
  if (currentTime <= DURATION_TIME) return;
  currentTime = 0;
  _dropEmptyRows();
}

void ResetUnitIndexSystem::_dropEmptyRows() {
  std::map<int32_t, std::vector<UnitIndexComponent*>> slotsByGroup;
  units.ForEach([&](Entity, UnitIndexComponent& slot, const UnitRefGroupComponent&) {
    slotsByGroup[slot.GroupID].push_back(&slot);
  });

  groups.ForEach([&](Entity, const GroupComponent& group, GroupSizeComponent& size, Position& position,
                     const TeamComponent& team) {
    const int32_t width = size.Group_Width_Num, height = size.Group_Height_Num;
    const std::vector<UnitIndexComponent*>& slots = slotsByGroup[group.GroupID];
    const auto isInFront = [&](const UnitIndexComponent* slot) { return slot->UnitIndexInGroup < width; };
    // Slots count row by row from the front, so numbers below the width are the front row. At 4 by
    // 5, 14 units are below 15 and may drop a row; at 4 by 4 the limit is 12 and they stay. A
    // group without slots must leave here, since any_of is false for an empty list.
    if (group.UnitType == EntityType::Plane || slots.empty() ||
        static_cast<float>(group.UnitNum) >= RESET_RATE * static_cast<float>(width * height) ||
        std::ranges::any_of(slots, isInFront))
      return;

    const bool isAtk = team.Team == TeamType::Team_Atk;
    const float spacing = SettingManager::GetSpawnDistanceInGroup(group.UnitType);
    for (UnitIndexComponent* slot : slots) {
      slot->UnitIndexInGroup -= width;
      slot->UnitPositionFromGroupPosition = BattleController::GetUnitPositionByIndex(
          group.UnitType, isAtk, {}, width, height, slot->UnitIndexInGroup, spacing);
    }
    --size.Group_Height_Num;
    position.value.z += isAtk ? -spacing : spacing;
  });
}
