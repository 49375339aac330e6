#pragma once

#include <optional>

#include "engine/scene/Behaviour.h"

namespace engine {

// Drives its object straight to a point, at its own height, and turns it that way.
class Steering : public Behaviour {
 public:
  void MoveTo(const Vector3& point);  // in place of the former one
  void Stop() { goal_.reset(); }
  const Vector3& Velocity() const { return velocity_; }  // in the last frame
  // Whether MoveTo counts.
  void EnableMovementOrders() { takesOrders_ = true; }
  void DisableMovementOrders() { takesOrders_ = false; }

  float preferredSpeed = 3;
  float turnRate = 180;  // degrees a second

 private:
  void OnStep() override;

  std::optional<Vector3> goal_;
  Vector3 velocity_;
  bool takesOrders_ = true;
};
void Describe(Class<Steering>& type);

// While it is enabled, the Steering beside it slides around the others that have one, and halts before the
// one that stands on its goal. For a handful of vehicles; crowds take Avoidance.
class SteeringAvoidance : public Component {
 public:
  // Where a step from its place towards the goal may end; none when it has come as near as it can.
  std::optional<Vector3> Deflect(Vector3 step, const Vector3& goal) const;

  float radius = 1;

 private:
  void OnEnabled() override { enabled_.push_back(this); }
  void OnDisabled() override { std::erase(enabled_, this); }

  static inline std::vector<const SteeringAvoidance*> enabled_;
};
void Describe(Class<SteeringAvoidance>& type);

}  // namespace engine
