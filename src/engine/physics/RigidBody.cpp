/*
 * Moves a body by its velocity and spin in each step, and lets a ray hit push the body found from
 * the object it struck. Mass plays no part: pushes are changes of velocity.
 */
#include "engine/physics/RigidBody.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void RigidBody::Push(const RayHit& hit, const Vector3& velocityChange) {
  const Ref<RigidBody> body = hit.object ? hit.object->GetAbove<RigidBody>() : nullptr;
  if (!body) return;
  body->velocity += velocityChange;
  // A push off the centre also turns the body: 2 along y at 1 along x from the position adds 2
  // about z.
  body->spin += Cross(hit.point - body->GetTransform().Position(), velocityChange);
}

void RigidBody::OnStep() {
  const float seconds = Clock::Delta();
  // The exponential makes drag independent of the step length: two steps of 0.01 slow a body as
  // much as one of 0.02.
  velocity = (velocity - Vector3::Up() * (gravity * seconds)) * std::exp(-drag * seconds);
  Transform& pose = GetTransform();
  pose.SetPosition(pose.Position() + velocity * seconds);
  // The length of `spin` is radians per second about its direction; without spin there is no axis
  // to normalize.
  if (const float radians = spin.Length() * seconds; radians > 0)
    pose.SetRotation(Quaternion::AngleAxis(radians * radiansToDegrees, spin.Normalized()) * pose.Rotation());
}

void Describe(Class<RigidBody>& type) {
  type.Base<Behaviour>()
      .Field<&RigidBody::velocity>("Velocity")
      .Field<&RigidBody::spin>("Spin")
      .Field<&RigidBody::gravity>("Gravity")
      .Field<&RigidBody::drag>("Drag");
}

}  // namespace engine
