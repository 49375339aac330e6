#include "battle/replay/effects/FireEffectSystem.h"

#include "battle/replay/bullets/BulletSpawnSystem.h"
#include "engine/core/Clock.h"

FireEffectSystem::FireEffectSystem() {
  StepAfter<BulletSpawnSystem>();
}

void FireEffectSystem::OnStep() {
  flashes.ForEach([this](engine::Entity entity, FireEffectComponent& flash) {
    if (flash.existTime <= 0)
      DestroyLater(entity);
    else
      flash.existTime -= engine::Clock::Delta();
  });
}
