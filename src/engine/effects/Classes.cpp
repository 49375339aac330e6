/*
 * Hands the effect classes to the class registry, one call for each; a class without a line here
 * is left out.
 */
#include "engine/effects/Classes.h"

#include "engine/core/Class.h"
#include "engine/effects/EffectPool.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/effects/Ribbons.h"

namespace engine {

void RegisterEffectClasses() {
  Register<EffectRenderer>();
  Register<ParticleSystem>();
  Register<Ribbon>();
  Register<LineRenderer>();
  Register<TrailRenderer>();
  Register<EffectPool>();
}

}  // namespace engine
