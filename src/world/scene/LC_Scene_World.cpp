#include "world/scene/LC_Scene_World.h"

#include "app/GameMain.h"
#include "app/SM_Define.h"
#include "app/SM_Machine_Base.h"
#include "app/scenes/LC_SceneManager.h"
#include "engine/core/Class.h"
#include "engine/graphics/Atmosphere.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/ui/events/TapMeaning.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "net/NW_NetworkManager.h"
#include "protocol/March.h"
#include "protocol/Marches.h"
#include "protocol/Unit.h"
#include "render/audio/AD_AudioManager.h"
#include "render/camera/CA_GameCamera.h"
#include "render/effects/RD_Gfx.h"
#include "stores/player/AS_UserInfo.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/widgets/GesturesManager.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldStaticObjectManager.h"
#include "world/entries/LC_MoveCityProxy.h"
#include "world/entries/LC_WorldEntry_MainCity.h"
#include "world/marches/LC_GlobalActionManager.h"
#include "world/marches/LC_LineMat.h"
#include "world/scene/RD_WorldMap.h"
#include "world/scene/RD_WorldTileGrid.h"
#include "world/titles/UI_WorldEntryTitleBase.h"

using engine::Bind;
using engine::Ref;
using engine::SceneObject;
using enum CA_GameCamera::ControllerType;
using enum UT_PrefabPoolManager::PrefabType;

namespace {

// What is held only while the map is shown.
constexpr const char* atlases[] = {"ALLSprite", "Red_ALLSprite", "ALLSprite0"};
std::vector<std::string> Bundles() {
  const auto of = [](auto kind) { return AssetBundleManager::getPrefabPoolBundleName(kind); };
  return {of(PT_GFX_WORLD), of(PT_DECO), "allsprite.bd", "red_allsprite.bd", "allsprite0.bd", of(PT_SPRITE)};
}

// One that can't be opened isn't waited for.
bool AreBundlesOpen() {
  const AssetBundleManager& bundles = *AssetBundleManager::Instance();
  return !bundles.IsOpening() ||
         std::ranges::all_of(Bundles(), [&](const auto& name) { return bundles.GetLoadedAssetBundle(name); });
}

CA_GameCamera& GameCamera() {
  return *GameMain::Instance()->m_kMainCamera;
}

}  // namespace

void LC_Scene_World::OnInit() {
  engine::Scenes::Keep(*Owner());
  if (!m_kBigWorldMapRoot) m_kBigWorldMapRoot = &SceneObject::New("BigWorldMapRoot", &GetTransform());
  m_eSceneType = SceneType::ST_WORLD;

  UT_PrefabPoolManager& pools = *UT_PrefabPoolManager::Instance();
  engine::Transform* root = &m_kBigWorldMapRoot->GetTransform();
  const auto grid = pools.Alloc<SceneObject>(PT_TERRAIN, "WorldTileGrid", root);
  if (!grid) return;
  m_kWorldTileGrid = grid->Get<RD_WorldTileGrid>();
  if (const auto materials = m_kLineMat ? nullptr : pools.Alloc<SceneObject>(PT_TERRAIN, "Mat_Line", root))
    m_kLineMat = materials->Get<LC_LineMat>();
  m_kLayer2 = &SceneObject::New("Layer2", root);
  m_kLayer3 = &SceneObject::New("Layer3", root);
}

// ---------------------------------------------------------------- showing and hiding

void LC_Scene_World::ShowScene() {
  LC_SceneBase::ShowScene();
  engine::Tasks::End(m_kShowTask);
  m_kShowTask = GameMain::Instance()->RunTask(_show());
}

