#include "battle/replay/animation/AnimationHighSystem.h"

#include "battle/replay/bullets/BulletSpawnSystem.h"
#include "engine/core/Clock.h"
#include "engine/ecs/EntityWorld.h"

using engine::Vector4;

namespace {

using enum AnimationEnum;

constexpr float bandWidth = 0.25f;
constexpr float firingPhase = 0.3f, endPhase = 0.975f;

float Fraction(double number) {
  return static_cast<float>(number - std::floor(number));
}

void StartClip(AnimationHighComponent& animation, Vector4& shown, AnimationEnum clip) {
  animation.AnimationState = clip;
  shown.x = static_cast<float>(clip) * bandWidth;
}

// Gives the phase of the cycle, from 0 to 1. All clips but death run by the common clock.
float Advance(AnimationHighComponent& animation, Vector4& shown, State state, double now, float seconds) {
  constexpr float lastMoment = 0.99f;  // of a death, which is held
  animation.extraTime =
      static_cast<_Float16>(std::min(static_cast<float>(animation.extraTime) + seconds, lastMoment));
  if (state == State::State_Attack) {
    if (animation.AnimationState == run) StartClip(animation, shown, idle);
  } else if (const auto clip = static_cast<AnimationEnum>(state); animation.AnimationState != clip) {
    StartClip(animation, shown, clip);
    animation.extraTime = 0;
  }

  const float phase = Fraction(now / shown.y + shown.z);
  if (animation.AnimationState != die)
    shown.w = shown.x + phase * bandWidth;
  else if (shown.w < endPhase)
    shown.w = shown.x + static_cast<float>(animation.extraTime) * bandWidth;
  const bool isNewCycle = phase * shown.y < seconds;  // a long frame may have passed the end
  if ((phase > endPhase || isNewCycle) && animation.AnimationState == attack)
    StartClip(animation, shown, idle);
  return phase;
}

// For one that fights: starts its attack clip when that is due, and tells whether it fires now.
bool Fires(AnimationHighComponent& animation, Vector4& shown, float phase) {
  const bool isDue = animation.attackTime > animation.attackInteval;
  if (animation.unitType == EntityType::Plane) return isDue;  // it has no attack clip

  if (isDue && animation.AnimationState != attack) {
    StartClip(animation, shown, attack);
    animation.hasTriggered = false;
    if (IsTrap(animation.unitType)) return false;  // a trap fires in the next frame at the earliest
  }
  return !animation.hasTriggered && animation.AnimationState == attack && phase > firingPhase;
}

}  // namespace

void AnimationHighSystem::OnStep() {
  BulletSpawnSystem& bullets = *World().Get<BulletSpawnSystem>();
  const auto animate = [&bullets, now = engine::Clock::Now(), seconds = engine::Clock::Delta(),
                        createsBullets = CreateBullet](
                           engine::Entity, AnimationHighComponent& animation, engine::MaterialValue& shown,
                           const StateComponent& state, const auto& target, const engine::Position& position,
                           const engine::Rotation& rotation) {
    const float phase = Advance(animation, shown.value, state.State, now, seconds);
    if (state.State != State::State_Attack) return;
    if (Fires(animation, shown.value, phase)) {
      animation.hasTriggered = true;
      animation.attackTime = 0;
      if (createsBullets) bullets.Request(animation.unitType, position.value, rotation.value, target);
    }
    animation.attackTime += seconds;
  };
  units.InParallel(animate);
  traps.InParallel(animate);
}
