#include "render/effects/GFX_Starter.h"

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "render/effects/RD_Gfx.h"
#include "util/LC_Helper.h"

void GFX_Starter::RecordSceneGfx() {
  m_kSceneGfxSet = Owner()->GetAllBelow<RD_Gfx>(true);
}

void GFX_Starter::OnEnabled() {
  for (const engine::Ref<RD_Gfx>& gfx : m_kSceneGfxSet) LC_Helper::StartGfxEffect(gfx);
}

void Describe(engine::Class<GFX_Starter>& type) {
  type.Base<engine::Behaviour>().Field<&GFX_Starter::m_kSceneGfxSet>().Method<&GFX_Starter::RecordSceneGfx>();
}