engine::Task LC_Scene_World::_show() {
  if (!std::exchange(m_bHoldsBundles, true))
    for (const std::string& name : Bundles()) AssetBundleManager::Instance()->LoadAssetBundle(name, false);
  if (!AreBundlesOpen()) {
    // The main screen asks for the world meanwhile. A hidden one is found only if it was found before.
    LC_SceneManager::Instance()->GetWorldScene();
    Owner()->SetActive(false);  // or marches would come before what they are drawn with
  }
  while (!AreBundlesOpen()) co_await engine::NextFrame();
  Owner()->SetActive(true);
  m_bHoldsAtlases = true;
  for (const char* atlas : atlases) UI_SpriteManager::Instance()->LoadAtlas(atlas);

  AD_AudioManager::Instance()->PlayBGM("bgm_worldmap", 1);
  m_bFollowMarchUnit = false;
  LC_GlobalActionManager::Instance()->ShowAllActions();
  if (m_kWorldMapVisibleData)
    m_kWorldMapVisibleData->Init(LC_Helper::ComputeWorldTile2DPos2(Store<AS_UserInfo>()->MainCityTileID()));
  GameCamera().SetCameraControllerType(CT_WORLD);
  GameMain::Instance()->m_kStateMachine_GameAPP->SetNextState(SM_Define::StateType_GameApp_Playing);
  FocusOnMainCity(true);
  const int32_t tile = std::exchange(m_iFinishCallbackTileId, 0);
  std::exchange(m_kSceneLoadFinishCallback, {})(tile);

  GesturesManager::Instance()->AddTapCallBack(Bind<&LC_Scene_World::OnTap>(this));
  GesturesManager::Instance()->AddDragCallBack(Bind<&LC_Scene_World::OnDrag>(this), false);
  ShowOrHideUIWorldTitles(true);
  ShowSunShine();
  for (const auto& [entry, view] : m_kEntryModelMap) {
    // What arrived between two scenes has not been applied.
    if (view->GetSimpleData() != entry->m_kSimpleDataInfo) view->RefreshSimpleData(entry->m_kSimpleDataInfo);
    if (auto* city = dynamic_cast<LC_WorldEntry_MainCity*>(view.Get())) city->RefreshEffect();
  }
  NW_NetworkManager::Instance()->TellNextFailure();  // rather than show an empty world without a word
  LC_WorldManager::Instance()->RequestServerList();
  LC_WorldStaticObjectManager::Instance()->InitPrefab();
}

void LC_Scene_World::HideScene() {
  engine::Tasks::End(m_kShowTask);
  _closePanels();
  Owner()->SetActive(false);
  LC_GlobalActionManager::Instance()->HideAllActions();
  _stopListening();
  if (isInSmallMap) _closeSmallMap();
  ShowOrHideUIWorldTitles(false);
  engine::Atmosphere::Current().hasFog = false;
  HideSunShine();
  for (const auto& [entry, view] : m_kEntryModelMap)
    if (auto* city = dynamic_cast<LC_WorldEntry_MainCity*>(view.Get())) city->HideEffect();
  if (m_kWorldMapVisibleData) m_kWorldMapVisibleData->UnInit();
  LC_WorldStaticObjectManager::Instance()->ClearPrefab();
  _releaseResources();
}

void LC_Scene_World::_closePanels() {
  CloseMapAction();
  OnPanelClickCancel();
}

void LC_Scene_World::_stopListening() {
  const Ref<GesturesManager> gestures = GesturesManager::Instance();
  if (!gestures) return;
  gestures->RemoveTapCallBack(Bind<&LC_Scene_World::OnTap>(this));
  gestures->RemoveDragCallBack(Bind<&LC_Scene_World::OnDrag>(this));
}

void LC_Scene_World::_releaseResources() {
  UT_PrefabPoolManager& pools = *UT_PrefabPoolManager::Instance();
  for (const auto kind : {PT_GFX_WORLD, PT_DECO, PT_SPRITE}) pools.ReleaseMemory(kind, true, true);
  pools.ReleaseMemory(PT_TERRAIN, true, false);  // the marker and the lines' materials stay
  if (std::exchange(m_bHoldsAtlases, false))
    for (const char* atlas : atlases) UI_SpriteManager::Instance()->UnLoadAtlas(atlas);
  if (std::exchange(m_bHoldsBundles, false))
    for (const std::string& name : Bundles()) AssetBundleManager::Instance()->UnloadAssetBundle(name, true);
}

