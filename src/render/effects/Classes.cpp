#include "render/effects/Classes.h"

#include "engine/core/Class.h"
#include "render/effects/DestroyInTime.h"
#include "render/effects/Effect_AutoDestory.h"
#include "render/effects/FPlayGfxEvent.h"
#include "render/effects/FxDelay.h"
#include "render/effects/GFX_Starter.h"
#include "render/effects/Gfx_AttachPrefab.h"
#include "render/effects/Gfx_Beam.h"
#include "render/effects/Gfx_Projectile.h"
#include "render/effects/LineUpdate.h"
#include "render/effects/RD_Gfx.h"
#include "render/effects/RD_GfxExtend.h"
#include "render/effects/RD_GfxLayer_DynamicPatch.h"
#include "render/effects/RD_GfxLayer_LinkMesh.h"
#include "render/effects/RD_GfxLayer_Mesh.h"
#include "render/effects/RD_GfxLayer_Model.h"
#include "render/effects/RD_GfxLayer_Particle.h"
#include "render/effects/RD_GfxManager.h"
#include "render/effects/TrailReset.h"

void RegisterEffectsClasses() {
  engine::Register<RD_GfxManager::RD_GfxAttachedConfig>();
  engine::Register<RD_Gfx>();
  engine::Register<RD_GfxLayerBase>();
  engine::Register<RD_GfxSurfaceLayer>();
  engine::Register<RD_GfxLayer_Mesh>();
  engine::Register<RD_GfxLayer_LinkMesh>();
  engine::Register<RD_GfxLayer_Model>();
  engine::Register<RD_GfxLayer_Particle>();
  engine::Register<RD_GfxLayer_DynamicPatch>();
  engine::Register<RD_GfxExtend>();
  engine::Register<RD_ParticleDynamicTest>();
  engine::Register<FPlayGfxEvent>();
  engine::Register<Gfx_Beam>();
  engine::Register<Gfx_Beam_Parabolic>();
  engine::Register<Gfx_Projectile>();
  engine::Register<Gfx_AttachPrefab>();
  engine::Register<GFX_Starter>();
  engine::Register<FxDelay>();
  engine::Register<DestroyInTime>();
  engine::Register<Effect_AutoDestory>();
  engine::Register<TrailReset>();
  engine::Register<LineUpdate>();
}
