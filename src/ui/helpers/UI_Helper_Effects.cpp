#include "app/time/UT_TimeManager.h"
#include "engine/core/Log.h"
#include "launcher/pools/UT_PrefabPoolManager.h"
#include "render/effects/RD_Gfx.h"
#include "render/effects/RD_GfxManager.h"
#include "ui/helpers/UI_Helper.h"
#include "util/LC_Helper.h"

using engine::Ref;
using engine::SceneObject;
using PrefabType = UT_PrefabPoolManager::PrefabType;

Ref<RD_Gfx> UI_Helper::AllocGFX(const std::string& prefabName, engine::Transform* parentTran, float playTime,
                                bool resetTransform) {
  const auto object = UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(PrefabType::PT_GFX, prefabName);
  if (!object) {
    engine::Log::Error("Error! Cant alloc gfx, prefabName:" + prefabName);
    return {};
  }
  engine::Transform& place = object->GetTransform();
  place.SetParent(parentTran);
  if (resetTransform) {
    place.SetLocalPosition({});
    place.SetLocalScale(engine::Vector3::One());
  }

  const Ref<RD_Gfx> gfx = object->Get<RD_Gfx>();
  const float now = UT_TimeManager::Instance()->GetProcessTime();
  gfx->m_iGfxHandler = RD_GfxManager::Instance()->RegisterActiveGfx(gfx, playTime >= 0.001f, now + playTime,
                                                                    1, true, PrefabType::PT_GFX);
  gfx->Init();
  gfx->Active(now, 0);
  return gfx;
}

void UI_Helper::DeallocGFX(RD_Gfx* gfx) {
  if (gfx) RD_GfxManager::Instance()->UnRegisterActiveGfx(gfx->m_iGfxHandler);
}

int32_t UI_Helper::AttachGfxInUI(const std::string& kGfxName, engine::Transform* kParent,
                                 const engine::Vector3& kPosition, const engine::Vector3& kScale,
                                 const engine::Vector3& kRotation, bool bAutoDesctory, float fDesctoryTime,
                                 bool /*IsAboveUI*/, float fPlaySpeed) {
  const auto pools = UT_PrefabPoolManager::Instance();
  const auto object = pools ? pools->Alloc<SceneObject>(PrefabType::PT_GFX, kGfxName) : nullptr;
  if (!object) return -1;
  const Ref<RD_Gfx> gfx = object->Get<RD_Gfx>();
  if (!gfx) {
    pools->Dealloc(PrefabType::PT_GFX, object);
    return -1;
  }
  engine::Transform& place = object->GetTransform();
  place.SetParent(kParent, false);
  place.SetLocalPosition(kPosition);
  place.SetLocalScale(kScale);
  place.SetLocalAngles(kRotation);
  object->Walk(true, [](SceneObject& each) {
    each.SetLayer(static_cast<int>(LC_Helper::Layer::LY_UI));
    return true;
  });
  gfx->Init();
  gfx->Active(UT_TimeManager::Instance()->GetProcessTime(), 0);
  return RD_GfxManager::Instance()->RegisterActiveGfx(gfx, bAutoDesctory, fDesctoryTime, fPlaySpeed, true,
                                                      PrefabType::PT_GFX);
}

void UI_Helper::UnAttachGfx(int32_t iGfxID) {
  RD_GfxManager::Instance()->UnRegisterActiveGfx(iGfxID);
}