void LC_Scene_World::ShowSmallMap() {
  _closePanels();
  isInSmallMap = true;
  HideSunShine();
  LC_GlobalActionManager::Instance()->HideAllActions();
  m_kBigWorldMapRoot->SetActive(false);
  GameCamera().SetCameraControllerType(CT_WORLDMAP);
  ShowOrHideUIWorldTitles(false);
  LoadSmallWorldMapVisibleData();
  m_kSmallWorldMapRoot->SetActive(true);
  GesturesManager::Instance()->RemoveTapCallBack(Bind<&LC_Scene_World::OnTap>(this));
}

void LC_Scene_World::HideSmallMap() {
  if (!isInSmallMap) return;  // by now the camera may be another scene's
  _closeSmallMap();
  ShowSunShine();
  GesturesManager::Instance()->RemoveTapCallBack(Bind<&LC_Scene_World::OnTap>(this));
  GesturesManager::Instance()->AddTapCallBack(Bind<&LC_Scene_World::OnTap>(this));
  GameCamera().SetCameraControllerType(CT_WORLD);
  ShowOrHideUIWorldTitles(true);
  LC_GlobalActionManager::Instance()->ShowAllActions();
}

void LC_Scene_World::_closeSmallMap() {
  isInSmallMap = false;
  m_kBigWorldMapRoot->SetActive(true);
  UnLoadSmallWorldMapVisibleData();
}

void LC_Scene_World::ShowOrHideUIWorldTitles(bool bShow) const {
  for (const auto& [entry, view] : m_kEntryModelMap)
    if (view->m_kUI_WorldEntryBaseTitle) view->m_kUI_WorldEntryBaseTitle->Owner()->SetActive(bShow);
}

void LC_Scene_World::ShowSunShine() {
  if (m_kSunshineGfx) return;
  m_kSunshineGfx =
      UI_Helper::AllocGFX("FX_UI_sunshine_01", UI_Manager::Instance()->m_kOverlayScreenUIRoot, 0, true);
}

void LC_Scene_World::HideSunShine() {
  UI_Helper::DeallocGFX(std::exchange(m_kSunshineGfx, nullptr));
}

// ---------------------------------------------------------------- where the player looks

void LC_Scene_World::FocusOnMainCity(bool bFast) {
  const int32_t tile = Store<AS_UserInfo>()->MainCityTileID();
  if (const Ref<CA_Controller_Base> camera = GameCamera().GetCameraController(CT_WORLD))
    camera->LookAt(LC_Helper::GetWorldTilePosition(tile), bFast);
  LC_WorldManager::Instance()->SetCenterTileID(tile);
}

void LC_Scene_World::UpdateCenterTile(const engine::Camera* kCamera) {
  if (!kCamera) return;
  const engine::Transform& eye = kCamera->GetTransform();
  const auto hit = engine::Physics::Cast({eye.Position(), eye.Forward()}, rayLength,
                                         1u << static_cast<int>(LC_Helper::Layer::LY_TERRAIN));
  if (const std::optional<int32_t> tile = hit ? _tileAt(hit->point) : std::nullopt)
    LC_WorldManager::Instance()->SetCenterTileID(*tile);
}

std::optional<int32_t> LC_Scene_World::_tileAt(const engine::Vector3& kPoint) {
  if (kPoint.x < 0 || kPoint.x > static_cast<float>(LC_Helper::WORLD_MAP_WIDTH) || kPoint.z < 0 ||
      kPoint.z > static_cast<float>(LC_Helper::WORLD_MAP_HEIGHT))
    return std::nullopt;
  return LC_Helper::ComputeWorldTileID(static_cast<int32_t>(kPoint.x), static_cast<int32_t>(kPoint.z));
}

