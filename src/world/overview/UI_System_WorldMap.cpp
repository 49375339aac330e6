#include "world/overview/UI_System_WorldMap.h"

#include "app/GameMain.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneBase.h"
#include "app/time/UT_TextTimer.h"
#include "app/time/UT_TimeManager.h"
#include "config/LC_DBManager.h"
#include "config/Tables.h"
#include "config/cells/Player.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/graphics/Renderer.h"
#include "engine/timeline/Sequence.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/ScrollView.h"
#include "net/NW_Request.h"
#include "protocol/Times.h"
#include "protocol/War.h"
#include "protocol/World.h"
#include "render/camera/CA_Controller_Base.h"
#include "render/camera/CA_GameCamera.h"
#include "render/effects/RD_Gfx.h"
#include "stores/LC_UserInfoManager.h"
#include "stores/player/AS_Statics.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/social/AS_League.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/core/UI_TipManager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"
#include "world/data/LC_WorldStaticObjectManager.h"
#include "world/overview/LC_SmallWorldMapController.h"
#include "world/overview/SmallWorldMapItems.h"
#include "world/overview/UI_Component_WorldMap_Location.h"

using engine::Color;
using engine::SceneObject;

// Rows of GameConfig.
static constexpr int32_t resourceTexture = 43, secondsUntilDomination = 220;

// ---------------------------------------------------------------- opening and closing

void UI_System_WorldMap::OnStarted() {
  m_bPageOpen = true;
  LC_WorldManager::Instance()->RequestServerList();
  if (const auto scene = LC_SmallWorldMapController::Scene()) m_kScene = scene;
  if (!m_kScene) return engine::Log::Error("World map ui must be in world scene.");
  m_kScene->ShowSmallMap();

  _setToggleLook(Allies, m_bAllyPosShow);
  _setToggleLook(Resources, false);
  if (m_kScrollRect) m_kScrollRect->Changed.Add(engine::Bind<&UI_System_WorldMap::OnMapScroll>(this));
  LoadLocation();
  _loadCityModel();
  _requestAllies();
  _loadResourceMap();
  m_bAllowOperation = true;
  m_kServerListBtn->SetActive(LC_WorldManager::Instance()->GetServerList().size() > 1);
  _setWorldDomination();
  _requestCityWarInfo();
}

void UI_System_WorldMap::OnClose() {
  UI_Base::OnClose();
  _showOrHideCurLocationGfx(false);
  EndTasks();
  const auto screens = UI_Manager::Instance();
  if (m_kScene) {
    m_kScene->HideSmallMap();
    for (const char* screen : {"UI_SYSTEM_LEAGUE", "UI_SYSTEM_ACTIVITY", "UI_SYSTEM_ACTIVITY_REVIEW_CITY_WAR",
                               "UI_SYSTEM_LEAGUE_CITY_WAR"})
      if (screens->IsUIOpened(screen)) screens->ShowSystemUI(screen);
  }
  screens->ShowSystemUI("UI_SYSTEM_MAINCITYUI");
}

void UI_System_WorldMap::OnDestroyed() {
  const auto destroy = [](const Marker& marker) {
    if (marker) engine::Destroy(marker->Owner());
  };
  for (const auto& pin : m_kPins)
    if (pin) engine::Destroy(pin);
  for (const City& city : m_kCities)
    if (city.item) engine::Destroy(city.item->Owner());
  for (const auto& [id, marker] : m_kAllyItemMap) destroy(marker);
  destroy(m_kCurLoc);
  destroy(m_kMyBaseLoc);
}

// ---------------------------------------------------------------- markers

UI_System_WorldMap::Marker UI_System_WorldMap::_addMarker(const char* name, int32_t tileId,
                                                          LocationIconType type) {
  auto& marker = SceneObject::New(name).Add<LC_SmallWorldMapItemIcon>();
  marker.SetData(tileId);
  const auto pin = UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(
      UT_PrefabPoolManager::PrefabType::PT_UI, "UIComponent_WorldMap_Location",
      UI_Manager::Instance()->m_kLowScreenUIRoot);
  if (!pin) return &marker;
  m_kPins.push_back(pin);
  pin->SetActive(false);
  marker.m_kFollowUI = pin->Get<UI_Component_WorldMap_Location>();
  marker.m_kFollowUI->SetData(tileId, type);
  marker.m_kFollowUI->m_kUIFollow->SetTargetTransform(&marker.GetTransform());
  return &marker;
}

