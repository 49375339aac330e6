#include "world/entries/LC_MoveCityProxy.h"

#include "engine/core/Class.h"
#include "engine/graphics/MeshRenderer.h"
#include "stores/city/AS_MainCitySkin.h"
#include "util/LC_Helper.h"
#include "world/entries/LC_WorldEntry_MainCity.h"

void LC_MoveCityProxy::ProxyLoadMesh() {
  _unloadMesh();
  _loadNewMesh(LC_WorldEntry_MainCity::ModelOf(*m_kWorldEntryConfig,
                                               Store<AS_MainCitySkin>()->GetCurrentActiveSkinId()));
}

void LC_MoveCityProxy::SetCanDrop(bool bCanDrop) {
  canDrop = bCanDrop;
  if (m_kPanelRender && m_kWorldEntryConfig)
    m_kPanelRender->SetSharedMaterial(LC_Helper::GetBuildingPlaneMat(m_kWorldEntryConfig->Width, canDrop));
}

void LC_MoveCityProxy::SetMovingState(bool bMoving) {
  if (!m_kPanel) return;
  m_kPanel->Owner()->SetActive(bMoving);
  if (bMoving) {
    m_OriginalPlaneMat = m_kPanelRender->SharedMaterial();
    SetCanDrop(canDrop);
  } else if (m_OriginalPlaneMat) {
    m_kPanelRender->SetSharedMaterial(m_OriginalPlaneMat);
  }
}

void Describe(engine::Class<LC_MoveCityProxy>& type) {
  using T = LC_MoveCityProxy;
  type.Base<LC_WorldEntryBase>().Field<&T::m_kPanel>().Field<&T::m_kPanelRender>();
}
