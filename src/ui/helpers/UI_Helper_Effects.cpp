#include "app/time/UT_TimeManager.h"
#include "engine/core/Log.h"
#include "launcher/pools/UT_PrefabPoolManager.h"
#include "render/effects/RD_Gfx.h"
#include "render/effects/RD_GfxManager.h"
#include "ui/helpers/UI_Helper.h"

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
