#include "render/shadows/RD_BakeShadowPlane.h"

#include "engine/core/Class.h"
#include "render/shadows/RD_BakeShadowManager.h"
#include "render/shadows/RD_RenderVisDetect.h"

std::string RD_BakeShadowPlane::TextureName() const {
  const engine::Material* material =
      m_shadowPlane_Renderer ? m_shadowPlane_Renderer->SharedMaterial() : nullptr;
  return material && material->MainTexture() ? material->MainTexture()->Name() : "";
}

engine::Vector3 RD_BakeShadowPlane::ChangeKey() const {
  return GetTransform().ToWorld(GetTransform().Position());
}

void RD_BakeShadowPlane::SetMeshOffset(const engine::Vector3& kOffset) {
  if (m_ShadowVisDetect)
    m_ShadowVisDetect->m_OffsetBounds.center = m_ShadowVisDetect->MeshBounds.center + kOffset;
}

void RD_BakeShadowPlane::OnStarted() {
  m_shadowMan = RD_BakeShadowManager::Instance();
  if (m_shadowPlane_Renderer) m_shadowPlane_Renderer->SetEnabled(false);
  m_PrePosition = ChangeKey();
  if (!m_shadowMan) return;
  if (const auto* uvs = m_shadowMan->FindShadowUV(TextureName())) m_ShadowPlaneUVs = *uvs;
  m_shadowMan->AddPlane(this);
}

void RD_BakeShadowPlane::OnEnabled() {
  if (m_shadowMan) m_shadowMan->AddPlane(this);
}

void RD_BakeShadowPlane::OnDisabled() {
  if (m_shadowMan) m_shadowMan->RemovePlane(this);
}

void RD_BakeShadowPlane::OnLateStep() {
  if (m_ShadowVisDetect) _reportMove();
}

void RD_BakeShadowPlane::_reportMove() {
  const engine::Vector3 key = ChangeKey();
  if (!m_shadowMan || key == m_PrePosition) return;
  SetMeshOffset(key);
  m_PrePosition = key;
  m_shadowMan->IsNeedUpdate = true;
}

void Describe(engine::Class<RD_BakeShadowPlane>& type) {
  using T = RD_BakeShadowPlane;
  type.Base<engine::Behaviour>()
      .Field<&T::m_shadowMan>()
      .Field<&T::m_shadowPlane_Renderer>()
      .Field<&T::m_ShadowPlaneVertex>()
      .Field<&T::m_ShadowPlaneUVs>()
      .Field<&T::m_ShadowVisDetect>();
}
