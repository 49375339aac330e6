/*
 * Moves an object towards its goal by one step a frame, on the level, and turns it along the way
 * it really went. An enabled SteeringAvoidance on the same object may bend the step or refuse it,
 * which ends the order. The avoiders find each other through one static list, which they join when
 * enabled and leave when disabled.
 */
#include "engine/ai/Steering.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"

namespace engine {

static Vector3 Level(const Vector3& vector) {
  return {vector.x, 0, vector.z};
}

void Steering::MoveTo(const Vector3& point) {
  if (takesOrders_) goal_ = point;
}

void Steering::OnStep() {
  const float seconds = Clock::Delta();
  // A frame without time keeps the last velocity, and the division by seconds further down never
  // meets 0.
  if (seconds <= 0) return;
  velocity_ = {};
  if (!goal_) return;
  Transform& pose = GetTransform();
  const Vector3 way = Level(*goal_ - pose.Position());
  const float reach = preferredSpeed * seconds;
  // The last step covers just the rest of the way, so the object doesn't overshoot and swing back.
  const bool arrives = way.Length() <= reach;
  const Vector3 step = arrives ? way : way.Normalized() * reach;

  const Ref<SteeringAvoidance> avoidance = Get<SteeringAvoidance>();
  const std::optional<Vector3> next =
      avoidance && avoidance->Enabled() ? avoidance->Deflect(step, *goal_) : pose.Position() + step;
  if (arrives || !next) Stop();
  // Without movement there is no direction to look in, so the rotation stays as it is.
  if (!next || *next == pose.Position()) return;
  velocity_ = (*next - pose.Position()) / seconds;
  pose.SetPosition(*next);
  pose.SetRotation(TurnTowards(pose.Rotation(), Quaternion::Look(velocity_), turnRate * seconds));
}

std::optional<Vector3> SteeringAvoidance::Deflect(Vector3 step, const Vector3& goal) const {
  const Vector3 place = GetTransform().Position();
  for (const SteeringAvoidance* other : enabled_) {
    const Vector3 otherPlace = other->GetTransform().Position(), toOther = Level(otherPlace - place);
    const float clearance = radius + other->radius;
    // Passes over itself, those not ahead of the step, and those it stays clear of. With two radii
    // of 1 and a gap of 2.5, a straight step of 0.1 leaves 2.4, which is enough.
    if (other == this || Dot(step, toOther) <= 0 || (toOther - step).Length() >= clearance) continue;
    if (Level(goal - otherPlace).Length() < clearance) return std::nullopt;
    const Vector3 along = Cross(Vector3::Up(), toOther).Normalized();
    // Turns the step sideways at its full length, to whichever side it already leans. The bent
    // step is then what the remaining avoiders are tested against.
    step = along * (Dot(along, step) < 0 ? -step.Length() : step.Length());
  }
  return place + step;
}

void Describe(Class<Steering>& type) {
  type.Base<Behaviour>()
      .Field<&Steering::preferredSpeed>("PreferredSpeed")
      .Field<&Steering::turnRate>("TurnRate")
      .Method<&Steering::EnableMovementOrders>()
      .Method<&Steering::DisableMovementOrders>();
}

void Describe(Class<SteeringAvoidance>& type) {
  type.Base<Component>().Field<&SteeringAvoidance::radius>("Radius");
}

}  // namespace engine
