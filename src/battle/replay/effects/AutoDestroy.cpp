/*
 * Times an effect while it is shown, then returns it to the pool and clears its cell in the bullet
 * system.
 */
#include "battle/replay/effects/AutoDestroy.h"

#include "battle/replay/bullets/BulletHybridSystem.h"
#include "battle/replay/effects/PoolSystem.h"
#include "battle/replay/world/BattleController.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ecs/EntityWorld.h"

void AutoDestroy::OnStep() {
  time += engine::Clock::Delta();
  if (time <= totalTime) return;
  PoolSystem::Instance()->Dalloc(*Owner());
  // The object is switched off by now, but its position still gives the cell to free.
  BattleController::Instance()->World().Get<BulletHybridSystem>()->posHasEffect.erase(
      BulletHybridSystem::CellOf(GetTransform().Position()));
}

void Describe(engine::Class<AutoDestroy>& type) {
  type.Base<engine::Behaviour>().Field<&AutoDestroy::totalTime>();
}
