#include "city/events/LC_MainCityEventObject.h"

#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "city/events/UI_MainCityEventTitle.h"
#include "city/scene/CA_Controller_MainCity.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "net/NW_Request.h"
#include "protocol/City.h"
#include "protocol/Common.h"
#include "protocol/Times.h"
#include "render/audio/AD_AudioManager.h"
#include "stores/city/AS_Building.h"
#include "stores/city/AS_MainCityEvent.h"
#include "ui/anim/UT_TreeAnima.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_TipManager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/lua/ScreenScript.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"
#include "util/UT_Math.h"

using engine::Ref;
using engine::SceneObject;
using enum EnumMainCityEventState;
using enum UT_PrefabPoolManager::PrefabType;

namespace {

using Row = CF_Initialization::DataEntry;

constexpr const char* eventPanel = "UI_SYSTEM_CITY_EVENT_PANEL";
constexpr uint32_t startCommand = 1, rewardCommand = 2;
constexpr int32_t levelTooLowTip = 20001871, mainBuildingText = 20000004, landLockedText = 11000024;

engine::Rect FootprintOf(const Protocol::ST_MainCityEvent_PB& event, const Row* row) {
  const bool isPlot = event.eventType >= uint64_t(EnumMainCityEventType::LandUnlockBattle) &&
                      event.eventType <= uint64_t(EnumMainCityEventType::LandUnlockExplore);
  if (isPlot && row)
    if (const auto areas = LC_Helper::ParseSTVector4IntList(row->POINT); !areas.empty())
      return {float(areas[0]->X), float(areas[0]->Y), float(areas[0]->Z), float(areas[0]->W)};
  return {float(event.px), float(event.py), 1, 1};
}

template <class Cell, size_t N>
const Cell* FindCell(const Row* row, const std::pair<std::string_view, Cell Row::*> (&columns)[N],
                     const std::string& name) {
  for (const auto& [known, column] : columns)
    if (known == name) return row ? &(row->*column) : nullptr;
  engine::Log::Error("引用未处理字段: " + name);
  return nullptr;
}

void PlaySound(const Row* row, int32_t Row::* column) {
  if (row) AD_AudioManager::Instance()->PlaySFX(row->*column);
}

}  // namespace

// ---------------------------------------------------------------- the record

void LC_MainCityEventObject::SetPBData(Record record) {
  m_kEventPB = std::move(record);
  const CF_Initialization& table = *LC_DBManager::Instance()->m_kCSVInitialization;
  const Row* row = m_kEventPB ? table.GetEntryPtr(static_cast<int32_t>(EventID())) : nullptr;
  if (std::exchange(_staticEventDataEntry, row) != row) {
    m_kVec4PBList.reset();
    _unloadTitleUI();
  }
  m_kPosRect = m_kEventPB ? FootprintOf(*m_kEventPB, row) : engine::Rect();
  if (!m_kEventPB) return;

  _refreshUIProgress();
  if (m_kDummyPoint3) m_kDummyPoint3->Owner()->SetActive(!CanBeSelected());
  if (Store<AS_MainCityEvent>()->m_kCurrentInitializationID == EventID()) SetIsSelected(true);
}

uint64_t LC_MainCityEventObject::EventID() const {
  return m_kEventPB ? m_kEventPB->eventID : 0;
}

uint64_t LC_MainCityEventObject::EventType() const {
  return m_kEventPB ? m_kEventPB->eventType : 0;
}

void LC_MainCityEventObject::Reuse() {
  _unloadTitleUI();
  SetPBData(nullptr);
  eventState = EnumMainCityEventState::End;
  isSelected = isShowProgress = false;
}

void LC_MainCityEventObject::PreDealloc() {
  _unloadTitleUI();
}

