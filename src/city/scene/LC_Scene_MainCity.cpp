#include "city/scene/LC_Scene_MainCity.h"

#include "app/GameMain.h"
#include "app/SM_Define.h"
#include "app/SM_Machine_Base.h"
#include "app/devtools/ProfilerFactory.h"
#include "app/time/UT_TimeManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/events/LC_MainCityEventObject.h"
#include "city/ground/CityMaze.h"
#include "city/ground/LC_Scene_MainCityPlane.h"
#include "city/ground/NavigationGrid.h"
#include "city/scene/CA_Controller_MainCity.h"
#include "city/statues/LC_StatueObject.h"
#include "city/troops/RegroupManager.h"
#include "engine/graphics/Material.h"
#include "protocol/City.h"
#include "render/audio/AD_AudioManager.h"
#include "render/camera/CA_GameCamera.h"
#include "render/effects/RD_Gfx.h"
#include "stores/army/AS_Unit.h"
#include "stores/city/AS_LocalAction.h"
#include "stores/city/AS_MainCityEvent.h"
#include "stores/city/AS_Statue.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/widgets/GesturesManager.h"
#include "world/alliance/LC_LeagueBoxManager.h"
#include "world/alliance/LC_LeagueBoxObject.h"

using engine::Bind;
using engine::Ref;
using engine::SceneObject;
using ControllerType = CA_GameCamera::ControllerType;
using City = LC_Scene_MainCity;

namespace {

constexpr float gridMillisecondsPerFrame = 4;

template <class F>
void Timed(const std::string& name, F step) {
  const ProfilerScope scope("SceneManager::ShowScene::" + name);
  step();
}

void UseCamera(ControllerType type) {
  GameMain::Instance()->m_kMainCamera->SetCameraControllerType(type);
}

void ShowWorldTitles(bool show) {
  if (const auto root = UI_Manager::Instance()->m_kWorldScreenUIRoot_MainCity())
    root->Owner()->SetActive(show);
}

void OfferVipPopup() {
  if (!GameMain::Instance()->m_bShowVipPopup) return;
  const Ref<SceneObject> mainScreen = UI_Manager::Instance()->GetUISystem("UI_SYSTEM_MAINCITYUI");
  if (mainScreen && mainScreen->ActiveSelf()) UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_VIP_POPUP");
}

// Mines, roads and decorations are too many to be named.
bool HasName(const LC_Building_Base& building) {
  using enum Protocol::BuildingType;
  if (!building.pro_BuildingConfig()) return false;
  const auto type = static_cast<Protocol::BuildingType>(building.pro_BuildingConfig()->Type);
  return type != BT_MINE && type != BT_ROAD && type != BT_DECORATION;
}

}  // namespace

LC_Scene_MainCity::LC_Scene_MainCity()
    : m_kMaze(std::make_shared<CityMaze>()), m_kPlane(std::make_unique<LC_Scene_MainCityPlane>()) {}

LC_Scene_MainCity::~LC_Scene_MainCity() = default;

void LC_Scene_MainCity::OnInit() {
  m_eSceneType = SceneType::ST_MAIN_CITY;
  m_kMaze->LoadMazeData();
  engine::Transform& node = m_kMainCityNode->GetTransform();
  m_kPlane->Init(m_kPlaneMaterial, &node);
  if (const auto flag = node.Child("UnitFlagPoint")) m_UnitFlagPos = flag->Position();
  if (m_kGrid && !m_kGrid->m_bAutomaticInitialization) m_kGrid->Initialize(gridMillisecondsPerFrame, {});
}

void LC_Scene_MainCity::OnUnInit() {
  _followStores(false);
  if (const auto gestures = GesturesManager::Instance())
    gestures->RemoveDragCallBack(Bind<&City::_showTitlesWhileDragged>(this));
  m_kSmallWorldMapRoot = nullptr;
}

