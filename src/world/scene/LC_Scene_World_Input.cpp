// What taps and drags on the map select and open.
#include "app/GameMain.h"
#include "app/lua/LC_LuaHelper.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"
#include "net/NW_Request.h"
#include "protocol/March.h"
#include "protocol/Unit.h"
#include "render/audio/AD_AudioManager.h"
#include "render/camera/CA_GameCamera.h"
#include "stores/player/AS_UserInfo.h"
#include "ui/core/UI_Manager.h"
#include "util/LC_Helper.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/scene/LC_Scene_World.h"
#include "world/scene/RD_WorldTileGrid.h"
#include "world/titles/UI_WorldEntryTitleBase.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using enum Protocol::ActionType;

void LC_Scene_World::SetFollowID(uint64_t ulActionID) {
  m_iSelectGlobalActionID = ulActionID;
  m_bFollowMarchUnit = true;
}

void LC_Scene_World::ClearFollowID() {
  m_iSelectGlobalActionID = 0;
  m_bFollowMarchUnit = false;
}

void LC_Scene_World::OnDrag(const engine::DragGesture& kGesture) {
  if (kGesture.beganOnUi) return;
  m_bFollowMarchUnit = false;
  if (m_bMoveCityState)
    _dragProxy(kGesture);
  else
    UpdateCenterTile(GameMain::Instance()->m_kMainCamera->GetWorldCamera());
  CloseMapAction();
}

// The entry whose title is drawn there, in front of all models. Titles face the camera.
static Ref<LC_WorldEntryBase> TitledAt(engine::Vector2 kPoint) {
  const Ref<engine::Camera> camera = GameMain::Instance()->m_kMainCamera->GetCurCamera();
  const engine::Ray ray = camera->ScreenRay(kPoint);
  const auto model = engine::Physics::Cast(ray, engine::Physics::unlimited,
                                           1u << static_cast<int>(LC_Helper::Layer::LY_STATIC_OBSTACLE));
  float nearest = model ? model->distance : engine::Physics::unlimited;
  Ref<LC_WorldEntryBase> entry;
  for (const auto& title : engine::Scenes::FindAll<UI_WorldEntryTitleBase>())
    for (const auto& plate : title->Owner()->GetAllBelow<engine::SpriteRenderer>()) {
      const auto onScreen = [&](const Vector3& corner) {
        return engine::Vector2(camera->WorldToScreen(plate->GetTransform().ToWorld(corner)));
      };
      const engine::Vector2 low = onScreen(plate->LocalBounds().Low());
      const engine::Vector2 size = onScreen(plate->LocalBounds().High()) - low;
      const float distance = Dot(plate->GetTransform().Position() - ray.origin, ray.direction);
      if (!plate->GetSprite() || distance > nearest ||
          !engine::Rect{low.x, low.y, size.x, size.y}.Contains(kPoint))
        continue;
      nearest = distance;
      entry = title->Owner()->GetAbove<LC_WorldEntryBase>();
    }
  return entry;
}

void LC_Scene_World::OnTap(const engine::TapGesture& kGesture) {
  m_iGotoWorldTileID = 0;
  m_bFollowMarchUnit = false;
  if (m_bMoveCityState) {
    if (!IsOnProxy(kGesture)) OnPanelClickCancel();
    return;
  }
  m_ullSelectWorldEntryID = 0;
  // Before the menu closes, which has hidden its entry's title.
  const Ref<LC_WorldEntryBase> titled = TitledAt(kGesture.position);
  const bool hadMenu = CloseMapAction();
  if (titled && !titled->IsPutAway()) return _tell(*titled->Owner(), kGesture);
  if (kGesture.picked) return _tapObject(kGesture);

  const std::optional<Vector3> point = hadMenu ? std::nullopt : _pointUnder(kGesture.position);
  if (!point) return;
  const int32_t tile = _tileAt(*point).value_or(-1);
  const Ref<LC_WorldEntryBase> entry = LC_WorldManager::Instance()->GetWorldEntryDataByTileID(tile);
  if (entry && !entry->IsPutAway())
    return _tell(*entry->Owner(), kGesture);  // its model doesn't fill its tile
  _pickTerrain(*point);
  constexpr int32_t tapSound = 178;
  AD_AudioManager::Instance()->PlaySFX(tapSound);
}

