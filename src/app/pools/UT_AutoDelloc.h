#pragma once

#include "engine/scene/Behaviour.h"

// Destroys its object some time after it was spawned. Whoever spawns it sends "OnAlloc".
class UT_AutoDelloc : public engine::Behaviour {
 public:
  void OnAlloc();
  void OnDelloc();

  float m_fLifeTime = 0;  // seconds

 private:
  friend void Describe(engine::Class<UT_AutoDelloc>& type);

  void OnStep() override;

  double m_fAllocTime = 0;
};
