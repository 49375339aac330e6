#include "world/overview/LC_SmallWorldMapController.h"

#include "app/GameMain.h"
#include "app/scenes/LC_SceneBase.h"
#include "app/scenes/LC_SceneManager.h"
#include "engine/core/Class.h"
#include "engine/graphics/Camera.h"
#include "engine/physics/Physics.h"
#include "render/camera/CA_GameCamera.h"
#include "ui/core/UI_Manager.h"
#include "ui/widgets/GesturesManager.h"
#include "util/LC_Helper.h"
#include "world/overview/SmallWorldMapItems.h"

using engine::Vector3;

engine::Ref<LC_SceneBase> LC_SmallWorldMapController::Scene() {
  const auto scenes = LC_SceneManager::Instance();
  const SceneType shown = scenes->GetCurrentShowSceneType();
  return shown == SceneType::ST_MAIN_CITY || shown == SceneType::ST_WORLD ? scenes->GetScene(shown) : nullptr;
}

void LC_SmallWorldMapController::CloseOverview() {
  const auto screens = UI_Manager::Instance();
  if (screens && screens->IsUIOpened("UI_SYSTEM_WORLDMAP")) return ReturnToMainScreen();
  if (const auto scene = Scene()) scene->HideSmallMap();  // a script has shown it alone
}

void LC_SmallWorldMapController::ReturnToMainScreen() {
  if (const auto scene = Scene()) scene->HideSmallMap();
  const auto screens = UI_Manager::Instance();
  for (const char* screen : {"UI_SYSTEM_LEAGUE_CITY_WAR", "UI_SYSTEM_ACTIVITY_REVIEW_CITY_WAR",
                             "UI_SYSTEM_ACTIVITY", "UI_SYSTEM_LEAGUE", "UI_SYSTEM_WORLDMAP"})
    if (screens->IsUIOpened(screen)) screens->UnLoadUISystem(screen);
  screens->ShowSystemUI("UI_SYSTEM_MAINCITYUI");
}

void LC_SmallWorldMapController::ShowWorldAt(int32_t iTileID) {
  const auto scenes = LC_SceneManager::Instance();
  if (scenes->GetCurrentShowSceneType() == SceneType::ST_WORLD)
    LC_Helper::GoToPos(iTileID);
  else
    scenes->ShowScene(SceneType::ST_WORLD, iTileID);
}

void LC_SmallWorldMapController::OnStarted() {
  const auto scene = Scene();
  if (!scene) return;
  m_kBoundLeftBottom = scene->m_kSmallMapLeftBottom;
  m_kBoundRightTop = scene->m_kSmallMapRightTop;
}

void LC_SmallWorldMapController::OnEnabled() {
  if (const auto gestures = GesturesManager::Instance())
    gestures->AddTapCallBack(engine::Bind<&LC_SmallWorldMapController::OnTap>(this));
}

void LC_SmallWorldMapController::OnDisabled() {
  if (const auto gestures = GesturesManager::Instance())
    gestures->RemoveTapCallBack(engine::Bind<&LC_SmallWorldMapController::OnTap>(this));
}

// Along one axis of a map that is so many units and tiles long.
static int32_t TileAt(float offset, float extent, int32_t tiles) {
  return static_cast<int32_t>((offset - extent * 0.5f) * static_cast<float>(tiles) / extent +
                              static_cast<float>(tiles / 2));
}

void LC_SmallWorldMapController::OnTap(const engine::TapGesture& gesture) {
  if (gesture.duration > 0.3f || !gesture.picked || !m_kBoundLeftBottom || !m_kBoundRightTop) return;
  if (const auto item = gesture.picked->GetAbove<LC_SmallWorldMapItemBase>()) return item->OnTap(gesture);

  const engine::Ray ray = GameMain::Instance()->m_kMainCamera->GetCurCamera()->ScreenRay(gesture.position);
  const auto hit = engine::Physics::Cast(ray, 1000, ~0u);
  if (!hit) return;
  const Vector3 point = hit->point, low = m_kBoundLeftBottom->Position(), high = m_kBoundRightTop->Position();
  if (point.x < low.x || point.x > high.x || point.z < low.z || point.z > high.z) return;

  const Vector3 span = m_kBoundRightTop->LocalPosition() - m_kBoundLeftBottom->LocalPosition();
  if (span.x == 0 || span.z == 0) return;
  const int32_t tile =
      LC_Helper::ComputeWorldTileID(TileAt(point.x - low.x, std::abs(span.z), LC_Helper::WORLD_MAP_WIDTH),
                                    TileAt(point.z - low.z, std::abs(span.x), LC_Helper::WORLD_MAP_HEIGHT));
  ReturnToMainScreen();
  if (Scene()) ShowWorldAt(tile);
}

void Describe(engine::Class<LC_SmallWorldMapController>& type) {
  type.Base<engine::Behaviour>();
}
