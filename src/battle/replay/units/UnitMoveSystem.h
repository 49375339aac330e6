#pragma once

#include "battle/replay/records/LookRecords.h"
#include "battle/replay/records/UnitRecords.h"
#include "engine/ecs/EntityDrawing.h"

// Moves and turns the units. They don't avoid each other: their slots keep them apart.
class UnitMoveSystem : public engine::EntitySystem {
 public:
  static constexpr float MIN_DISTANCE = 0.01f;  // a unit doesn't turn to a point that is nearer

 private:
  void OnStep() override;

  engine::Selection<engine::Position, engine::Rotation, ShadowPositionComponent, const UnitComponent,
                    const UnitNavComponent, const StateComponent, const UnitAttackComponent,
                    const UnitRemoveComponent>
      units{this};
};
