/*
 * Counts down the time of each flash and marks its entity for destruction in the step that finds
 * none left.
 */
#include "battle/replay/effects/FireEffectSystem.h"

#include "engine/core/Clock.h"

void FireEffectSystem::OnStep() {
  flashes.ForEach([this](engine::Entity entity, FireEffectComponent& flash) {
    if (flash.existTime <= 0)
      DestroyLater(entity);
    else
      flash.existTime -= engine::Clock::Delta();
  });
}
