#pragma once

#include "battle/replay/records/LookRecords.h"
#include "engine/ecs/EntityDrawing.h"

// Keeps each shadow under its unit.
class ShadowSystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<engine::Position, const UnitRefShadowComponent, Shadow_Filter> shadows{this};
};