void LC_Scene_MainCity::ShowScene() {
  const ProfilerScope scope("SceneManager::ShowScene");
  LC_SceneBase::ShowScene();
  m_kMainCityNode->SetActive(true);
  Owner()->SetActive(true);
  _makeRoots();
  Timed("PlayBGM", [] { AD_AudioManager::Instance()->PlayBGM("bgm_city", 2); });
  GameMain::Instance()->m_kStateMachine_GameAPP->SetNextState(SM_Define::StateType_GameApp_Playing);

  const Ref<GesturesManager> gestures = GesturesManager::Instance();
  gestures->AddTapCallBack(Bind<&City::OnTap>(this));
  gestures->AddDragCallBack(Bind<&City::_showTitlesWhileDragged>(this), false);
  gestures->AddDragCallBack(Bind<&City::OnDrag>(this), false);  // called first: it may take hold of an object
  gestures->AddLongPressCallBack(Bind<&City::OnLongPress>(this));
  _followStores(true);

  Timed("OnBuildingChange", [this] { OnBuildingChange(); });
  _refreshCityEventObjectView();
  refreshStatue();
  Store<AS_LocalAction>()->ShowAllActions();
  Timed("BuildingTitle", [this] { _showUI(); });
  Timed("RefreshRegroupSprite", [this] { _refreshTroops(); });
  ShowWorldTitles(true);
  Timed("InitGfx", [this] { _startSceneGfx(); });
  if (!sunshineGfx)
    sunshineGfx =
        UI_Helper::AllocGFX("FX_UI_sunshine_01", UI_Manager::Instance()->m_kOverlayScreenUIRoot, 0, false);
  Timed("RefreshAllSprite", [] { RegroupManager::Instance()->RefreshAllSprite(); });
  OfferVipPopup();

  UseCamera(ControllerType::CT_MAINCITY);
  LookAtMainBuilding();
  LC_BeginnerTutorialManager::Instance()->ForceUpdateLogic(UT_TimeManager::Instance()->GetProcessTime());
  reshowRD.RaiseGuarded();
}

void LC_Scene_MainCity::HideScene() {
  Owner()->SetActive(false);
  Store<AS_LocalAction>()->HideAllActions();
  const Ref<GesturesManager> gestures = GesturesManager::Instance();
  gestures->RemoveTapCallBack(Bind<&City::OnTap>(this));
  gestures->RemoveDragCallBack(Bind<&City::OnDrag>(this));
  gestures->RemoveDragCallBack(Bind<&City::_showTitlesWhileDragged>(this));
  _followStores(false);
  _letGo();
  _hideUI();
  RegroupManager::Instance()->OnSceneHide();
  UI_Helper::DeallocGFX(std::exchange(sunshineGfx, {}));
  ShowWorldTitles(false);
}

void LC_Scene_MainCity::_letGo() {
  // The end of a drag that is under way won't be heard any more.
  if (_selectMovableCityObject || !CanMoveCamera({})) _endDrag();
  OnPanelClickCancel();
  OnRoadPanelClickCancel();
  SetCurSelectCityObject(nullptr);
}

void LC_Scene_MainCity::OnLateStep() {
  refreshPanelPosition();
  _refreshRoadPanelPosition();
}

void LC_Scene_MainCity::_makeRoots() {
  m_SceneRoot = m_kMainCityNode;
  const auto make = [this](const char* name) {
    return &SceneObject::New(name, pro_SceneRoot()).GetTransform();
  };
  if (!m_kBuildingRoot) {
    m_kBuildingRoot = make("BuildingRoot");
    LC_LeagueBoxManager::Instance()->SetModelParent(m_kBuildingRoot);
  }
  if (!m_kStatueRoot) m_kStatueRoot = make("StatueRoot");
  if (!m_kEventObjectRoot) m_kEventObjectRoot = make("EventObjectRoot");
}

Ref<engine::Transform> LC_Scene_MainCity::pro_SceneRoot() const {
  return m_SceneRoot ? &m_SceneRoot->GetTransform() : nullptr;
}

void LC_Scene_MainCity::_followStores(bool follow) {
  const std::pair<AS_Base*, AS_Base::Listener> listeners[] = {
      {Store<AS_Building>(), Bind<&City::OnBuildingChange>(this)},
      {Store<AS_MainCityEvent>(), Bind<&City::_refreshCityEventObjectView>(this)},
      {Store<AS_Statue>(), Bind<&City::refreshStatue>(this)},
      {Store<AS_Unit>(), Bind<&City::_refreshTroops>(this)}};
  for (const auto& [store, listener] : listeners) {
    if (!store) continue;
    if (follow)
      store->AddNotify(listener);
    else
      store->RemoveNotify(listener);
  }
}

void LC_Scene_MainCity::_refreshTroops() {
  RegroupManager::Instance()->RefreshRegroupSprite();
}

void LC_Scene_MainCity::SetLaeagueBoxMap(std::shared_ptr<const LeagueBoxMap> boxMap) {
  m_kLeagueBoxObjectMap = boxMap ? std::move(boxMap) : std::make_shared<LeagueBoxMap>();
}

