// Clearing the field. It also runs when the game ends, so it makes no object that isn't there.
#include "battle/replay/bullets/BulletHybridSystem.h"
#include "battle/replay/bullets/BulletSpawnSystem.h"
#include "battle/replay/clock/BattleSimulateSystem.h"
#include "battle/replay/effects/AudioSystem.h"
#include "battle/replay/effects/PoolSystem.h"
#include "battle/replay/heroes/ECSBattleSkillManager.h"
#include "battle/replay/heroes/HeroHybridManager.h"
#include "battle/replay/wall/WallController.h"
#include "battle/replay/world/BattleController.h"
#include "engine/ecs/EntityWorld.h"

void BattleController::ResetAllData() {
  if (const auto wall = GetWallController()) wall->ResetWall();
  entityManager->DestroyAll();
  world->StopSystems();
  HeroHybridManager::Instance()->DestroyAllHero();

  world->Get<BulletSpawnSystem>()->CachePrepareBulletSpawnQueue.Clear();
  world->Get<AudioSystem>()->audioQueue.clear();
  AD_AudioManager::Instance()->StopAllFightSFX();

  BulletHybridSystem& bullets = *world->Get<BulletHybridSystem>();
  if (const auto pool = engine::Single<PoolSystem>()) {
    bullets.ClearAllBulletGo();
    pool->ClearPool();
  }
  bullets.posHasEffect.clear();  // the hits go with the roots, and never free their cells

  if (const auto skills = engine::Single<ECSBattleSkillManager>()) skills->DestroySelf();
  world->Get<BattleSimulateSystem>()->ResetData();

  // At once: a replay begins in the same frame.
  if (battleRoot) engine::DestroyNow(battleRoot->Owner());
  for (const bool isAtk : {true, false})
    for (const EntityType kind : unitKinds) UnitNum(isAtk, kind) = UnitTotalNum(isAtk, kind) = 0;
}
