// Effects out of their pool.
#include <algorithm>

#include "app/GameMain.h"
#include "app/log/GS_GameLog.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/time/UT_TimeManager.h"
#include "engine/core/Log.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/ui/Canvas.h"
#include "render/camera/CA_GameCamera.h"
#include "render/effects/RD_Gfx.h"
#include "render/effects/RD_GfxLayer_DynamicPatch.h"
#include "render/effects/RD_GfxLayer_Mesh.h"
#include "render/effects/RD_GfxManager.h"
#include "ui/helpers/UI_Helper.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
static constexpr auto PT_GFX = UT_PrefabPoolManager::PrefabType::PT_GFX;

static double Now() {
  return UT_TimeManager::Instance()->GetProcessTime();
}

// None when there is no such template, or it holds no effect.
static Ref<RD_Gfx> Take(const std::string& name) {
  const auto pools = UT_PrefabPoolManager::Instance();
  const auto object = pools ? pools->Alloc<SceneObject>(PT_GFX, name) : nullptr;
  const Ref<RD_Gfx> gfx = object ? object->Get<RD_Gfx>() : nullptr;
  if (object && !gfx) pools->Dealloc(PT_GFX, object);
  return gfx;
}

static int32_t Register(RD_Gfx* gfx, bool endsItself, double end, float speed) {
  return RD_GfxManager::Instance()->RegisterActiveGfx(gfx, endsItself, end, speed, true, PT_GFX);
}

Ref<RD_Gfx> UI_Helper::AllocGFX(const std::string& prefabName, engine::Transform* parentTran, float playTime,
                                bool resetTransform) {
  const Ref<RD_Gfx> gfx = Take(prefabName);
  if (!gfx) {
    engine::Log::Error("Error! Cant alloc gfx, prefabName:" + prefabName);
    return {};
  }
  engine::Transform& place = gfx->GetTransform();
  place.SetParent(parentTran);
  if (resetTransform) {
    place.SetLocalPosition({});
    place.SetLocalScale(Vector3::One());
  }
  gfx->m_iGfxHandler = Register(gfx, playTime >= 0.001f, Now() + playTime, 1);
  gfx->Init();
  if (gfx->State() == RD_Gfx::GfxState::GS_INACTIVE) gfx->Active(Now(), 0);
  return gfx;
}

void UI_Helper::DeallocGFX(RD_Gfx* gfx) {
  if (gfx) UnAttachGfx(std::exchange(gfx->m_iGfxHandler, -1));
}

int32_t UI_Helper::AttachGfx(const std::string& kGfxName, engine::Transform* kParent,
                             const Vector3& kPosition, const Vector3& kScale, const Vector3& kRotation,
                             bool bAutoDesctory, double fDesctoryTime, int32_t eLayer, float fPlaySpeed) {
  const Ref<RD_Gfx> gfx = Take(kGfxName);
  if (!gfx) return -1;
  engine::Transform& place = gfx->GetTransform();
  place.SetParent(kParent);
  place.SetLocalPosition(kPosition);
  place.SetLocalScale(kScale);
  place.SetLocalAngles(kRotation);
  LC_Helper::SetGameObjectLayer(gfx->Owner(), eLayer, true);
  gfx->m_eAttachedGfxMode = RD_Gfx::AttachedGFXMode::AGM_TRANSLATE;
  gfx->Init();
  gfx->Active(Now(), 0);
  return Register(gfx, bAutoDesctory, fDesctoryTime, fPlaySpeed);
}

int32_t UI_Helper::AttachGfxInUI(const std::string& kGfxName, engine::Transform* kParent,
                                 const Vector3& kPosition, const Vector3& kScale, const Vector3& kRotation,
                                 bool bAutoDesctory, double fDesctoryTime, bool IsAboveUI, float fPlaySpeed) {
  const int32_t id = AttachGfx(kGfxName, kParent, kPosition, kScale, kRotation, bAutoDesctory, fDesctoryTime,
                               static_cast<int32_t>(LC_Helper::Layer::LY_UI), fPlaySpeed);
  const auto* attached = IsAboveUI ? RD_GfxManager::Instance()->FindGfxAttachedData(id) : nullptr;
  if (attached) SetAboveUI(attached->m_kGfx, kParent);
  return id;
}

int32_t UI_Helper::AllocGfxUE(const std::string& kResName, const Vector3& kWorldPos, int32_t nEventParam,
                              const Vector3& Scale) {
  const Ref<RD_Gfx> gfx = Take(kResName);
  if (!gfx) return -1;
  gfx->SetISUIEffect(true);
  gfx->Init();
  for (const Ref<RD_GfxLayer_DynamicPatch>& digits :
       gfx->Owner()->GetAllBelow<RD_GfxLayer_DynamicPatch>(true))
    digits->SetExtParam(nEventParam, 10, 0);
  const double now = Now();
  gfx->Active(now, 0);

  engine::Transform& place = gfx->GetTransform();
  const Ref<SceneObject> node = LC_WorldManager::Instance()->m_kGFXNode;
  place.SetParent(node ? &node->GetTransform() : nullptr);
  place.SetLocalScale(Scale);
  const Ref<CA_GameCamera> cameras = GameMain::Instance()->m_kMainCamera;
  if (const Ref<engine::Camera> camera = cameras && cameras->Enabled() ? cameras->GetCurCamera() : nullptr)
    place.SetLocalRotation(camera->GetTransform().Rotation());
  place.SetLocalPosition(kWorldPos);
  gfx->Play(now + 0.01f, 1);
  return Register(gfx, true, now + 1, 1);
}

void UI_Helper::UnAttachGfx(int32_t iGfxID) {
  RD_GfxManager::Instance()->UnRegisterActiveGfx(iGfxID);
}

// ---------------------------------------------------------------- above screens

void UI_Helper::SetAboveUI(RD_Gfx* kGfx, engine::Transform* kParent, int32_t kLayerDelta) {
  const auto canvas = kGfx && kParent ? kParent->Owner()->GetAbove<engine::Canvas>() : nullptr;
  if (!canvas) return;

  const auto layers = kGfx->Owner()->GetAllBelow<RD_GfxLayer_Mesh>(true);
  const auto particles = kGfx->Owner()->GetAllBelow<engine::ParticleSystem>(true);

  std::vector<int32_t> orders;
  for (const auto& layer : layers) orders.push_back(layer->m_iOrderInLayer);
  for (const auto& renderer : particles) orders.push_back(renderer->SortingOrder());
  std::ranges::sort(orders, std::greater());
  const auto repeated = std::ranges::unique(orders);
  orders.erase(repeated.begin(), repeated.end());

  // The highest one comes first: effects are made to be seen the other way round here.
  const auto above = [&](int32_t order) {
    const auto place = std::ranges::find(orders, order) - orders.begin();
    return canvas->SortingOrder() + kLayerDelta + 1 + static_cast<int32_t>(place);
  };
  for (const auto& renderer : particles) renderer->SetSortingOrder(above(renderer->SortingOrder()));
  for (const auto& layer : layers) {
    layer->m_iOrderInLayer = above(layer->m_iOrderInLayer);
    layer->Init();
  }
}

void UI_Helper::SetCanvasSortingOrderDelta(engine::Canvas* tarCanvas, SceneObject* parentNode,
                                           int32_t delta) {
  const auto canvas = parentNode ? parentNode->GetAbove<engine::Canvas>() : nullptr;
  if (!canvas) return GS_GameLog::Log("Cant find parent canvas");
  if (tarCanvas) tarCanvas->SetSortingOrder(canvas->SortingOrder() + delta);
}
