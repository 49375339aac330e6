#pragma once

#include "battle/replay/records/GroupRecords.h"
#include "battle/replay/records/UnitRecords.h"
#include "engine/ecs/EntityDrawing.h"

// Closes the ranks. A thinned block on the ground whose front row is empty drops that row: its position moves
// back to the next one, so that it marches up to the enemy again.
class ResetUnitIndexSystem : public engine::EntitySystem {
 public:
  static constexpr float DURATION_TIME = 5;   // between two checks, each of which drops one row at most
  static constexpr float RESET_RATE = 0.75f;  // a block is thinned below this fraction of its slots

 private:
  void OnStep() override;
  void _dropEmptyRows();

  engine::Selection<const GroupComponent, GroupSizeComponent, engine::Position, const TeamComponent> groups{
      this};
  engine::Selection<UnitIndexComponent, const UnitRefGroupComponent> units{this};
  float currentTime = 0;
};