void UI_System_WorldMap::_showMarker(const Marker& marker, bool show) {
  marker->Owner()->SetActive(show);
  if (marker->m_kFollowUI) marker->m_kFollowUI->Owner()->SetActive(show);
}

void UI_System_WorldMap::LoadLocation() {
  const LC_WorldManager& world = *LC_WorldManager::Instance();
  const int32_t home = Store<AS_UserInfo>()->MainCityTileID(), center = world.GetCenterTileID();
  if (world.IsInMyServer()) {
    m_kMyBaseLoc = _addMarker("MyBase", home, LocationIconType::Loc_MyBase);
    _showMarker(m_kMyBaseLoc, true);
  }
  m_kCurLoc = _addMarker("CurLocation", center >= 1 ? center : home, LocationIconType::Loc_Cur);
  _showOrHideCurLocationGfx(true);
  MoveToCenterOfView(m_kCurLoc->GetTransform());
}

void UI_System_WorldMap::_showOrHideCurLocationGfx(bool show) {
  RD_Gfx* gfx = m_kScene ? m_kScene->m_kSmallMapCurLocationGfx.Get() : nullptr;
  if (!gfx) return;
  if (show) {
    const engine::Vector3 marker = m_kCurLoc->GetTransform().LocalPosition();
    gfx->GetTransform().SetLocalPosition({marker.x, 0.313f, marker.z});
    gfx->Owner()->SetActive(true);
    LC_Helper::StartGfxEffect(gfx);
  } else {
    gfx->Deactive();
    gfx->Owner()->SetActive(false);
  }
}

void UI_System_WorldMap::MoveToCenterOfView(const engine::Transform& target) {
  const CA_GameCamera& cameras = *GameMain::Instance()->m_kMainCamera;
  if (cameras.GetCameraControllerType() == CA_GameCamera::ControllerType::CT_WORLDMAP)
    cameras.GetCameraController()->LookAt(target.Position(), false);
}

void UI_System_WorldMap::_requestAllies() {
  for (const auto& member : Store<AS_League>()->GetMemberInfoList().value_or(AS_League::Members()))
    if (!GameMain::Instance()->IsMyID(member->id))
      LC_UserInfoManager::Instance()->RequestUserInfo(
          member->id, true, engine::Bind<&UI_System_WorldMap::_onReceiveUserInfo>(this), {});
}

void UI_System_WorldMap::_onReceiveUserInfo(std::shared_ptr<Protocol::ST_CharSimpleInfo> info) {
  if (!info || !m_bPageOpen) return;
  const auto tile = static_cast<int32_t>(info->tileId);
  Marker& marker = m_kAllyItemMap[info->userId];
  if (marker) return marker->SetData(tile);

  const bool isLeader = Store<AS_League>()->IsLeader(info->userId);
  marker = _addMarker("allyItem", tile,
                      isLeader ? LocationIconType::Loc_Captain : LocationIconType::Loc_TeamMember);
  marker->GetTransform().SetLocalScale({2, 2, 2});
  _showMarker(marker, false);
}

// ---------------------------------------------------------------- cities and resources

void UI_System_WorldMap::_loadCityModel() {
  for (const auto& city : LC_WorldStaticObjectManager::Instance()->GetWorldMapCityList()) {
    const auto id = static_cast<int32_t>(city->cityID), level = static_cast<int32_t>(city->cityLevel);
    auto& item = SceneObject::New("CityModel").Add<LC_SmallWorldMapItemCity>();
    m_kCities.push_back({id, level, &item});
    item.SetData(LC_Helper::ComputeWorldTileID(city->px, city->py), id, level);
  }
  ShowOrHideCaptionCity(true);
  _showOrHideLowCityName(false);
}

void UI_System_WorldMap::_requestCityWarInfo() {
  NW_Request::Ask(*this, "getwarcity", {}, engine::Bind<&UI_System_WorldMap::_getCityWarInfoCallback>(this));
}

