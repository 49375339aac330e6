/*
 * Turns the object a little each step, in proportion to the time passed.
 */
#include "render/RD_RigidRotation.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/scene/Transform.h"

void RD_RigidRotation::OnStep() {
  // One revolution per minute is 6 degrees per second, so 10 make 60. Multiplying on the right
  // makes m_Axis a local axis.
  const float degrees = m_kSpeedRpm * 360 / 60 * engine::Clock::Delta();
  engine::Transform& transform = GetTransform();
  transform.SetLocalRotation(
      (transform.LocalRotation() * engine::Quaternion::AngleAxis(degrees, m_Axis)).Normalized());
}

void Describe(engine::Class<RD_RigidRotation>& type) {
  using T = RD_RigidRotation;
  type.Base<engine::Behaviour>()
      .Field<&T::m_Axis>()
      .Field<&T::m_kSpeedRpm>()
      .Field<&T::fastSpeed>()
      .Field<&T::slowSpeed>();
}