void LC_Scene_World::_tapObject(const engine::TapGesture& kGesture) {
  for (const engine::Transform* each = &kGesture.picked->GetTransform(); each; each = each->Parent())
    if (each->Get<IGestureTap>()) return _tell(*each->Owner(), kGesture);
}

void LC_Scene_World::_tell(const engine::SceneObject& kObject, const engine::TapGesture& kGesture) {
  if (const auto entry = kObject.Get<LC_WorldEntryBase>())
    SetTileGridPos(kObject.GetTransform().Position(), entry->GetChooseEffect());
  for (const Ref<IGestureTap>& listener : kObject.GetAll<IGestureTap>())
    if (listener) listener->OnTap(kGesture);
}

std::optional<Vector3> LC_Scene_World::_pointUnder(engine::Vector2 kScreenPoint) {
  const engine::Ray ray = GameMain::Instance()->m_kMainCamera->GetCurCamera()->ScreenRay(kScreenPoint);
  const auto hit =
      engine::Physics::Cast(ray, rayLength, 1u << static_cast<int>(LC_Helper::Layer::LY_TERRAIN));
  return hit ? std::optional(hit->point) : std::nullopt;
}

void LC_Scene_World::_pickTerrain(const Vector3& kPoint) {
  const std::optional<int32_t> tile = _tileAt(kPoint);
  if (!tile) return;
  m_iSelectWorldTileID = *tile;
  SetTileGridPos({std::floor(kPoint.x) + 0.5f, 0, std::floor(kPoint.z) + 0.5f}, "");

  const auto offer = [&](auto... actions) {
    LC_LuaHelper::CallMapAction(0, *tile, {static_cast<int32_t>(actions)...}, 0, false,
                                m_kWorldTileGrid ? m_kWorldTileGrid->Owner() : nullptr);
  };
  const LC_WorldManager& world = *LC_WorldManager::Instance();
  const bool isObstacle = world.m_kMapTile.CheckTileIsObstacle(*tile);
  if (!world.IsInMyServer()) {
    if (!isObstacle) offer(AT_WORLDMAP_MOVE_SERVER);
  } else if (isObstacle) {
    offer(AT_WORLDMAP_MOVEMAINCITY);
  } else if (OpenCityWarPanel(*tile, 0)) {
    ClearFollowID();
  } else {
    offer(AT_WORLDMAP_MOVEMAINCITY, AT_WORLDMAP_BESTATIONED);
  }
}

bool LC_Scene_World::OpenCityWarPanel(int32_t iTileID, uint64_t ulStationEntryID) {
  uint64_t entry = 0, targetType = 0, tile = 0, city = 0, centerCount = 1;
  if (!LC_WorldManager::Instance()->CheckIsInCityWarArea(iTileID, entry, targetType, tile, city, centerCount,
                                                         ulStationEntryID))
    return false;
  LC_LuaHelper::OpenScreenWith("UI_SYSTEM_BIGMAP_CITY_WAR",
                               {entry, targetType, tile, city, ulStationEntryID, centerCount});
  return true;
}

void LC_Scene_World::SetTileGridPos(const Vector3& pos, const std::string& chooseEffectName) {
  if (!m_kWorldTileGrid) return;
  m_kWorldTileGrid->GetTransform().SetPosition({pos.x, 0, pos.z});
  m_kWorldTileGrid->Show(chooseEffectName);
}

void LC_Scene_World::HideWorldTileGrid() {
  if (m_kWorldTileGrid) m_kWorldTileGrid->Hide();
}

bool LC_Scene_World::CloseMapAction() {
  if (!UI_Manager::Instance()->GetUISystem(menuScreen)) return false;
  UI_Manager::Instance()->UnLoadUISystem(menuScreen);
  HideWorldTileGrid();
  return true;
}

void LC_Scene_World::RequestStartActionOnWorldTile(int32_t iWorldTileID, Protocol::ActionType eActionType,
                                                   std::shared_ptr<Protocol::ST_UnitAsset_PB> kAsset,
                                                   NW_Task::CallBack callback) {
  NW_Request::Send("actionstart",
                   {NW_Param::UInt("actiontype", eActionType),
                    NW_Param::UInt("startid", Store<AS_UserInfo>()->MainCityTileID()),
                    NW_Param::UInt("endid", iWorldTileID), NW_Param::Message("asset", std::move(kAsset))},
                   std::move(callback));
}
