#include "render/effects/Classes.h"

#include "engine/core/Class.h"
#include "render/effects/RD_Gfx.h"
#include "render/effects/RD_GfxLayers.h"
#include "render/effects/RD_GfxManager.h"
#include "render/world/RD_WorldLineBase.h"

void RegisterEffectsClasses() {
  engine::Register<RD_GfxManager::RD_GfxAttachedConfig>();
  engine::Register<RD_Gfx>();
  engine::Register<RD_GfxLayer_Mesh>();
  engine::Register<RD_GfxLayer_DynamicPatch>();
  engine::Register<RD_WorldLineBase>();
}
