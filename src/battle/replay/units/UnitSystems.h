#pragma once

#include "battle/replay/records/UnitRecords.h"
#include "engine/ecs/EntityDrawing.h"

// What a unit wants to do in this frame; UnitMoveSystem then moves it.

// A unit does what its group does, until it dies.
class UnitStateSystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<StateComponent, const UnitComponent, const UnitRefGroupComponent> units{this};
};

// A fighting unit aims at the nearest of the first few units of the group that its own one attacks.
class UnitAttackTargetSystem : public engine::EntitySystem {
 public:
  static constexpr size_t UPDATE_TARGET_TIMES = 10;  // so many are compared
  static constexpr float SEARCH_TIME_DURATION = 1;

 private:
  template <class Side>
  using UnitsOf = engine::Selection<UnitAttackComponent, const UnitComponent, const StateComponent,
                                    const engine::Position, const UnitRefGroupComponent, Side>;

  void OnStep() override;

  UnitsOf<Team_Atk_Filter> attackers{this};
  UnitsOf<Team_Def_Filter> defenders{this};
};

struct PlaneFlyRange {
  // The tracks of attack runs: the z at which each begins, and that at which it turns back.
  static constexpr engine::Vector2 RANDOM_Z_POS[] = {
      {-200, 200}, {-100, 300}, {-300, 100}, {0, 400}, {-400, 0}};
};

// A fighting plane flies runs across its target.
class UnitAISystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<PlaneAIData, const StateComponent, const engine::Position, const UnitAttackComponent>
      planes{this};
};

// Where a unit moves to: its slot in the block, or an end of its attack run.
class UnitNavSystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<UnitNavComponent, const StateComponent, const engine::Position,
                    const UnitRefGroupComponent, const UnitIndexComponent>
      units{this};
};
