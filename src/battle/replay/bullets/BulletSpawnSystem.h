#pragma once

#include "battle/replay/records/BulletRecords.h"
#include "battle/replay/world/BattleController.h"
#include "engine/ecs/EntitySystem.h"

struct BulletData;

// Turns each request for a shot into a bullet, a muzzle flash and a sound.
class BulletSpawnSystem : public engine::EntitySystem {
 public:
  // At the target of a unit's or trap's attack record, if it has one. Safe in jobs.
  template <class Attack>
  void Request(EntityType shooter, const engine::Vector3& position, const engine::Quaternion& rotation,
               const Attack& attack) {
    if (attack.targetEntity)
      CachePrepareBulletSpawnQueue.Push({position, attack.attackPosition, rotation, shooter,
                                         BattleController::GetBulletType(shooter, attack.targetUnitType)});
  }

  engine::JobQueue<BulletSpawnData> CachePrepareBulletSpawnQueue;

 private:
  void OnStep() override;
  void OnStarted() override;
  void _spawn(const BulletSpawnData& shot, const engine::Vector3& cameraPosition);
  void _showAsObject(const BulletComponent& bullet, const BulletData& data, float sizeFix);

  int32_t bulletIndex = 0;     // the next id; it goes on from battle to battle
  bool UseHighQuality = true;  // trails and beams vary in width
};
