#pragma once

#include "battle/replay/records/LookRecords.h"
#include "battle/replay/records/TrapRecords.h"
#include "battle/replay/records/UnitRecords.h"
#include "engine/ecs/EntityDrawing.h"
#include "engine/graphics/Camera.h"

// Animates units and traps in low quality: draws each with the mesh of its clip's frame, and asks for a
// bullet when an attack fires.
class AnimationSystem : public engine::EntitySystem {
 public:
  static constexpr float DRAW_FRAME = 16;  // frames a second

  // From now on it draws for this camera alone.
  void OnBeforeCull(engine::Camera* camera) { ActiveCamera = camera; }

 private:
  template <class Attack>
  using Shooters = engine::Selection<AnimationComponent, const StateComponent, const Attack,
                                     const engine::Position, const engine::Rotation, const engine::Scale>;

  void OnStep() override;

  Shooters<UnitAttackComponent> units{this};
  Shooters<TrapAttackComponent> traps{this};
  engine::Ref<engine::Camera> ActiveCamera;
};