int32_t LC_MainCityEventObject::GetEventDataEntryInt(const std::string& paramName) const {
  static constexpr std::pair<std::string_view, int32_t Row::*> columns[] = {
      {"LANGUAGE", &Row::LANGUAGE},     {"TYPE", &Row::TYPE},
      {"StartSound", &Row::StartSound}, {"ID", &Row::ID},
      {"ClickSound", &Row::ClickSound}, {"EXCUTE_TIME", &Row::EXCUTE_TIME},
      {"FORCE_SET", &Row::FORCE_SET},   {"FinishSound", &Row::FinishSound}};
  const int32_t* cell = FindCell(_staticEventDataEntry, columns, paramName);
  return cell ? *cell : -1;
}

std::optional<std::string> LC_MainCityEventObject::GetEventDataEntryString(
    const std::string& paramName) const {
  static constexpr std::pair<std::string_view, decltype(&Row::REWARDS)> columns[] = {
      {"REWARDS", &Row::REWARDS},
      {"Tapable", &Row::Tapable},
      {"EXCUTE_REQUIRE", &Row::EXCUTE_REQUIRE},
      {"EXCUTE_COST", &Row::EXCUTE_COST},
      {"MODLE", &Row::MODLE},
      {"SpecialEffectsName", &Row::SpecialEffectsName},
      {"POINT", &Row::POINT}};
  const auto* cell = FindCell(_staticEventDataEntry, columns, paramName);
  return cell ? std::optional<std::string>(*cell) : std::nullopt;
}

const LC_MainCityEventObject::Amounts& LC_MainCityEventObject::ExcuteCost() {
  if (!m_kVec4PBList)
    m_kVec4PBList = LC_Helper::ParseSTVector4IntList(GetEventDataEntryString("EXCUTE_COST").value_or(""));
  return *m_kVec4PBList;
}

LC_MainCityEventObject::Amounts LC_MainCityEventObject::_rewards() const {
  return LC_Helper::ParseSTVector4IntList(GetEventDataEntryString("REWARDS").value_or(""));
}

// ---------------------------------------------------------------- place and selection

void LC_MainCityEventObject::RefreshView() {
  if (LC_SceneManager::Instance()->GetMainCity())
    GetTransform().SetPosition(UT_Helper::CityTileToPos({m_kPosRect.x, m_kPosRect.y}));
}

bool LC_MainCityEventObject::CanBeSelected() const {
  if (IsRandom) return true;
  return _staticEventDataEntry && std::ranges::count(Store<AS_MainCityEvent>()->tapableList,
                                                     static_cast<uint64_t>(_staticEventDataEntry->ID)) > 0;
}

void LC_MainCityEventObject::SetIsSelected(bool value) {
  const bool wasSelected = std::exchange(isSelected, value);
  if (!m_kEventPB) return;
  if (value) _loadTitleUI();
  _refreshUIProgress();
  EnableAllTitle();
  _refreshUIState();
  const Ref<LC_Scene_MainCity> city = LC_SceneManager::Instance()->GetMainCity();
  if (!value || wasSelected || (city && city->HoldsSomething())) return;

  // By its footprint, as a new object selects itself before it is placed.
  if (const auto controller = CA_Controller_MainCity::OfGame())
    controller->MoveCloseToPostion(UT_Helper::CityTileToPos({m_kPosRect.x, m_kPosRect.y}),
                                   int32_t(m_kPosRect.width), int32_t(m_kPosRect.height));
}

void LC_MainCityEventObject::DoAnimaSelect() {
  PlaySound(_staticEventDataEntry, &Row::ClickSound);
  if (kTreeAnima) kTreeAnima->DoShake();
}

// ---------------------------------------------------------------- the title

void LC_MainCityEventObject::EnableAllTitle() {
  if (m_kTitleUI) m_kTitleUI->Owner()->SetActive(Owner()->ActiveInHierarchy());  // the city may be hidden
}

void LC_MainCityEventObject::DisableAllTitle() {
  if (m_kTitleUI) m_kTitleUI->Owner()->SetActive(false);
}

