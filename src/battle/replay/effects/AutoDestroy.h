#pragma once

#include "engine/scene/Behaviour.h"

// On a hit or flash of the battle: gives it back to the PoolSystem after its time, and so frees its cell of
// the ground for the next hit.
class AutoDestroy : public engine::Behaviour {
 public:
  float totalTime = 2;

 private:
  void OnEnabled() override { time = 0; }
  void OnStep() override;

  float time = 0;
};
void Describe(engine::Class<AutoDestroy>& type);