bool UI_System_WorldMap::_getCityWarInfoCallback(NW_Task* task) {
  if (!m_bPageOpen) return false;
  const auto wars = task->m_kResponseData->GetProtocolBuff<Protocol::ST_SC_CityWarList_PB>("data");
  if (!wars) return false;
  for (const auto& war : wars->list)
    for (const City& city : m_kCities)
      if (city.id == static_cast<int32_t>(war->cid)) city.item->ShowStateInfo(*war);
  return true;
}

void UI_System_WorldMap::_loadResourceMap() {
  if (!m_kWorldPlane) m_kWorldPlane = m_kScene->m_kSmallMapPlane;
  if (!m_kResourceMap && m_kWorldPlane)
    if (const auto overlay = m_kWorldPlane->GetTransform().Child("ResourceMap"))
      m_kResourceMap = overlay->Owner();
  if (!m_kResourceMap) return;

  m_kResourceMap->GetTransform().MakeLast();
  const auto renderer = m_kResourceMap->Get<engine::Renderer>();
  if (engine::Material* material = renderer ? renderer->OwnMaterial() : nullptr) {
    const auto* row = LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(resourceTexture);
    material->SetMainColor({1, 1, 1, 165 / 255.0f});
    material->SetMainTexture(
        UI_Helper::AllocTexture(std::string(row ? row->ValueString : "worldMapResource")));
  }
  m_kResourceMap->SetActive(false);
}

void UI_System_WorldMap::_setWorldDomination() {
  const uint64_t end =
      Protocol::Later(static_cast<uint64_t>(Store<AS_Statics>()->GetServerOpenTime()),
                      static_cast<uint64_t>(LC_Helper::GetGameConfigIntValue(secondsUntilDomination)));
  const uint64_t left = Protocol::SecondsUntil(end, UT_TimeManager::Instance()->GetServerTime());
  m_kWorldDominationCDNode->SetActive(left > 0);
  if (left > 0)
    m_kWorldDominationCDTime->SetReminingTime(
        left, 20002304, {this, [this] { m_kWorldDominationCDNode->SetActive(false); }}, {});

  const auto showCount = [](Protocol::WorldEntryType type, engine::Text& text, engine::Outline& outline) {
    const AS_League& league = *Store<AS_League>();  // it remembers the cities of a former alliance
    const int32_t count =
        league.InLeague() ? league.GetOccupiedCityCountByType(static_cast<int32_t>(type)) : 0;
    text.SetContent(engine::ToText(count));
    text.SetColor(count > 0 ? UI_Helper::StringToColor("#54EE75") : Color::White());
    outline.SetColor(count > 0 ? UI_Helper::StringToColor("#30A65C") : UI_Helper::StringToColor("#A2A2A2"));
  };
  using enum Protocol::WorldEntryType;
  m_kOccupiedCityNode->SetActive(true);
  showCount(WET_SMALL_MIRACLE, *m_kOccupiedMiracle, *m_kOutlineMiracle);
  showCount(WET_CAPITAL_CITY, *m_kOccupiedBigCity, *m_kOutlineCapital);
  showCount(WET_CITY, *m_kOccupiedSmallCity, *m_kOutlineCommon);
}

// ---------------------------------------------------------------- buttons

void UI_System_WorldMap::CloseBtnClick() {
  UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_WORLDMAP");
}

void UI_System_WorldMap::OnServerListButtonClick() {
  if (UI_Manager::Instance()->IsUIOpened("UI_SYSTEM_LEAGUE"))
    UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_LEAGUE");
  UI_Manager::Instance()->LoadUISystemLua("UI_SYSTEM_SERVERLIST", engine::LuaTable());
}

void UI_System_WorldMap::_setToggleLook(Toggle toggle, bool isOn) {
  m_kBtnText.at(toggle)->SetColor(isOn ? Color::White() : UI_Helper::StringToColor("#6879A9"));
  m_kButtonBg.at(toggle)->SetSprite(UI_SpriteManager::Instance()->LoadAtlasSprite(
      "UI3_2Atlas", isOn ? "minimap_bottom_btn_bg_1" : "minimap_bottom_btn_bg_2"));
}