void LC_Scene_World::OnStep() {
  if (isInSmallMap || LC_SceneManager::Instance()->GetCurrentShowSceneType() != SceneType::ST_WORLD) return;
  // The map may move on below a finger at rest.
  if (isDragingCity) _placeProxyUnder(engine::Input::Current().Pointer());
  if (_moveCityProxy && _fits() != _moveCityProxy->CanDrop()) _checkPlacement();  // others come and go
  if (m_bFollowMarchUnit) {
    const Ref<CA_Controller_Base> camera = GameCamera().GetCameraController();
    const auto march = LC_GlobalActionManager::Instance()->FindAction(m_iSelectGlobalActionID);
    // Nothing comes or goes until the player moves on.
    if (!camera || !march) return LC_WorldStaticObjectManager::Instance()->Draw();
    march->LookAtWorldLine(camera);
    m_bFollowMarchUnit = !Protocol::HidesLine(*march->m_kPB);  // not beyond where it settles
    UpdateCenterTile(GameCamera().GetWorldCamera());
  }
  LC_WorldStaticObjectManager::Instance()->DoUpdate();
  // Open, the menu takes the next tap on the ground.
  const bool hasMenu = bool(UI_Manager::Instance()->GetUISystem(menuScreen));
  engine::TapMeaning::Set(*GameCamera().GetWorldCamera()->Owner(), hasMenu ? "close the menu" : "");
}

engine::Material* LC_Scene_World::GetLineMat(int32_t speedLevel) const {
  if (!m_kLineMat) return nullptr;
  switch (speedLevel) {
    case 1:
      return m_kLineMat->m_kMatSpeedOne;
    case 2:
      return m_kLineMat->m_kMatSpeedTwo;
    case 4:
      return m_kLineMat->m_kMatSpeedFour;
    case 8:
      return m_kLineMat->m_kMatSpeedEight;
    default:
      return nullptr;
  }
}

void Describe(engine::Class<LC_Scene_World>& type) {
  using T = LC_Scene_World;
  using enum T::EnumMoveCityType;
  type.Base<LC_SceneBase>()
      .Scriptable()
      .Enum<Normal, LeagueMove, ServerMove>()
      .Field<&T::m_kWorldMapVisibleData>()
      .Field<&T::m_iGotoWorldTileID>()
      .Field<&T::_moveCityProxy>()
      .Field<&T::m_kMoveCityType>()
      .Field<&T::m_iSelectWorldTileID>("SelectWorldTileID")
      .Field<&T::m_ullSelectWorldEntryID>("SelectWorldEntryID")
      .Field<&T::m_iSelectGlobalActionID>("SelectGlobalActionID")
      .Field<&T::m_kMoveCityPos>("MoveCityPos")
      .Field<&T::m_uiLocalBuildEntry>("AddLocalBuildEntry")
      .Property<&T::CurMoveTileID, &T::SetCurMoveTileID>()
      .Property<&T::MoveCityState, &T::SetMoveCityState>()
      .Property<[](const T& scene) { return scene.isDragingCity; }>("isDragingCity")
      .Method<&T::SetFollowID>()
      .Method<&T::ClearFollowID>()
      .Method<&T::GetLineMat>()
      .Method<&T::ShowSunShine>()
      .Method<&T::HideSunShine>()
      .Method<&T::CloseMapAction>()
      .Method<&T::OnTap>()
      .Method<&T::OnDrag>()
      .Method<&T::UnSelectLastEntry>()
      .Method<&T::HideWorldTileGrid>()
      .Method<&T::FocusOnMainCity>()
      .Static<&T::RequestStartActionOnWorldTile>()
      .AllowNil()
      .Method<[](T& scene, const engine::Vector3& pos, std::optional<std::string> chooseEffectName) {
        scene.SetTileGridPos(pos, chooseEffectName.value_or(""));
      }>("SetTileGridPos")
      .Method<&T::OnPanelClickConfirm>()
      .Method<&T::OnPanelClickCancel>()
      .Method<&T::OpenMoveCityPanel>()
      .Method<&T::OpenLeagueMoveCityPanel>()
      .Method<&T::OpenServerMovePanel>()
      .Method<&T::RequestMoveCity>();
}
