#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Behaviour.h"

// Spins its object about one of its own axes.
class RD_RigidRotation : public engine::Behaviour {
 public:
  engine::Vector3 m_Axis = engine::Vector3::Up();
  // Revolutions per minute: now, while its building works, and while that is idle.
  float m_kSpeedRpm = 0;
  float fastSpeed = 60;
  float slowSpeed = 10;

 private:
  void OnStep() override;
};
void Describe(engine::Class<RD_RigidRotation>& type);