void UI_System_WorldMap::OnBtnLeagueAllyClick() {
  if (!m_bAllowOperation) return;
  const auto league = Store<AS_League>();
  if (!league->InLeague()) return UI_TipManager::Instance()->RegisterTipTask(11000056);
  if (!cells::MayShowAllies(league->GetMyMemberlevel()))
    return UI_TipManager::Instance()->RegisterTipTask(11000037);
  _showOrHideAllyPos(!m_bAllyPosShow);
}

void UI_System_WorldMap::_showOrHideAllyPos(bool show) {
  for (const auto& [id, marker] : m_kAllyItemMap) _showMarker(marker, show);
  m_bAllyPosShow = show;
  _setToggleLook(Allies, show);
}

void UI_System_WorldMap::OnClickCaptionBtn() {
  if (m_bAllowOperation) ShowOrHideCaptionCity(!m_bCaptionShow);
}

void UI_System_WorldMap::ShowOrHideCaptionCity(bool show) {
  for (const City& city : m_kCities)
    if (city.level <= 3) city.item->Owner()->SetActive(show);
  m_bCaptionShow = show;
  _setToggleLook(CaptionCities, show);
}

void UI_System_WorldMap::OnBtnResourceClick() {
  if (!m_bAllowOperation || !m_kResourceMap) return;
  m_kResourceMap->SetActive(!m_kResourceMap->ActiveSelf());
  _setToggleLook(Resources, m_kResourceMap->ActiveSelf());
}

void UI_System_WorldMap::OnBtnLowShowCityName() {
  _showOrHideLowCityName(!m_bLowCityNameShow);
}

void UI_System_WorldMap::_showOrHideLowCityName(bool show) {
  for (const City& city : m_kCities) city.item->ShowName(show);
  m_bLowCityNameShow = show;
  _setToggleLook(CityNames, show);
}

void UI_System_WorldMap::OnBtnPopClick() {
  if (!m_bAllowOperation || m_kLocationInAnimation->IsPlaying() || m_kLocationOutAnimation->IsPlaying())
    return;
  (m_bNodeExpanding ? m_kLocationOutAnimation : m_kLocationInAnimation)->Play();
  m_bNodeExpanding = !m_bNodeExpanding;
}

void UI_System_WorldMap::OnMapScroll(engine::Vector2 position) {
  m_kScrollRect->SetPosition({std::min(std::max(position.x, m_kMinPos.x), m_kMaxPos.x),
                              std::min(std::max(position.y, m_kMinPos.y), m_kMaxPos.y)});
}

void Describe(engine::Class<UI_System_WorldMap>& type) {
  using T = UI_System_WorldMap;
  type.Base<UI_Base>()
      .Field<&T::m_kScrollRect>()
      .Field<&T::m_kMinPos>()
      .Field<&T::m_kMaxPos>()
      .Field<&T::m_kButtonBg>()
      .Field<&T::m_kBtnText>()
      .Field<&T::m_kServerListBtn>()
      .Field<&T::m_kLocationInAnimation>()
      .Field<&T::m_kLocationOutAnimation>()
      .Field<&T::m_bNodeExpanding>()
      .Field<&T::m_kWorldDominationCDNode>()
      .Field<&T::m_kWorldDominationCDTime>()
      .Field<&T::m_kOccupiedCityNode>()
      .Field<&T::m_kOccupiedMiracle>()
      .Field<&T::m_kOccupiedBigCity>()
      .Field<&T::m_kOccupiedSmallCity>()
      .Field<&T::m_kOutlineMiracle>()
      .Field<&T::m_kOutlineCapital>()
      .Field<&T::m_kOutlineCommon>()
      .Field<&T::m_kScene>()
      .Field<&T::m_kWorldPlane>()
      .Field<&T::m_kResourceMap>()
      .Method<&T::ShowOrHideCaptionCity>()
      .Method<&T::CloseBtnClick>()
      .Method<&T::OnServerListButtonClick>()
      .Method<&T::OnBtnLeagueAllyClick>()
      .Method<&T::OnClickCaptionBtn>()
      .Method<&T::OnBtnResourceClick>()
      .Method<&T::OnBtnLowShowCityName>()
      .Method<&T::OnBtnPopClick>();
}