void LC_MainCityEventObject::_loadTitleUI() {
  if (m_kTitleUI) return;
  const auto pools = UT_PrefabPoolManager::Instance();
  const Ref<SceneObject> object =
      pools->Alloc<SceneObject>(PT_UI, "MainCityEventUI3", UI_Manager::Instance()->m_kLowScreenUIRoot);
  if (!object) return;
  m_kTitleUI = object->Get<UI_MainCityEventTitle>();
  if (!m_kTitleUI) return pools->Dealloc(PT_UI, object);

  m_kTitleUI->EventObject = this;
  m_kTitleUI->m_kMainNode->SetAnchoredPosition({});
  m_kTitleUI->TopUIFollower->SetTargetTransform(m_kDummyPoint);
  m_kTitleUI->BottomUIFollower->SetTargetTransform(m_kDummyPoint2);
  EnableAllTitle();
  _initUI();
}

void LC_MainCityEventObject::_initUI() {
  if (const Amounts& cost = ExcuteCost(); !cost.empty()) {
    m_kTitleUI->ResourceNum->SetContent(std::to_string(std::max(cost[0]->W, 0)));
    UI_Helper::SetTexture(m_kTitleUI->ResourceIcon, UI_Helper::GetCashIconName(cost[0]->Y), false);
  }
  m_kTitleUI->SetMessage(_staticEventDataEntry ? _staticEventDataEntry->LANGUAGE : 0);
  const Amounts rewards = _rewards();
  UI_Helper::SetTexture(m_kTitleUI->RewardItemIcon,
                        rewards.empty() ? std::string() : UI_Helper::GetIconByVector4(*rewards[0]), false);
  _refreshUIProgress();
  if (eventState == Excuting) isShowProgress = true;
}

void LC_MainCityEventObject::_unloadTitleUI() {
  if (const Ref<UI_MainCityEventTitle> title = std::exchange(m_kTitleUI, {})) {
    title->EventObject = nullptr;
    UT_PrefabPoolManager::Instance()->Dealloc(PT_UI, title->Owner());
  }
}

void LC_MainCityEventObject::_refreshUIProgress() {
  if (!m_kEventPB) return;
  if (m_kEventPB->eventExecuteStartTime == 0) {
    m_fPercent = 0;
    if (std::exchange(eventState, Unstart) != Unstart) _refreshUIState();
    return;
  }
  const uint64_t total = m_kEventPB->eventExecuteTotalTime;
  const uint64_t end = Protocol::Later(m_kEventPB->eventExecuteStartTime, total);
  const uint64_t left = Protocol::SecondsUntil(end, UT_TimeManager::Instance()->GetServerTime());
  eventState = left > 0 ? Excuting : CanReward;
  m_fPercent = left == 0 ? 1 : left >= total ? 0 : 1 - float(left) / float(total);

  _loadTitleUI();
  if (m_kTitleUI) m_kTitleUI->SetTime(float(left), m_fPercent);
  _refreshUIState();
}

void LC_MainCityEventObject::_refreshUIState() {
  if (m_kTitleUI)
    m_kTitleUI->SetBtnState(static_cast<int32_t>(eventState), GetEventDataEntryInt("TYPE"), false, true,
                            isSelected);
}

// ---------------------------------------------------------------- what the player does with it

void LC_MainCityEventObject::On3DBtnClick(int32_t /*btnIndex*/) {
  if (!m_kEventPB) return;
  const std::string requirement = GetEventDataEntryString("EXCUTE_REQUIRE").value_or("");
  const auto parts = engine::Split(requirement, '=');
  const int32_t level = parts.size() > 1 ? UT_MathHelper::StringToInt(parts[1]) : 0;
  if (Store<AS_Building>()->GetMainCityLevel() < level)
    UI_TipManager::Instance()->RegisterTipTask(
        LC_DBHelper::GetTipsString(levelTooLowTip, {std::to_string(level)}, {mainBuildingText}));
  else if (eventState == CanReward)
    _dealGetReward();
  else if (eventState != EnumMainCityEventState::End)
    _dealEventStart();
}

