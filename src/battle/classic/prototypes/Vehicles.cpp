/*
 * Adds to the basic vehicle the turning of turrets and wheels and each kind's idea of standing
 * still. AnimTo and DoSkill store the aim; turrets ease towards it a little per frame, by angles
 * that _heading and _elevation limit. MoveTo stores the goal and the way to it, which DriveItself
 * and the wheels read later. The laser tank and the machine gun turn their turrets in OnStep,
 * which replaces the base's step and with it the update of the animation.
 */
#include "battle/classic/prototypes/Vehicles.h"

#include "battle/classic/prototypes/Weapons.h"
#include "engine/ai/Steering.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "util/UT_Math.h"

using engine::Clock;
using engine::Quaternion;
using engine::Transform;
using engine::Vector3;

namespace {

// Shares of the remaining turn per second: in a frame of 0.02 seconds a turret covers a tenth of
// it, a wheel two fifths.
constexpr float turretRate = 5, wheelRate = 20;

// Sets the whole local rotation, so the angles must include any fixed tilt of the node. The turn
// slows down as it nears its end.
void TurnTo(Transform& node, const Vector3& degrees, float rate) {
  node.SetLocalRotation(Slerp(node.LocalRotation(), Quaternion::Euler(degrees), Clock::Delta() * rate));
}

// From a direction to what is left of another one across the axis.
float AngleAbout(const Vector3& axis, const Vector3& from, const Vector3& to) {
  return UT_Math::SignedVectorAngle(from, UT_Math::ProjectVectorOnPlane(axis, to), axis);
}

// Unlike std::clamp, this is also defined when the limits are set the wrong way round; most wins
// then.
float Limited(float angle, float least, float most) {
  return std::min(std::max(angle, least), most);
}

}  // namespace

void AimingVehicle::DoSkill(int32_t index, Transform* target, const Vector3& position) {
  SK_Base* skill = GetSkill(index);
  if (!skill) return;
  // A target takes precedence over the position. The aim is stored even if the weapon then holds
  // its fire.
  m_kAimPosition = target ? target->Position() : position;
  skill->Fire(0, target, position);
}

void LC_Unit_AirCraft_Drone::_updateMovingState() {
  const Vector3 position = GetTransform().Position();
  // The exchange stores the new place while handing back the old one. A way of 0.15 since the last
  // call counts as standing.
  m_bIsMoving = Distance(position, std::exchange(m_kPreLocation, position)) >= 0.2f;
}

void TurretVehicle::MoveTo(const Vector3& position) {
  m_kMovePosition = position;
  // Fixed at the time of the order; it isn't renewed as the vehicle drives.
  m_kMoveForward = (position - GetTransform().Position()).Normalized();
  LC_Unit_Base::MoveTo(position);
}

bool TurretVehicle::IsStop() const {
  const auto steering = Get<engine::Steering>();
  // A vehicle without a Steering always counts as standing.
  return !steering || steering->Velocity().Length() < 1;
}

float TurretVehicle::_heading(const Vector3& from) const {
  // Measured from the hull's forward direction, not the turret's, so it doesn't shrink as the
  // turret turns. An aim 90 degrees aside is held at 60 by the default limits.
  return Limited(AngleAbout(Vector3::Up(), GetTransform().Forward(), m_kAimPosition - from),
                 m_fTurretMinHeadingAngle, m_fTurretMaxHeadingAngle);
}

float TurretVehicle::_elevation(const Vector3& from, const Transform& turret) const {
  return Limited(AngleAbout(turret.Right(), turret.Forward(), m_kAimPosition - from),
                 m_fTurretMinElevationAngle, m_fTurretMaxElevationAngle);
}

void TankVehicle::DriveItself() {
  const Vector3 way = UT_Math::ProjectVectorOnPlane(Vector3::Up(), m_kMoveForward);
  // For a way of unit length, what is left without the height is the cosine of the slope, so
  // climbs steeper than about 26 degrees are not driven.
  if (way.Length() <= 0.9f) return;
  Transform& pose = GetTransform();
  // It turns on the spot while more than 10 degrees off, and only then drives. At the default
  // speed, a frame of 0.02 seconds moves it 0.2 units, and it doesn't overshoot the goal.
  if (Angle(pose.Rotation(), Quaternion::Look(way)) > 10)
    pose.SetRotation(Slerp(pose.Rotation(), Quaternion::Look(way), m_fRotateSpeed * Clock::Delta()));
  else
    pose.SetPosition(MathUtil::MoveTowards(pose.Position(), m_kMovePosition, m_fMoveSpeed * Clock::Delta()));
}

void LC_Unit_Tank_Laser::OnStep() {
  Transform& turret = *m_kTurret_HeadingRotNode;
  // Worked out before the turret turns, because it reads the axes that the next line changes.
  const float elevation = _elevation(turret.Position(), turret);
  TurnTo(turret, {0, _heading(turret.Position()), 0}, turretRate);
  TurnTo(*m_kTurret_ElevationRotNode, {elevation, 0, 0}, turretRate);
}

