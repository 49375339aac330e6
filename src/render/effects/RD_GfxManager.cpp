#include "render/effects/RD_GfxManager.h"

#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "engine/effects/ParticleSystem.h"
#include "render/effects/RD_Gfx.h"
#include "world/data/LC_WorldManager.h"

using engine::Ref;
using engine::SceneObject;

namespace {

constexpr float tickInterval = 0.03f;

void ReturnToPool(RD_Gfx& gfx, RD_GfxManager::PrefabType pool) {
  const Ref<SceneObject> tempParent = std::exchange(gfx.m_kTempParent, nullptr);
  const Ref<SceneObject> poolNode = LC_WorldManager::Instance()->m_kPoolNode;
  gfx.GetTransform().SetParent(poolNode ? &poolNode->GetTransform() : nullptr, false);
  if (const auto pools = UT_PrefabPoolManager::Instance()) pools->Dealloc(pool, gfx.Owner());
  if (tempParent) engine::DestroyNow(tempParent);
}

}  // namespace

void RD_GfxManager::Init() {
  ClearAttackedGfxData();
  m_fLastUpdateTime = 0;
}

int32_t RD_GfxManager::RegisterActiveGfx(RD_Gfx* kGfx, bool bAutoDestory, double fDestoryTime,
                                         float fPlaySpeed, bool bPoolGfx, PrefabType kPrefabType) {
  const engine::Transform& root = Ref<RD_Gfx>(kGfx)->GetTransform();
  const Record record = m_kGfxAttachedDataPool.Alloc();
  record->m_kGfx = kGfx;
  record->m_bAutoDestory = bAutoDestory;
  record->m_fDestoryTime = fDestoryTime;
  record->m_fPlaySpeed = fPlaySpeed;
  record->m_kRootTranslate = root.LocalPosition();
  record->m_kRootRotate = root.LocalRotation();
  record->m_kRootScale = root.LocalScale();
  record->m_bPoolGfx = bPoolGfx;
  record->m_kPrefabType = kPrefabType;
  m_kGfxAttackedDataMap.Add(++m_iGfxID, record);
  return m_iGfxID;
}

int32_t RD_GfxManager::RegisterActiveGfx(RD_Gfx* kGfx, bool bAutoDestory, double fDestoryTime,
                                         float fPlaySpeed, std::vector<uint32_t> kLinkLogicIDList,
                                         PrefabType kPrefabType) {
  const int32_t id = RegisterActiveGfx(kGfx, bAutoDestory, fDestoryTime, fPlaySpeed, true, kPrefabType);
  FindGfxAttachedData(id)->m_kLinkLogicIDList = std::move(kLinkLogicIDList);
  return id;
}

void RD_GfxManager::UnRegisterActiveGfx(int32_t iGfxID) {
  const Record* found = m_kGfxAttackedDataMap.Find(iGfxID);
  if (!found) return;
  const Record record = *found;
  m_kGfxAttackedDataMap.Remove(iGfxID);

  if (RD_Gfx* gfx = record->m_kGfx) {
    if (gfx->m_iGfxHandler == iGfxID) gfx->m_iGfxHandler = -1;
    engine::Guarded(*gfx, [&] {
      gfx->Deactive();
      if (record->m_bPoolGfx) ReturnToPool(*gfx, record->m_kPrefabType);
    });
  }
  record->Reuse();
  m_kGfxAttachedDataPool.Dealloc(record);
}

RD_GfxManager::RD_GFXAttachedData* RD_GfxManager::FindGfxAttachedData(int32_t iGfxID) const {
  const Record* found = m_kGfxAttackedDataMap.Find(iGfxID);
  return found ? found->get() : nullptr;
}

void RD_GfxManager::Update() {
  const Ref<UT_TimeManager> time = UT_TimeManager::Instance();
  if (!time) return;
  const double now = time->GetProcessTime();
  if (now < m_fLastUpdateTime + tickInterval) return;
  m_fLastUpdateTime = now;

  for (const auto& [id, record] : m_kGfxAttackedDataMap) {
    RD_Gfx* gfx = record->m_kGfx;
    const float speed = record->m_fPlaySpeed;
    if (!gfx || (record->m_bAutoDestory && record->m_fDestoryTime < now))
      m_kDestoryGfxIDList.push_back(id);
    else
      engine::Guarded(*gfx, [&] { gfx->Play(now, speed); });
  }
  _releaseListed();
}

void RD_GfxManager::ClearAttackedGfxData() {
  for (const auto& [id, record] : m_kGfxAttackedDataMap)
    if (!record->m_bPoolGfx) m_kDestoryGfxIDList.push_back(id);
  _releaseListed();
}

// After a walk of the map, never within it: releasing an effect may release or start others.
void RD_GfxManager::_releaseListed() {
  for (size_t i = 0; i < m_kDestoryGfxIDList.size(); ++i) UnRegisterActiveGfx(m_kDestoryGfxIDList[i]);
  m_kDestoryGfxIDList.clear();
}

void RD_GfxManager::UpdateGfxLOD() {
  for (const auto& system : engine::Scenes::FindAll<engine::ParticleSystem>()) system->emits = false;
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