void LC_MainCityEventObject::_dealEventStart() {
  _openScreen(eventPanel);
}

// The answer removes the event before the callback runs, so that one must not need this object.
void LC_MainCityEventObject::_dealGetReward() {
  PlaySound(_staticEventDataEntry, &Row::FinishSound);
  _request(rewardCommand,
           {UI_Manager::Instance().Get(), [rewards = _rewards()] { _playGetReward(rewards); }});
}

void LC_MainCityEventObject::_playGetReward(const Amounts& rewards) {
  UI_Helper::ShowGetItemWindow(rewards, true);
}

void LC_MainCityEventObject::_dealNormalStart() {
  PlaySound(_staticEventDataEntry, &Row::StartSound);
  _request(startCommand, {this, [this] { isShowProgress = true; }});
}

void LC_MainCityEventObject::_dealLandUnlock() {
  const auto requirements =
      UT_Helper::ParseParameterDic(GetEventDataEntryString("EXCUTE_REQUIRE").value_or(""));
  const std::string* text = requirements.Find("player_lv");
  if (!text) return;
  const int32_t level = UT_MathHelper::StringToInt(*text);
  const auto base = Store<AS_Building>()->GetBuildingEntryByBuidType(Protocol::BuildingType::BT_BASE_STATION);
  if (base && base->m_iBuildingLevel >= level) return _openScreen("UI_SYSTEM_LAND_UNLOCK");
  UI_TipManager::Instance()->RegisterTipTask(LC_DBHelper::GetString(landLockedText, {std::to_string(level)}));
}

void LC_MainCityEventObject::_dealBattleSpy() {
  const auto setData = [this](SceneObject* root) { ScreenScript::Call(*root, "SetData", m_kEventPB); };
  UI_Manager::Instance()->LoadUISystem(eventPanel, {this, setData});
}

void LC_MainCityEventObject::_openScreen(const std::string& screen) const {
  if (!m_kEventPB) return;
  const std::vector ids{static_cast<int32_t>(m_kEventPB->eventID), static_cast<int32_t>(m_kEventPB->id)};
  ScreenScript::Open(screen, "GetLuaTable", ids);
}

void LC_MainCityEventObject::_request(uint32_t command, engine::Callback<void()> onAccepted) const {
  if (!m_kEventPB) return;
  const auto onAnswer = [onAccepted](NW_Task* task) {
    if (NW_Request::IsAccepted(*task)) onAccepted();
    return false;
  };
  NW_Request::Send("maincityevent",
                   {NW_Param::UInt("ctrl_type", command), NW_Param::ULong("event_id", m_kEventPB->id)},
                   onAnswer);
}

void Describe(engine::Class<LC_MainCityEventObject>& type) {
  using T = LC_MainCityEventObject;
  type.Base<ISelectableCityObject>()
      .Scriptable()
      .Field<&T::m_kDummyPoint>()
      .Field<&T::m_kDummyPoint2>()
      .Field<&T::m_kDummyPoint3>()
      .Field<&T::kTreeAnima>()
      .Field<&T::IsRandom>()
      .Property<&T::PBData, &T::SetPBData>()
      .Property<&T::EventID>()
      .Property<&T::EventType>()
      .Property<&T::TitleUI>()
      .Property<&T::ExcuteCost>()
      .Method<&T::CanBeSelected>()
      .Method<&T::GetEventDataEntryInt>()
      .Method<&T::GetEventDataEntryString>()
      .Method<&T::DoAnimaSelect>()
      .Method<&T::RefreshView>()
      .Method<&T::PreDealloc>()
      .Method<&T::Reuse>()
      .Method<&T::On3DBtnClick>()
      .Method<&T::EnableAllTitle>()
      .Method<&T::DisableAllTitle>()
      .Method<&T::_showProgress>()
      .Method<&T::_dealNormalStart>()
      .Method<&T::_dealLandUnlock>()
      .Method<&T::_dealBattleSpy>();
}
