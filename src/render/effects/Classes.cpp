#include "render/effects/Classes.h"

#include "engine/core/Class.h"
#include "render/animation/RD_Visible_Animator.h"
#include "render/effects/RD_Gfx.h"
#include "render/effects/RD_GfxLayers.h"
#include "render/models/RD_ModelBase.h"
#include "render/world/RD_WorldLineBase.h"

void RegisterEffectsClasses() {
  engine::Register<RD_Gfx>();
  engine::Register<RD_GfxLayer_Mesh>();
  engine::Register<RD_GfxLayer_DynamicPatch>();
  engine::Register<RD_WorldLineBase>();
  engine::Register<RD_Visible_Animator>();
  engine::Register<RD_ModelBase>();
}
