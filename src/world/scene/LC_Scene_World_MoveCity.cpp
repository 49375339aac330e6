// The player drags a ghost of his city to where it is to move.
#include "app/GameMain.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "config/LC_DBManager.h"
#include "engine/core/Log.h"
#include "net/NW_Request.h"
#include "render/camera/CA_GameCamera.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/social/AS_League.h"
#include "ui/lua/ScreenScript.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldStaticObjectManager.h"
#include "world/entries/LC_MoveCityProxy.h"
#include "world/scene/CA_Controller_World.h"
#include "world/scene/LC_Scene_World.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using enum UT_PrefabPoolManager::PrefabType;

namespace {

constexpr const char* confirmPanel = "UI_SYSTEM_MOVE_CITY_CONFIRM";

const CF_WorldEntryConfig::DataEntry* RowOfMyCity() {
  constexpr int32_t mainCity = 100;
  const int32_t level = Store<AS_Building>()->GetMainCityLevel();
  for (const auto& row : LC_DBManager::Instance()->m_kCSVWorldEntryConfig->m_kDataEntryTable)
    if (row.EntryType == mainCity && row.EntryLevel == level) return &row;
  return nullptr;
}

// None while another camera is in use.
CA_Controller_World* WorldCamera() {
  return dynamic_cast<CA_Controller_World*>(GameMain::Instance()->GetMainCameraCtrl().Get());
}

// Towards the edges of the screen that the point is near to. The camera looks along the world's diagonal.
Vector3 EdgeDirection(Vector2 point, Vector2 screen) {
  const auto side = [](float at, float size) {
    return at < 0.1f * size ? -1.0f : at > 0.9f * size ? 1.0f : 0;
  };
  return Vector3(1, 0, -1) * side(point.x, screen.x) + Vector3(1, 0, 1) * side(point.y, screen.y);
}

}  // namespace

void LC_Scene_World::_beginMove(EnumMoveCityType eType) {
  m_kMoveCityType = eType;
  SetMoveCityState(true);
}

void LC_Scene_World::SetMoveCityState(bool bState) {
  m_bMoveCityState = bState && (_moveCityProxy || _createProxy());
  if (!m_bMoveCityState) return _endMove();
  SetCurMoveTileID(m_iSelectWorldTileID);
  _moveCityProxy->SetMovingState(true);
  _attachConfirmPanel();
}

bool LC_Scene_World::_createProxy() {
  UT_PrefabPoolManager& pools = *UT_PrefabPoolManager::Instance();
  const auto* row = RowOfMyCity();
  const auto object = row && m_kLayer2 ? pools.Alloc<SceneObject>(PT_MODEL, "WorldEntry_MoveCityProxy",
                                                                  &m_kLayer2->GetTransform())
                                       : nullptr;
  _moveCityProxy = object ? object->Get<LC_MoveCityProxy>() : nullptr;
  if (!_moveCityProxy) {
    pools.Dealloc(PT_MODEL, object);
    engine::Log::Error("Can't move the city: there is no proxy for its level");
    return false;
  }
  object->SetLayer("StaticObstacles");
  _moveCityProxy->m_kWorldEntryConfig = row;
  _moveCityProxy->ProxyLoadMesh();
  return true;
}

void LC_Scene_World::_endMove() {
  const Ref<LC_MoveCityProxy> proxy = std::exchange(_moveCityProxy, nullptr);
  if (!proxy) return;
  _stopDraggingProxy();
  UI_Manager::Instance()->UnLoadUISystem(confirmPanel);
  proxy->ProxyUnloadMesh();
  UT_PrefabPoolManager::Instance()->Dealloc(PT_MODEL, proxy->Owner());
}

void LC_Scene_World::_attachConfirmPanel() {
  UI_Manager& screens = *UI_Manager::Instance();
  if (!screens.GetUISystem(confirmPanel)) screens.LoadUISystem(confirmPanel);
  const Ref<SceneObject> panel = screens.GetUISystem(confirmPanel);
  if (!panel || !_moveCityProxy) return;
  panel->Get<UI_Utility_FollowTransform>()->SetTargetTransform(_moveCityProxy->GetDummyPointBottom());
  const Vector2 tile = LC_Helper::ComputeWorldTile2DPos2(curMoveTileID);
  ScreenScript::Call(confirmPanel, "SetTargetPos", 1, tile.x, tile.y, static_cast<int32_t>(m_kMoveCityType));
  _checkPlacement();
}

