#include "render/effects/RD_Gfx.h"

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "render/effects/RD_GfxLayers.h"

void RD_Gfx::Init() {
  m_bPlaying = false;
  for (const auto& layer : Owner()->GetAllBelow<RD_GfxLayer_Mesh>(true)) layer->Init();
}

void RD_Gfx::Active(float fCurrentTime, int32_t /*iLevel*/) {
  m_fStartTime = m_fLastTime = fCurrentTime;
  m_fElapsedTime = 0;
  m_bPlaying = true;
}

void RD_Gfx::Play(float fCurrentTime, float fPlaySpeed) {
  if (!m_bPlaying) return;
  m_fElapsedTime += (fCurrentTime - m_fLastTime) * fPlaySpeed;
  m_fLastTime = fCurrentTime;
}

void Describe(engine::Class<RD_Gfx>& type) {
  using T = RD_Gfx;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Method<&T::Init>()
      .Method<&T::Active>()
      .Method<&T::Deactive>()
      .Method<&T::IsGfxPlaying>();
}
