#include "battle/replay/units/UnitMoveSystem.h"

#include "battle/replay/BattleFlags.h"
#include "battle/replay/settings/SettingManager.h"
#include "engine/core/Clock.h"
#include "util/UT_Math.h"

using engine::Quaternion;
using engine::Vector3;

namespace {

constexpr float turnPerFrame = 0.1f;   // the fraction of the way that a unit on the ground turns
constexpr float catchUpFactor = 1.5f;  // so much faster than their group they walk

// Along the shorter turn; cheaper than the spherical blend.
Quaternion Blend(const Quaternion& from, const Quaternion& to, float fraction) {
  const float a = 1 - engine::Clamp01(fraction);
  const float b = std::copysign(1 - a, from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w);
  return Quaternion{from.x * a + to.x * b, from.y * a + to.y * b, from.z * a + to.z * b,
                    from.w * a + to.w * b}
      .Normalized();
}

struct Pose {
  Vector3& position;
  Quaternion& rotation;

  Quaternion Facing(const Vector3& point) const {
    if (GroundDistance(position, point) <= UnitMoveSystem::MIN_DISTANCE) return rotation;
    return Quaternion::Look({point.x - position.x, 0, point.z - position.z});
  }
  void StepTo(const Vector3& point, float step) const {
    position =
        GroundDistance(position, point) > step ? position + (point - position).Normalized() * step : point;
  }
};

// A plane can't stop or turn on the spot: it flies on, and curves towards the point.
void FlyRun(const Pose& plane, const Vector3& point, float seconds) {
  const float turn = PlaneAIData::ATTACK_ROTATE_ANGLE_FIX * seconds;
  const Quaternion wanted = plane.Facing(point);
  plane.position += engine::TurnTowards(plane.rotation, wanted, turn) * Vector3::Forward() *
                    (PlaneAIData::ATTACK_MOVE_SPEED * seconds);
  plane.rotation = Blend(plane.rotation, wanted, turn);
}

// A killed soldier's next place on his parabola; `fraction` is the part of the throw that a frame takes.
Vector3 Thrown(const Vector3& from, const UnitRemoveComponent& removal, float fraction) {
  const float length = removal.RandomFix * UnitRemoveComponent::BOOM_FLY_DISTANCE_BASE;
  const Vector3& to = removal.BoomFlyToPos;
  const engine::Vector2 ground = MathUtil::MoveTowards2({from.x, from.z}, {to.x, to.z}, length * fraction);
  return {ground.x, ArcHeight(length, length - GroundDistance(from, to)), ground.y};
}

}  // namespace

void UnitMoveSystem::OnStep() {
  const float seconds = engine::Clock::Delta();
  const float scaledSeconds = seconds * static_cast<float>(BattleFlags::Instance()->BattleSpeed);
  const float walkingSpeed = SettingManager::SettingData().Group_MoveSpeed * catchUpFactor;
  const float throwFraction = seconds / SettingManager::SettingData().InfantryDeadFlyTime;

  units.InParallel([=](engine::Entity, engine::Position& position, engine::Rotation& rotation,
                       ShadowPositionComponent& shadow, const UnitComponent& unit,
                       const UnitNavComponent& nav, const StateComponent& state,
                       const UnitAttackComponent& attack, const UnitRemoveComponent& removal) {
    const Pose pose{position.value, rotation.value};
    const Vector3& point = nav.NavPosition;
    const bool flies = unit.UnitType == EntityType::Plane, fights = state.State == State::State_Attack;

    if (state.State == State::State_Death) {  // vehicles stay where they are
      if (flies || unit.UnitType == EntityType::Infantry) pose.rotation = pose.Facing(point);
      if (flies) pose.StepTo(point, PlaneAIData::ATTACK_MOVE_SPEED * seconds);
      if (unit.UnitType == EntityType::Infantry)
        pose.position = removal.HasSetBoomPos ? Thrown(pose.position, removal, throwFraction) : point;
    } else if (flies && fights) {
      FlyRun(pose, point, seconds);
    } else {
      if (!fights || attack.targetEntity)
        pose.rotation =
            Blend(pose.rotation, pose.Facing(fights ? attack.attackPosition : point), turnPerFrame);
      pose.StepTo(point, (flies ? PlaneAIData::ATTACK_MOVE_SPEED : walkingSpeed) * scaledSeconds);
    }
    shadow.CachePosition = pose.position;
  });
}
