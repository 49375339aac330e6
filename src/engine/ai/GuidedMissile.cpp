/*
 * Each frame turns the missile towards its target by a limited angle, moves it along its new
 * heading and adds to its age. Arrival is judged before the move but acted on after it, so an
 * explosion appears at the final position.
 */
#include "engine/ai/GuidedMissile.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"

namespace engine {

void GuidedMissile::OnStep() {
  const float seconds = Clock::Delta(), reach = speed * seconds;
  Transform& pose = GetTransform();
  bool hasArrived = false;
  if (target) {
    const Vector3 way = target->Position() - pose.Position(), ahead = pose.Forward();
    // Rounding can push the dot product just past 1, where acos gives NaN; the clamp prevents
    // that.
    const float degrees = std::acos(std::clamp(Dot(ahead, way.Normalized()), -1.0f, 1.0f)) * radiansToDegrees;
    const Vector3 across = Cross(ahead, way).Normalized();
    const Vector3 axis = across == Vector3() ? pose.Up() : across;  // any will do for a target right behind
    // At 180 degrees a second, a frame of 0.02 seconds turns it by 3.6 degrees at most, or less if
    // the target is nearer to its heading.
    pose.SetRotation(Quaternion::AngleAxis(std::min(degrees, turnRate * seconds), axis) * pose.Rotation());
    // Adds this frame's flight, so that a fast missile doesn't skip past: at speed 20 and 0.05
    // seconds, a fuse of 1 reacts within 2.
    hasArrived = way.Length() <= fuseDistance + reach;
  }
  pose.SetPosition(pose.Position() + pose.Forward() * reach);
  age_ += seconds;
  if (!hasArrived && age_ < lifetime) return;
  if (explosion) SceneObject::Copy(*explosion).GetTransform().SetPosition(pose.Position());
  Destroy(Owner());
}

void Describe(Class<GuidedMissile>& type) {
  using T = GuidedMissile;
  type.Base<Behaviour>()
      .Scriptable()
      .Field<&T::target>("Target")
      .Field<&T::speed>("Speed")
      .Field<&T::turnRate>("TurnRate")
      .Field<&T::fuseDistance>("FuseDistance")
      .Field<&T::lifetime>("Lifetime")
      .Field<&T::explosion>("Explosion");
}

}  // namespace engine
