#pragma once

#include "battle/replay/records/BulletRecords.h"
#include "engine/ecs/EntitySystem.h"

// Ends the muzzle flashes that are entities.
class FireEffectSystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<FireEffectComponent> flashes{this};
};
