#pragma once

#include "engine/physics/Physics.h"
#include "engine/scene/Behaviour.h"

namespace engine {

// Lets its object fly, fall and tumble. It collides with nothing.
class RigidBody : public Behaviour {
 public:
  // Changes the velocity of the body that a ray has hit, if that is one. Off its centre this turns it, too.
  static void Push(const RayHit& hit, const Vector3& velocityChange);

  Vector3 velocity;
  Vector3 spin;           // the axis, as long as the radians a second
  float gravity = 9.81f;  // acceleration downwards
  float drag = 0;         // the velocity shrinks by the factor e^-drag a second

 private:
  void OnStep() override;
};
void Describe(Class<RigidBody>& type);

}  // namespace engine