void LC_Scene_MainCity::_setObstacles(Footprints& kept, Footprints present) {
  m_kMaze->RefreshObstacle(present, kept);
  if (present != kept) IsPathDirty = true;
  kept = std::move(present);
  // Where the player holds something, the ground may be taken now, or free.
  refreshPanelBtnState();
  _refreshRoadPanelBtnState();
}

// ---------------------------------------------------------------- the camera

void LC_Scene_MainCity::_lookAt(const engine::Vector3& point) {
  if (const auto camera = CA_Controller_MainCity::OfGame()) camera->LookAt(point, false);
}

// ---------------------------------------------------------------- the small map

void LC_Scene_MainCity::ShowSmallMap() {
  if (m_bSmallMapVisable) return;
  _letGo();
  LoadSmallWorldMapVisibleData();
  UseCamera(ControllerType::CT_WORLDMAP);
  m_kSmallWorldMapRoot->SetActive(true);
  _hideUI();
  m_kMainCityNode->SetActive(false);
  GesturesManager::Instance()->RemoveTapCallBack(Bind<&City::OnTap>(this));
  m_bSmallMapVisable = true;
}

void LC_Scene_MainCity::HideSmallMap() {
  if (!m_bSmallMapVisable) return;
  GesturesManager::Instance()->AddTapCallBack(Bind<&City::OnTap>(this));
  UseCamera(ControllerType::CT_MAINCITY);
  m_kMainCityNode->SetActive(true);
  _showUI();
  if (m_kSmallWorldMapRoot) m_kSmallWorldMapRoot->SetActive(false);
  UnLoadSmallWorldMapVisibleData();
  m_bSmallMapVisable = false;
}

bool LC_Scene_MainCity::IsInView() const {
  return m_kMainCityNode && m_kMainCityNode->ActiveInHierarchy();
}

bool LC_Scene_MainCity::InSmallWorldMap() const {
  return m_kSmallWorldMapRoot && m_kSmallWorldMapRoot->ActiveSelf();
}

bool LC_Scene_MainCity::IsShowSmallMap() const {
  return m_kSmallWorldMapRoot && m_kSmallWorldMapRoot->ActiveInHierarchy();
}

// ---------------------------------------------------------------- what floats over the city

void LC_Scene_MainCity::_showUI() {
  _enableTitles(true);
  for (const auto& [id, building] : m_kBuildingList) {
    building->ShowProgress();
    // Setting them anew starts their effects again.
    building->SetCurBuildingEffect(building->CurBuildingEffect());
    building->SetIsInWorking(building->IsInWorking());
  }
  if (const auto jobs = Store<AS_LocalAction>()) jobs->ShowAllActions();
}

void LC_Scene_MainCity::_hideUI() {
  _enableTitles(false);
  for (const auto& [id, building] : m_kBuildingList) building->HideProgress();
  if (const auto jobs = Store<AS_LocalAction>()) jobs->HideAllActions();
}

void LC_Scene_MainCity::_enableTitles(bool enable) {
  const auto switchAll = [enable](const auto& objects) {
    for (const auto& [id, object] : objects) enable ? object->EnableAllTitle() : object->DisableAllTitle();
  };
  switchAll(m_kBuildingList);
  switchAll(statueObjectDic);
  switchAll(CityEventObjectDic);
  for (const auto& [id, box] : *m_kLeagueBoxObjectMap)
    if (box) box->ShowUITitle(enable);
}

void LC_Scene_MainCity::ShowBuildTitle() {
  if (!IsInView()) return;
  for (const auto& [id, building] : m_kBuildingList)
    if (HasName(*building)) building->ShowTitle();
  for (const auto& [id, statue] : statueObjectDic) statue->ShowTitle();
}

void LC_Scene_MainCity::HideBuildTitle() {
  for (const auto& [id, building] : m_kBuildingList) building->HideTitle();
  for (const auto& [id, statue] : statueObjectDic) statue->HideTitle();
}

void LC_Scene_MainCity::_showTitlesWhileDragged(const engine::DragGesture& gesture) {
  if (gesture.beganOnUi) return;
  // Names that were shown are always hidden, even if the finger has taken hold of a building since.
  if (gesture.phase == engine::GesturePhase::Ended) return HideBuildTitle();
  const bool holdsObject = _selectMovableCityObject || !CanMoveCamera({});
  if (gesture.phase == engine::GesturePhase::Started && !holdsObject) ShowBuildTitle();
}
