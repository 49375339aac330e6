#include "render/shadows/RD_RenderVisDetect.h"

#include "engine/core/Class.h"
#include "render/shadows/RD_BakeShadowManager.h"
#include "render/shadows/RD_BakeShadowPlane.h"

void RD_RenderVisDetect::OnStarted() {
  m_ParentShadowMan = RD_BakeShadowManager::Instance();
  m_OffsetBounds = MeshBounds;
  if (m_ParentBakeSP_Comp) m_OffsetBounds.center += m_ParentBakeSP_Comp->ChangeKey();
}

void RD_RenderVisDetect::OnBecameVisible() {
  if (m_ParentShadowMan && m_ParentBakeSP_Comp) m_ParentShadowMan->AddPlane(m_ParentBakeSP_Comp);
}

void RD_RenderVisDetect::OnInValidMesh() {
  if (m_ParentShadowMan) m_ParentShadowMan->RemovePlane(m_ParentBakeSP_Comp);
}

void Describe(engine::Class<RD_RenderVisDetect>& type) {
  using T = RD_RenderVisDetect;
  type.Base<engine::Behaviour>().Field<&T::m_ParentBakeSP_Comp>().Field<&T::MeshBounds>();
}
