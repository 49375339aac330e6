#include "render/effects/RD_GfxManager.h"

#include "app/time/UT_TimeManager.h"
#include "render/effects/RD_Gfx.h"

int32_t RD_GfxManager::RegisterActiveGfx(RD_Gfx* kGfx, bool bAutoDestroy, float fDestroyTime,
                                         float /*fPlaySpeed*/, bool bPooled, PrefabType ePoolType) {
  m_kEntries.Set(++m_iLastHandler, {kGfx, bAutoDestroy, fDestroyTime, bPooled, ePoolType});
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
  if (entry.isPooled) UT_PrefabPoolManager::Instance()->Dealloc(entry.pool, entry.m_kGfx->Owner());
}

void RD_GfxManager::Update() {
  const float now = UT_TimeManager::Instance()->GetProcessTime();
  for (const auto& [handler, entry] : m_kEntries)
    if (!entry.m_kGfx || (entry.destroysItself && now > entry.destroyTime)) UnRegisterActiveGfx(handler);
}
