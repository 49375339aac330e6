#include "render/effects/RD_GfxManager.h"

#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "render/effects/RD_Gfx.h"

int32_t RD_GfxManager::RegisterActiveGfx(RD_Gfx* kGfx, bool bAutoDestroy, float fDestroyTime,
                                         float fPlaySpeed, bool bPooled, PrefabType ePoolType) {
  m_kEntries.Set(++m_iLastHandler, {kGfx, bAutoDestroy, fDestroyTime, bPooled, ePoolType, fPlaySpeed});
  return m_iLastHandler;
}

void RD_GfxManager::UnRegisterActiveGfx(int32_t iHandler) {
  const auto* found = m_kEntries.Find(iHandler);
  if (!found) return;
  const RD_GFXAttachedData entry = *found;
  m_kEntries.Remove(iHandler);
  if (!entry.m_kGfx) return;
  entry.m_kGfx->Deactive();
  entry.m_kGfx->m_iGfxHandler = -1;
  if (!entry.isPooled) return;
  const auto tempParent = std::exchange(entry.m_kGfx->m_kTempParent, nullptr);
  UT_PrefabPoolManager::Instance()->Dealloc(entry.pool, entry.m_kGfx->Owner());
  if (tempParent) engine::DestroyNow(tempParent);
}

void RD_GfxManager::Update() {
  const float now = UT_TimeManager::Instance()->GetProcessTime();
  for (const auto& [handler, entry] : m_kEntries)
    if (!entry.m_kGfx || (entry.destroysItself && now > entry.m_fDestoryTime)) UnRegisterActiveGfx(handler);
}

void Describe(engine::Class<RD_GfxManager::RD_GfxAttachedConfig>& type) {
  using T = RD_GfxManager::RD_GfxAttachedConfig;
  type.Field<&T::m_kGfxResName>()
      .Field<&T::m_kDummyNodeName>()
      .Field<&T::m_bLoop>()
      .Field<&T::m_uiAttachMode>()
      .Field<&T::m_fGfxLifeTime>()
      .Field<&T::m_eGfxAnimationName>()
      .Field<&T::m_fPlaySpeed>()
      .Field<&T::m_kTranslate>()
      .Field<&T::m_kRotate>()
      .Field<&T::m_fScale>();
}
