#include "battle/replay/bullets/BulletSpawnSystem.h"

#include "app/device/UT_PerformanceSettings.h"
#include "battle/replay/BattleFlags.h"
#include "battle/replay/animation/AnimationHighSystem.h"
#include "battle/replay/bullets/BulletHybridSystem.h"
#include "battle/replay/effects/AudioSystem.h"
#include "battle/replay/effects/BulletSizeControllers.h"
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/world/Bootstrap.h"
#include "engine/core/Random.h"
#include "engine/ecs/EntityWorld.h"
#include "engine/scene/SceneObject.h"

using engine::Entity;
using engine::Quaternion;
using engine::Random;
using engine::Vector3;

void BulletSpawnSystem::OnStarted() {
  UseHighQuality = BattleController::IsUseHighQualtiy() &&
                   UT_PerformanceSettings::Instance()->CurrentQuality() == UT_Helper::HIGH_QUALITY;
}

void BulletSpawnSystem::OnStep() {
  if (CachePrepareBulletSpawnQueue.Empty() || BattleFlags::Instance()->HasBattleOver) return;
  const auto camera = BattleController::Instance()->BattleCameraTransform();
  const Vector3 cameraPosition = camera ? camera->Position() : Vector3();
  while (!CachePrepareBulletSpawnQueue.Empty()) _spawn(CachePrepareBulletSpawnQueue.Pop(), cameraPosition);
}

void BulletSpawnSystem::_spawn(const BulletSpawnData& shot, const Vector3& cameraPosition) {
  constexpr float minDistance = 0.01f;
  const float distance = engine::Distance(shot.startPos, shot.endPos);
  if (!(IsUnit(shot.entityType) || IsTrap(shot.entityType)) ||
      !BattleController::IsNormalBullet(shot.bulletType) || distance <= minDistance)
    return;

  const BulletData& data = *SettingManager::BulletDic().at(shot.bulletType);
  const Vector3 offset = SettingManager::UnitOrTrap(shot.entityType).BulletOffset;
  const Quaternion aim = BulletRotation(shot.endPos - shot.startPos);
  const Vector3 muzzle = shot.startPos + aim * Vector3::Forward() * offset.z + Vector3(offset.x, offset.y, 0);
  const float sizeFix = Random::Range(data.bulletScaleFix.x, data.bulletScaleFix.y);
  const BulletComponent bullet{
      .bulletId = bulletIndex++,
      .startPos = shot.startPos + offset,
      .endPos = shot.endPos + Vector3(0, offset.y, 0) + data.hitDetalPos * Random::Range(-1.0f, 1.0f),
      .startRotation = shot.startRotation,
      .distance = distance,
      .speed = data.BulletSpeed * Random::Range(data.bulletSpeedFix.x, data.bulletSpeedFix.y),
      .bulletType = shot.bulletType};

  engine::EntityStore& entities = Entities();
  const auto createAtMuzzle = [&](const Quaternion& rotation, const Vector3& scale, const auto& look) {
    const Entity entity = entities.Create(Bootstrap::Effect_Archetype);
    entities.Set(entity, engine::Position{muzzle});
    entities.Set(entity, engine::Rotation{rotation});
    entities.Set(entity, engine::Scale{scale});
    entities.Set(entity, engine::EntityRenderer{look});
    return entity;
  };

  entities.Add(
      createAtMuzzle(aim, data.bulletScale * sizeFix, data.useEcsBullet ? data.meshInstance : nullptr),
      bullet);
  if (!data.useEcsBullet) _showAsObject(bullet, data, sizeFix);

  World().Get<AudioSystem>()->audioQueue.push_back(
      {AudioSystem::GetAudioType_Bullet(shot.entityType), shot.startPos});

  if (data.useEcsFireEffect) {
    const Quaternion facing = data.fireFaceToCamera ? BulletRotation(cameraPosition - muzzle) : aim;
    entities.Add(createAtMuzzle(facing, data.fireEffectScale, data.fireMeshInstance),
                 FireEffectComponent{data.fireEffectExistTime});
  } else if (const auto flash =
                 BulletHybridSystem::Place("FireEffect_High", data.fireEffectName, bullet.startPos)) {
    flash->GetTransform().SetRotation(shot.startRotation);
  }
}

void BulletSpawnSystem::_showAsObject(const BulletComponent& bullet, const BulletData& data, float sizeFix) {
  const engine::Ref<engine::SceneObject> object =
      BulletHybridSystem::Place("Bullet_High", data.bulletName, bullet.startPos);
  if (!object) return;
  const BulletType type = bullet.bulletType;
  if (UseHighQuality && (type == BulletType::Armor_ToSky || type == BulletType::Armor_ToLand) &&
      !object->Get<ArmorSizeInitController>())
    object->Add<ArmorSizeInitController>().UpdateScaleFixValue(sizeFix);
  if (UseHighQuality && type == BulletType::Tank) {
    if (!object->Get<LaserSizeOverTimeController>()) object->Add<LaserSizeOverTimeController>();
    object->Get<LaserSizeOverTimeController>()->UpdateTotalTime(bullet.distance / bullet.speed);
  }
  object->GetTransform().SetLocalScale(Vector3::One() * sizeFix);
  object->Send("ResetTrail");
  object->Send("SetStartPos");
  World().Get<BulletHybridSystem>()->gos[bullet.bulletId] = object;
}
