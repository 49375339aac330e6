#pragma once

#include "battle/replay/records/BulletRecords.h"
#include "engine/ecs/EntityDrawing.h"

// Flies the bullets to their landing points: shells for the ground on an arc, all others straight.
class BulletSystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<BulletComponent, engine::Position, engine::Rotation> bullets{this};
};

// Shows the hit of a bullet that has arrived, and removes it a while later.
class BulletDestroySystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<BulletComponent> bullets{this};
};

// A bullet that follows its shooter is told where that is...
class BulletFollowSystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<BulletFollowComponent> bullets{this};
};

// ...and hits at once.
class PlaneBulletSystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<BulletComponent, const BulletFollowComponent> bullets{this};
};