void LC_Scene_World::SetCurMoveTileID(int32_t iTileID) {
  curMoveTileID = iTileID;
  if (_moveCityProxy) _moveCityProxy->ResetPosition(iTileID);
  _checkPlacement();
}

bool LC_Scene_World::_fits() const {
  const CF_WorldEntryConfig::DataEntry& row = *_moveCityProxy->m_kWorldEntryConfig;
  if (LC_WorldManager::Instance()->CheckTileIsToken(curMoveTileID, row.Width, row.Height, false, false))
    return false;
  return m_kMoveCityType != EnumMoveCityType::LeagueMove ||
         std::ranges::any_of(Store<AS_League>()->GetOwnCities(), [this](uint32_t city) {
           return LC_WorldStaticObjectManager::Instance()->CheckIsInCityTerritory(city, curMoveTileID);
         });
}

void LC_Scene_World::_checkPlacement() {
  if (!_moveCityProxy) return;
  const bool fits = _fits();
  _moveCityProxy->SetCanDrop(fits);
  ScreenScript::Call(confirmPanel, "SetConfirmBtnInteractive", fits);
}

// ---------------------------------------------------------------- dragging

bool LC_Scene_World::IsOnProxy(const engine::Gesture& kGesture) const {
  return _moveCityProxy && kGesture.picked &&
         kGesture.picked->GetTransform().IsBelow(&_moveCityProxy->GetTransform());
}

void LC_Scene_World::_dragProxy(const engine::DragGesture& kGesture) {
  CA_Controller_World* camera = WorldCamera();
  if (!camera) return;
  if (kGesture.phase == engine::GesturePhase::Ended) return _stopDraggingProxy();
  if (kGesture.phase == engine::GesturePhase::Started) {
    isDragingCity = IsOnProxy(kGesture);
    if (isDragingCity) camera->DisableMove();
    return;
  }
  if (!isDragingCity) return;
  _placeProxyUnder(kGesture.position);
  camera->m_kBorderCameraScrollDir =
      EdgeDirection(kGesture.position, camera->CachedCamera()->PixelArea().Size());
}

void LC_Scene_World::_placeProxyUnder(Vector2 kScreenPoint) {
  const std::optional<Vector3> point = _pointUnder(kScreenPoint);
  if (!point) return;
  const int32_t tile = LC_Helper::ComputeWorldTileID(
      std::clamp(static_cast<int32_t>(point->x), 0, LC_Helper::WORLD_MAP_WIDTH - 1),
      std::clamp(static_cast<int32_t>(point->z), 0, LC_Helper::WORLD_MAP_HEIGHT - 1));
  if (tile != curMoveTileID) SetCurMoveTileID(tile);
}

void LC_Scene_World::_stopDraggingProxy() {
  isDragingCity = false;
  CA_Controller_World* camera = WorldCamera();
  if (!camera) return;
  camera->EnableMove();
  camera->m_kBorderCameraScrollDir = {};
}

// ---------------------------------------------------------------- the decision

void LC_Scene_World::OnPanelClickConfirm() {
  RequestMoveCity();
  SetMoveCityState(false);
}

void LC_Scene_World::OnPanelClickCancel() {
  SetMoveCityState(false);
  SetCurMoveTileID(Store<AS_UserInfo>()->MainCityTileID());
}

void LC_Scene_World::RequestMoveCity() const {
  if (!LC_SceneManager::Instance()->GetScene(SceneType::ST_WORLD)) return;
  const Vector2 tile = LC_Helper::ComputeWorldTile2DPos2(curMoveTileID);
  NW_Request::Send(m_kMoveCityType == EnumMoveCityType::LeagueMove ? "leaguemovecity" : "movecity",
                   {NW_Param::UInt("x", tile.x), NW_Param::UInt("y", tile.y)});
}
