#pragma once

#include <deque>

#include "battle/replay/records/GroupRecords.h"
#include "battle/replay/records/LookRecords.h"
#include "battle/replay/records/TrapRecords.h"
#include "battle/replay/records/UnitRecords.h"
#include "engine/ecs/EntityDrawing.h"

// What is dead or destroyed leaves the field, together with its shadow.

// A body stays for its time. A wave of deaths is spread over several frames.
class RemoveUnitSystem : public engine::EntitySystem {
 public:
  static constexpr int MAX_REMOVE_NUM_PER_FRAME = 50;

 private:
  void OnStep() override;
  void OnStopped() override { removeQueue.clear(); }
  void _remove(engine::Entity unit);

  engine::Selection<UnitRemoveComponent, const UnitComponent, const engine::Position> units{this};
  std::deque<engine::Entity> removeQueue;
};

// A group goes with its last unit.
class RemoveGroupSystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<const GroupComponent> groups{this};
};

// The traps of a kind go with its hit points, and all of them with the wall.
class RemoveTrapSystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<const TrapComponent, const ShadowRefComponent, Trap_Filter> traps{this};
};

class RemoveWallSystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<Wall_Filter> wall{this};
};
