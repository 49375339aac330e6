#include "battle/replay/animation/AnimationSystem.h"

#include "battle/replay/bullets/BulletSpawnSystem.h"
#include "battle/replay/world/BattleController.h"
#include "battle/replay/world/Bootstrap.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/ecs/EntityWorld.h"
#include "engine/graphics/FrameMeshes.h"

namespace {

using enum AnimationEnum;

constexpr size_t firingFrame = 3, lastFrameOfDeath = 4;

// Frames by which an attack begins late, so that a block doesn't fire as one.
float RandomStart() {
  return engine::Random::Range(0.0f, 10.0f);
}

void FollowState(AnimationComponent& animation, State state) {
  if (state == State::State_Attack) {
    if (animation.AnimationState != run) return;
    animation.AnimationState = idle;
    if (IsTrap(animation.unitType)) animation.drawTime = RandomStart();
  } else if (const auto clip = static_cast<AnimationEnum>(state); animation.AnimationState != clip) {
    animation.AnimationState = clip;
    animation.drawTime = 0;
  }
}

// Gives the frame to show now.
size_t Advance(AnimationComponent& animation, size_t frames, float step) {
  if (animation.drawTime >= static_cast<float>(frames)) {
    animation.drawTime = step;
    if (animation.AnimationState == attack) animation.AnimationState = idle;
    return 0;
  }
  const auto frame = static_cast<size_t>(animation.drawTime);
  animation.drawTime += step;
  if (animation.AnimationState == die && frames > lastFrameOfDeath)
    animation.drawTime = std::min<float>(animation.drawTime, lastFrameOfDeath);  // which is held
  return frame;
}

// For one that fights: starts its attack clip when that is due, and tells whether it fires now.
bool Fires(AnimationComponent& animation, size_t frame) {
  const bool isDue = animation.attackTime > animation.attackInteval;
  if (animation.unitType == EntityType::Plane) return isDue;  // it has no attack clip

  if (isDue && animation.AnimationState != attack) {
    animation.AnimationState = attack;
    animation.hasTriggered = false;
    if (IsTrap(animation.unitType)) return false;  // a trap fires in the next frame at the earliest
    animation.drawTime += RandomStart();
  }
  return !animation.hasTriggered && animation.AnimationState == attack && frame == firingFrame;
}

engine::Material* MaterialOf(const std::shared_ptr<const engine::EntityLook>& look) {
  return look && !look->materials.empty() ? look->materials.front().Get() : nullptr;
}

}  // namespace

void AnimationSystem::OnStep() {
  const BattleController& battle = *BattleController::Instance();
  BulletSpawnSystem& bullets = *World().Get<BulletSpawnSystem>();
  const Bootstrap& looks = *Bootstrap::Instance();
  engine::Material* const blue = MaterialOf(looks.BlueUnit_MeshInstanceRender);
  engine::Material* const red = MaterialOf(looks.RedUnit_MeshInstanceRender);
  engine::Material* const ofTraps = MaterialOf(looks.Trap_MeshInstanceRender);
  const TeamType blueTeam = TeamOf(!battle.RevertUnitColor);
  const float seconds = engine::Clock::Delta();

  const auto animate = [&](engine::Entity, AnimationComponent& animation, const StateComponent& state,
                           const auto& target, const engine::Position& position,
                           const engine::Rotation& rotation, const engine::Scale& scale) {
    FollowState(animation, state.State);
    const auto clip = battle.unitMesh.find({animation.unitType, animation.level, animation.AnimationState});
    if (clip == battle.unitMesh.end()) return;  // its template is missing, which was logged
    const size_t frame = Advance(animation, clip->second.size(), seconds * DRAW_FRAME);

    if (state.State == State::State_Attack) {
      if (Fires(animation, frame)) {
        animation.hasTriggered = true;
        animation.attackTime = 0;
        bullets.Request(animation.unitType, position.value, rotation.value, target);
      }
      animation.attackTime += seconds;
    }

    engine::FrameMeshes::Draw({.mesh = clip->second[frame],
                               .material = IsTrap(animation.unitType)   ? ofTraps
                                           : animation.camp == blueTeam ? blue
                                                                        : red,
                               .camera = ActiveCamera,
                               .castsShadows = false,
                               .receivesShadows = false},
                              engine::Matrix4::Pose(position.value, rotation.value, scale.value));
  };
  units.ForEach(animate);
  traps.ForEach(animate);
}
