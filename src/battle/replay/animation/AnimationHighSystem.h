#pragma once

#include "battle/replay/records/LookRecords.h"
#include "battle/replay/records/TrapRecords.h"
#include "battle/replay/records/UnitRecords.h"
#include "engine/ecs/EntityDrawing.h"

// Animates units and traps in high quality: chooses the clip and the moment of it that the engine draws, and
// asks for a bullet when an attack fires.
class AnimationHighSystem : public engine::EntitySystem {
 public:
  static inline bool CreateBullet = true;  // whether they are seen to shoot

 private:
  template <class Attack>
  using Shooters = engine::Selection<AnimationHighComponent, engine::MaterialValue, const StateComponent,
                                     const Attack, const engine::Position, const engine::Rotation>;

  void OnStep() override;

  Shooters<UnitAttackComponent> units{this};
  Shooters<TrapAttackComponent> traps{this};
};