void LC_Unit_Tank_Missile::MoveTo(const Vector3& position) {
  if (const auto steering = Get<engine::Steering>()) steering->preferredSpeed = 5;
  TankVehicle::MoveTo(position);
  // Has to follow the base's call, which stores a way of unit length; here the full way replaces
  // it.
  m_kMoveForward = position - GetTransform().Position();
}

bool LC_Unit_Tank_Missile::IsStop() const {
  // Judged by the nearness of the goal and not by speed. StopMove relies on this: it moves the
  // goal to the vehicle's own place.
  return UT_Math::ComputeLineLengthXY(GetTransform().Position(), m_kMovePosition) < 1;
}

void LC_Unit_Tank_Missile::TurnTurret() {
  const Vector3 from = m_kNode_Turret->Position(), way = m_kAimPosition - from;
  // Measured from the horizontal, with the sign turned because positive points down. An aim 10 up
  // and 10 away gives -45, which the default limit makes -40.
  const float elevation = -std::atan2(way.y, std::hypot(way.x, way.z)) * engine::radiansToDegrees;
  TurnTo(*m_kNode_Turret,
         {Limited(elevation, m_fTurretMinElevationAngle, m_fTurretMaxElevationAngle), _heading(from), 0},
         turretRate);
}

void LC_Unit_Vehicle_MachineGun::OnStep() {
  Transform &turret = *m_kTurret_HeadingRotNode, &barrel = *m_kTurret_ElevationRotNode;
  const float elevation = _elevation(barrel.Position(), turret);
  // On this tilted node the heading goes to x with its sign turned, and the 90 keeps the node on
  // its side: a heading of 30 gives (-30, 0, 90).
  TurnTo(turret, {-_heading(GetTransform().Position()), 0, 90}, turretRate);
  TurnTo(barrel, {elevation, 0, 0}, turretRate);
  if (!IsStop()) _turnWheels();
}

void LC_Unit_Vehicle_MachineGun::_turnWheels() {
  for (const auto& wheel : m_kFrontWheelsYRotNode) {
    const float angle = UT_Math::SignedVectorAngle(wheel->Forward(), m_kMoveForward, Vector3::Up());
    // Exaggerates small errors for a visible lock: 4 degrees off the way steer by 20, and from 10
    // on the wheel stays at 50.
    TurnTo(*wheel, {0, std::clamp(angle * 5, -50.0f, 50.0f), 0}, wheelRate);
  }
  // Multiplying on the right rolls the wheel about its own x axis, so it still rolls properly when
  // steered.
  for (const auto& wheel : m_kFrontWheelsXRotNode)
    wheel->SetLocalRotation(wheel->LocalRotation() * Quaternion::Euler({10, 0, 0}));
  // Multiplying on the left turns about the parent's x axis instead, by 4 degrees a frame.
  for (const auto& wheel : m_kBackWheels)
    wheel->SetLocalRotation(Quaternion::Euler({4, 0, 0}) * wheel->LocalRotation());
}

void Describe(engine::Class<LC_Unit_AirCraft_Drone>& type) {
  type.Base<LC_Unit_Base>();
}

// The limits are described here for all the kinds with a turret; the machine gun's constructor
// merely changes a default.
void Describe(engine::Class<TurretVehicle>& type) {
  using T = TurretVehicle;
  type.Base<LC_Unit_Base>()
      .Field<&T::m_fTurretMinHeadingAngle>()
      .Field<&T::m_fTurretMaxHeadingAngle>()
      .Field<&T::m_fTurretMinElevationAngle>()
      .Field<&T::m_fTurretMaxElevationAngle>();
}

void Describe(engine::Class<TankVehicle>& type) {
  type.Base<TurretVehicle>().Field<&TankVehicle::m_fRotateSpeed>().Field<&TankVehicle::m_fMoveSpeed>();
}

void Describe(engine::Class<LC_Unit_Tank_Laser>& type) {
  using T = LC_Unit_Tank_Laser;
  type.Base<TankVehicle>().Field<&T::m_kTurret_HeadingRotNode>().Field<&T::m_kTurret_ElevationRotNode>();
}

void Describe(engine::Class<LC_Unit_Tank_Missile>& type) {
  type.Base<TankVehicle>().Field<&LC_Unit_Tank_Missile::m_kNode_Turret>();
}

void Describe(engine::Class<LC_Unit_Vehicle_MachineGun>& type) {
  using T = LC_Unit_Vehicle_MachineGun;
  type.Base<TurretVehicle>()
      .Field<&T::m_kTurret_HeadingRotNode>()
      .Field<&T::m_kTurret_ElevationRotNode>()
      .Field<&T::m_kFrontWheelsYRotNode>()
      .Field<&T::m_kFrontWheelsXRotNode>()
      .Field<&T::m_kBackWheels>();
}
