#include "battle/replay/bullets/BulletSystems.h"

#include "battle/replay/bullets/BulletHybridSystem.h"
#include "battle/replay/bullets/BulletSpawnSystem.h"
#include "battle/replay/effects/AudioSystem.h"
#include "battle/replay/settings/SettingManager.h"
#include "engine/core/Clock.h"
#include "engine/ecs/EntityWorld.h"
#include "util/UT_Math.h"

using engine::Entity;
using engine::Position;
using engine::Vector3;

static Vector3 NextOnArc(const BulletComponent& bullet, const Vector3& from, float step) {
  const engine::Vector2 ground =
      MathUtil::MoveTowards2({from.x, from.z}, {bullet.endPos.x, bullet.endPos.z}, step);
  Vector3 next(ground.x, bullet.startPos.y, ground.y);
  next.y += ArcHeight(bullet.distance, GroundDistance(bullet.startPos, next));
  return next;
}

void BulletSystem::OnStep() {
  bullets.InParallel([seconds = engine::Clock::Delta()](Entity, BulletComponent& bullet, Position& position,
                                                        engine::Rotation& rotation) {
    constexpr float minMove = 0.01f;
    if (bullet.state == BulletState::Spent) return;
    if (bullet.state == BulletState::New) bullet.state = BulletState::InFlight;

    const Vector3 from = position.value;
    if (bullet.bulletType == BulletType::Armor_ToLand) {
      position.value = NextOnArc(bullet, from, bullet.speed * seconds);
      if (engine::Distance(from, position.value) >= minMove)
        rotation.value = BulletRotation(position.value - from);
    } else {
      position.value = MathUtil::MoveTowards(from, bullet.endPos, bullet.speed * seconds);
    }
    // The last step ends on the point exactly.
    if (position.value.x == bullet.endPos.x && position.value.z == bullet.endPos.z)
      bullet.state = BulletState::Arrived;
  });
}

void BulletDestroySystem::OnStep() {
  BulletHybridSystem& objects = *World().Get<BulletHybridSystem>();
  AudioSystem& sounds = *World().Get<AudioSystem>();
  bullets.ForEach([&](Entity entity, BulletComponent& bullet) {
    if (bullet.state < BulletState::Arrived) return;
    const BulletData& data = *SettingManager::BulletDic().at(bullet.bulletType);
    if (bullet.state == BulletState::Arrived) {
      bullet.state = BulletState::Spent;
      const int32_t cell = BulletHybridSystem::CellOf(bullet.endPos);
      if (objects.posHasEffect.contains(cell)) return;
      if (BulletHybridSystem::Place("HitEffect_High", data.hitEffectName, bullet.endPos))
        objects.posHasEffect.insert(cell);
      if (bullet.bulletType == BulletType::Armor_ToLand)
        BattleController::Instance()->DoShakeWhenBoomInSight(bullet.endPos);
    } else if (bullet.totalTime > data.remainTime) {
      objects.ClearBullet(bullet.bulletId);
      DestroyLater(entity);
      sounds.audioQueue.push_back({AudioSystem::GetAudioType_Hit(bullet.bulletType), bullet.endPos});
    } else {
      bullet.totalTime += engine::Clock::Delta();
    }
  });
}

void BulletFollowSystem::OnStep() {
  const engine::EntityStore& entities = Entities();
  bullets.InParallel([&](Entity, BulletFollowComponent& follow) {
    if (const Position* shooter = entities.Find<Position>(follow.Attacker))
      follow.AttackPosition = shooter->value;
  });
}

void PlaneBulletSystem::OnStep() {
  bullets.InParallel([](Entity, BulletComponent& bullet, const BulletFollowComponent&) {
    if (bullet.state == BulletState::New) bullet.state = BulletState::Arrived;
  });
}
