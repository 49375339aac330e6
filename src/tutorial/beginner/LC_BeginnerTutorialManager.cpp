/*
 * Decides which tutorial runs, and takes it from its start to its end. _refreshConfig keeps the
 * map of unfinished tutorials in step with the store, and UpdateLogic either drives the current
 * one or looks through that map for the next. A run that ends calls back into _dropCurrent, which
 * refreshes the map and tries at once to start a successor, so the overlay and the camera's lock
 * pass from one to the other. Init has to come first, since the map is empty until then and
 * UpdateLogic does nothing with an empty map.
 */
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"

#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "app/time/UT_TimeManager.h"
#include "battle/replay/front/LC_ECSBattleManager.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/platform/Preferences.h"
#include "net/NW_NetworkManager.h"
#include "net/NW_Request.h"
#include "net/accounts/LC_SdkManager.h"
#include "protocol/Task.h"
#include "render/camera/CA_Controller_Base.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/progress/AS_BeginnerTutorial.h"
#include "tutorial/TutorialScreens.h"
#include "tutorial/beginner/LC_BeginnerTutorialBase.h"
#include "tutorial/recommended/LC_RecTutorialManager.h"
#include "ui/core/UI_TipManager.h"

using engine::ToText;
using Manager = LC_BeginnerTutorialManager;
using ForceType = LC_BeginnerTutorialBase::ForceType;
using enum LC_BeginnerTutorialBase::TutorialState;

// The first spaces out the searches for a new tutorial. The second is how long a finished one
// waits for the store to list it before it is ended on the client's side.
static constexpr float checkInterval = 0.25f, finishPatience = 15;  // in seconds
static constexpr int32_t lastEarlyTutorial = 4999;

static const auto& Rows() {
  return LC_DBManager::Instance()->m_kCSVTutorial->m_kDataEntryTable;
}

// ---------------------------------------------------------------- a tutorial's conditions

Manager::TutorialEntry::TutorialEntry(const CF_BeginnerTutorial::DataEntry& kRow)
    : m_kDataEntry(kRow),
      m_kStartConditionList(LC_TutorialCondition::ParseList(kRow.StartCondition)),
      m_kFinishedConditionList(LC_TutorialCondition::ParseList(kRow.FinishedCondition)) {}

bool Manager::TutorialEntry::CanStart() const {
  // An empty list holds, so a tutorial without start conditions may start at once.
  return std::ranges::all_of(m_kStartConditionList, &LC_TutorialCondition::Check);
}

// Type 1 wants all conditions, type 2 one of them, and other types none. With an empty list type 1
// gives true and type 2 false.
bool Manager::TutorialEntry::CanFinished() const {
  switch (m_kDataEntry.FinishCheckType) {
    case 1:
      return std::ranges::all_of(m_kFinishedConditionList, &LC_TutorialCondition::Check);
    case 2:
      return std::ranges::any_of(m_kFinishedConditionList, &LC_TutorialCondition::Check);
    default:
      return true;
  }
}

bool Manager::TutorialEntry::IsFinished() const {
  const int32_t check = m_kDataEntry.FinishCheckType;
  // Stricter than CanFinished, which is true when nothing is to be checked. Without the first two
  // tests a tutorial with no finish conditions would be reported as done before it had ever run.
  return !m_kFinishedConditionList.empty() && (check == 1 || check == 2) && CanFinished();
}

// ---------------------------------------------------------------- which ones are left

LC_BeginnerTutorialManager::LC_BeginnerTutorialManager() = default;
LC_BeginnerTutorialManager::~LC_BeginnerTutorialManager() = default;

void LC_BeginnerTutorialManager::Init() {
  // The map is emptied before the current run is dropped. _dropCurrent would otherwise refresh it
  // and start another tutorial in the middle of the reset.
  m_kNotFinishTutorialMap.Clear();
  if (m_kCurrentTutorial) _dropCurrent();
  if (const auto store = Store<AS_BeginnerTutorial>())
    store->AddNotify(engine::Bind<&Manager::_refreshConfig>(this));
  _refreshConfig();
  // This needs the map and the IDs that _refreshConfig has just filled in, because setting the
  // count may drop the very first tutorial. The count goes 1, 2, 3 and then stays at 3, as only
  // values up to 2 are raised.
  if (EnterGameCount() <= 2) SetEnterGameCount(EnterGameCount() + 1);
  m_bPauseTutorial = false;
}

void LC_BeginnerTutorialManager::_refreshConfig() {
  const auto store = Store<AS_BeginnerTutorial>();
  if (!store) return;
  // Once the store counts as many finished tutorials as the table has rows, nothing can be left,
  // and the rows needn't be compared one by one.
  if (std::cmp_greater_equal(store->FinishTutorialCount(), Rows().Size())) {
    m_kNotFinishTutorialMap.Clear();
    if (store->FinishTutorialCount() > 0 && FinishedAllForceTutorial()) _reportCompletion();
    return;
  }
  for (const CF_BeginnerTutorial::DataEntry& row : Rows()) {
    const auto names = [&](std::string_view keyword) {
      return row.StartCondition.find(keyword) != keyword.npos;
    };
    // A row is taken for the first keyword it contains. If several rows name the same one, the
    // last in the table's order gives the ID.
    if (names("FIRST_ENTER_BIGMAP"))
      m_iFirstEnterBigMapTutorialID = row.ID;
    else if (names("FIRST_ENTER_GAME"))
      m_iFirstEnterGameTutorialID = row.ID;
    else if (names("FIRST_JOIN_LEAGUE"))
      m_iFirstJoinLeagueTutorialID = row.ID;

    // An entry that is in the map already is kept, so its conditions aren't parsed again at each
    // refresh.
    if (store->IsFinished(row.ID))
      RemoveNotFinishTutorial(row.ID);
    else if (!IsNotFinished(row.ID))
      m_kNotFinishTutorialMap.Set(row.ID, std::make_shared<TutorialEntry>(row));
  }
}

// Until the server has counted it.
void LC_BeginnerTutorialManager::_reportCompletion() const {
  constexpr auto completion = static_cast<uint32_t>(Protocol::FirstTutorialType::FTT_TUTORIAL_COMPLETION);
  const AS_BeginnerTutorial& store = *Store<AS_BeginnerTutorial>();
  // Each refresh with all tutorials finished leads here, so this test is what stops the events
  // from being sent again.
  if (!store.CanTutorialByTimes(completion)) return;
  const AS_UserInfo& player = *Store<AS_UserInfo>();
  LC_SdkManager::Instance()->SendAppsFlyerEvent(
      "af_complete_registration", {{"af_server_id", ToText(player.ServerID())},
                                   {"af_date_a", ToText(player.GetCreateRoleTime())},
                                   {"af_customer_user_id", ToText(player.UserID())},
                                   {"af_success", "success"},
                                   {"af_content_id", ToText(store.GetLastFinishedTutorialId())}});
  LC_SdkManager::Instance()->SendTutorialAppsFlyerEventToGameServer(completion);
}

bool LC_BeginnerTutorialManager::FinishedAllForceTutorial() const {
  const auto store = Store<AS_BeginnerTutorial>();
  if (!store) return false;
  // Only rows with a ForceType of 1 or more count. Optional ones may still be open when this
  // returns true.
  for (const CF_BeginnerTutorial::DataEntry& row : Rows())
    if (ForceType{row.ForceType} > ForceType::FT_FREE && !store->IsFinished(row.ID)) return false;
  return true;
}

bool LC_BeginnerTutorialManager::GetIfFirstHeroTalent() const {
  return Store<AS_BeginnerTutorial>() && Store<AS_BeginnerTutorial>()->m_bFirstEnterHeroTalent;
}

bool LC_BeginnerTutorialManager::IsFirstTechTutorial() const {
  // Without a store this says true, while GetIfFirstHeroTalent says false.
  return !Store<AS_BeginnerTutorial>() || Store<AS_BeginnerTutorial>()->m_bFirstEnterTech;
}

void LC_BeginnerTutorialManager::RequestFinishTutorial(uint32_t uiID,
                                                       engine::Callback<bool(NW_Task*)> kCallback) const {
  NW_Request::Send("finishtutorial", {NW_Param::UInt("tutorialid", uiID)}, std::move(kCallback));
}

void LC_BeginnerTutorialManager::SetIsInBeginnerTutorial(bool value) {
  // Each tutorial that starts sets the flag anew, so the main screen is refreshed only when the
  // value really changes.
  if (std::exchange(isInBeginnerTutorial, value) != value)
    ScreenScript::Call(TutorialScreens::mainScreen, "RefreshTaskUI");
}

// ---------------------------------------------------------------- first times

std::string LC_BeginnerTutorialManager::FIRST_ENTER_GAME() {
  // The player's ID is part of the key, so two players on one device are counted apart.
  return "First_Enter_Game_" + ToText(GameMain::Instance()->GetPlayerId());
}

int32_t LC_BeginnerTutorialManager::EnterGameCount() const {
  return engine::Preferences::Shared().GetInt(FIRST_ENTER_GAME());
}

void LC_BeginnerTutorialManager::SetEnterGameCount(int32_t count) {
  // The count is stored first because FirstEnterGame reads it back. At 1 the player still counts
  // as new and nothing is dropped; at 2 the first tutorial goes.
  engine::Preferences::Shared().SetInt(FIRST_ENTER_GAME(), count);
  ProcessFirst(FirstEnterGame(), m_iFirstEnterGameTutorialID);
}

void LC_BeginnerTutorialManager::ProcessFirst(bool bFirst, int32_t iID) {
  const auto store = Store<AS_BeginnerTutorial>();
  // An ID below 1 means that no row named this first time. One that isn't in the map is settled
  // already.
  if (iID < 1 || !store || bFirst || !IsNotFinished(iID)) return;
  if (!store->IsFinished(iID)) RequestFinishTutorial(iID, {});
  // It leaves the map at once, without waiting for the server's answer, so that it can't be
  // started in the meantime.
  RemoveNotFinishTutorial(iID);
}

// ---------------------------------------------------------------- running them

bool LC_BeginnerTutorialManager::CheckState() const {
  return !m_kNotFinishTutorialMap.Empty() && GameMain::Instance()->GetPlayerId() != 0 &&
         LC_SceneManager::Instance()->GetCurrentShowSceneType() > SceneType::ST_GAME_START;
}

void LC_BeginnerTutorialManager::ForceUpdateLogic(double fProcessTime) {
  // A zero switches off the interval test in UpdateLogic. The other tests there still apply, so a
  // dark scene or an open level notice holds the search back all the same.
  m_fLastCheckTime = 0;
  UpdateLogic(fProcessTime);
}

// While a tutorial runs, the search and the level notice are left out. Otherwise the notice goes
// first, and no tutorial starts until it is closed.
void LC_BeginnerTutorialManager::UpdateLogic(double fProcessTime) {
  if (!CheckState()) return;
  if (m_kCurrentTutorial) {
    _updateCurrent(fProcessTime);
    return _offerRestart();
  }
  if (Pv_SceneLoader::IsSceneDark()) return;
  if (UI_Manager::Instance()->IsUIOpened(TutorialScreens::levelUpNotice) || _showLevelUp()) return;
  // After a search at 10.0 an update at 10.2 is too early, and one at 10.3 searches again.
  if (m_fLastCheckTime > 0 && fProcessTime - m_fLastCheckTime <= checkInterval) return;
  _tryToCreateTutorial();
  m_fLastCheckTime = UT_TimeManager::Instance()->GetProcessTime();
}

void LC_BeginnerTutorialManager::_tryToCreateTutorial() {
  // A player who has finished nothing gets the very first tutorial or none, even if the start
  // conditions of others hold.
  if (Store<AS_BeginnerTutorial>()->FinishTutorialCount() == 0) {
    const auto* first = m_kNotFinishTutorialMap.Find(m_iFirstEnterGameTutorialID);
    if (first) _start(*first);
    // One that has just been dropped is no error: the server is about to list it as finished.
    else if (m_iFirstEnterGameTutorialID == 0 && m_kUnreadable.insert(0).second)
      engine::Log::Error("Can not find first tutorial config in 'm_kNotFinishTutorialMap'.");
    return;
  }
  // One whose goal is reached already is only reported, and the search goes on behind it. The
  // first one that starts ends the search, so the table's order is the order of preference.
  for (const auto& [id, entry] : m_kNotFinishTutorialMap) {
    if (id == m_iFirstEnterGameTutorialID) continue;
    if (entry->IsFinished())
      RequestFinishTutorial(id, {});
    else if (_start(entry))
      return;
  }
}

// False when its time hasn't come, or its rows can't be read.
bool LC_BeginnerTutorialManager::_start(const std::shared_ptr<TutorialEntry>& kEntry) {
  const int32_t id = kEntry->m_kDataEntry.ID;
  if (m_kUnreadable.contains(id) || !kEntry->CanStart()) return false;
  try {
    // If the constructor throws, nothing is assigned and the manager is still without a tutorial.
    // The ID is then remembered, or each search would fail on the same rows and log it again.
    m_kCurrentTutorial =
        engine::Make<LC_BeginnerTutorialBase>(kEntry, engine::Bind<&Manager::_dropCurrent>(this));
  } catch (const std::exception& error) {
    m_kUnreadable.insert(id);
    engine::Log::Error(engine::Concat("Tutorial ", id, " is passed over: ", error.what()));
    return false;
  }
  m_kCurrentTutorial->Start();
  LC_RecTutorialManager::Instance()->ForceEndTutorial(true);
  return true;
}

void LC_BeginnerTutorialManager::_updateCurrent(double fProcessTime) {
  // A Ref is held because the run may end inside the calls below, which clears m_kCurrentTutorial.
  const engine::Ref<LC_BeginnerTutorialBase> tutorial = pro_CurrentTutorial();
  switch (tutorial->pro_State()) {
    case TS_RUNNING:
    case TS_PAUSE:
      return engine::Guarded(*tutorial, [&] { tutorial->UpdateLogic(fProcessTime); });
    case TS_CAN_FINISH:
      // This moves the run to TS_HANG_UP, so the next update waits instead of sending the request
      // again.
      return tutorial->RequestFinish();
    case TS_HANG_UP:
      if (fProcessTime - tutorial->pro_StartHangUpTime() <= finishPatience) return;
      Store<AS_BeginnerTutorial>()->ForceEndTutorialInClient(tutorial->m_iID);
      // The store's notification may have ended the run during the call before, so it is ended
      // here only if it still exists.
      if (tutorial) tutorial->End();
      return;
    default:
      return tutorial->End();  // it has failed, and may start over
  }
}

// The next one takes over the overlay. Without one the player gets his camera and his buttons back.
void LC_BeginnerTutorialManager::_dropCurrent() {
  // This comes before the search, since the end of that tells by the same member whether a
  // successor has started.
  m_kCurrentTutorial = nullptr;
  if (!m_kNotFinishTutorialMap.Empty()) _refreshConfig();
  // The successor is looked for without regard to the check interval. If one starts, the camera
  // stays locked and the overlay open.
  if (CheckState()) _tryToCreateTutorial();
  if (m_kCurrentTutorial) return;

  if (const auto camera = std::exchange(m_kLockedCamera, nullptr)) camera->EnableMove();
  for (const char* screen : {TutorialScreens::overlay, "UI_SYSTEM_BEGINNER_MISSION_TIP_ALERT_BLUE",
                             "UI_SYSTEM_BEGINNER_MISSION_TIP_ALERT_RED"})
    if (UI_Manager::Instance()->IsUIOpened(screen)) UI_Manager::Instance()->UnLoadUISystem(screen);
}

void LC_BeginnerTutorialManager::LockCamera() {
  const engine::Ref<CA_Controller_Base> camera = GameMain::Instance()->GetMainCameraCtrl();
  // The main camera may have changed since the last lock. The old one is released first, or
  // nothing would let it move again.
  if (m_kLockedCamera && m_kLockedCamera != camera) m_kLockedCamera->EnableMove();
  if ((m_kLockedCamera = camera)) camera->DisableMove();
}

int32_t LC_BeginnerTutorialManager::pro_CurrentTutorialID() const {
  return m_kCurrentTutorial ? m_kCurrentTutorial->m_iID : 0;
}

bool LC_BeginnerTutorialManager::InRadarWaringTutorial() const {
  return m_kCurrentTutorial && m_kCurrentTutorial->pro_RadarWarning();
}

void LC_BeginnerTutorialManager::ForceEndCurrentTutorial() {
  if (!m_kCurrentTutorial) return;
  // The run isn't over after this: it stays current in TS_HANG_UP until the store lists it or the
  // patience ends.
  m_kCurrentTutorial->RequestFinish();
  GS_GameLog::Log(engine::Concat("强制结束了一个引导:", m_kCurrentTutorial->m_iID));
}

void LC_BeginnerTutorialManager::SetPauseTutorial(bool bPause) {
  m_bPauseTutorial = bPause;
  ScreenScript::Call(TutorialScreens::overlay, "SetMaskEnable", !bPause);
}

// Despite its name it handles no payment. It is the answer to the restart tip and unloads the
// game.
static void GotoPay(const engine::Value::List& /*arguments*/) {
  UT_CoroutineManager::Instance()->StartCast(GameMain::UnloadAll());
}

// An early tutorial can't go on without the server. After a restart it begins again where the server has it.
void LC_BeginnerTutorialManager::_offerRestart() {
  const auto network = NW_NetworkManager::Instance();
  // The current tutorial may have ended in the same update, so InTutorial is asked again. IDs up
  // to and including 4999 bring up the tip.
  if (!InTutorial() || pro_CurrentTutorialID() > lastEarlyTutorial || !network || network->m_bConnected)
    return;
  UI_TipManager::Instance()->ShowCommonTips(20001762, GotoPay, {});
}

// ---------------------------------------------------------------- the commander's new level

void LC_BeginnerTutorialManager::NeedShowLevelUpUIWhenAfterFree(int32_t curLevel, int32_t tarLevel) {
  // The notice is pending as long as the first level is below the second; equal levels mean there
  // is none.
  cacheLevelUp_CurLevel = curLevel;
  cacheLevelUp_TarLevel = tarLevel;
}

bool LC_BeginnerTutorialManager::_showLevelUp() {
  if (cacheLevelUp_CurLevel >= cacheLevelUp_TarLevel) return false;
  if (LC_ECSBattleManager& battles = *LC_ECSBattleManager::Instance();
      battles.GetIsLoadingPushmapBattleScene()) {
    // Reversed, so that the battle doesn't show it as well.
    battles.SetIfNeedShowLevelUpUIWhenAfterBattle(cacheLevelUp_TarLevel, cacheLevelUp_CurLevel);
    return false;
  }
  // The exchange hands over the old level and makes both cached values equal in one step. With 4
  // and 5 the notice gets 4 and 5 and the cache holds 5 and 5, so it shows once.
  TutorialScreens::ShowLevelUp(std::exchange(cacheLevelUp_CurLevel, cacheLevelUp_TarLevel),
                               cacheLevelUp_TarLevel);
  return true;
}

// Scripts reach these through the class.
template <int32_t Manager::* field>
static void DescribeShared(engine::Class<Manager>& type, const char* name) {
  // The instance is looked up at each access and not when the class is described, so scripts reach
  // the manager of the current game.
  type.StaticProperty<[] { return Manager::Instance()->*field; },
                      [](int32_t id) { Manager::Instance()->*field = id; }>(name);
}

void Describe(engine::Class<LC_BeginnerTutorialManager>& type) {
  using T = LC_BeginnerTutorialManager;
  DescribeShared<&T::m_iFirstEnterGameTutorialID>(type, "m_iFirstEnterGameTutorialID");
  DescribeShared<&T::m_iFirstEnterBigMapTutorialID>(type, "m_iFirstEnterBigMapTutorialID");
  DescribeShared<&T::m_iFirstJoinLeagueTutorialID>(type, "m_iFirstJoinLeagueTutorialID");
  type.Base<engine::Object>()
      .Scriptable()
      .New<>()
      .StaticProperty<&T::Instance>()
      .Constant("ALERT_RED_ID", T::ALERT_RED_ID)
      .Constant("ALERT_BLUE_ID", T::ALERT_BLUE_ID)
      .Constant("TUTORIAL_END_ID", T::TUTORIAL_END_ID)
      .Field<&T::m_bPauseTutorial>()
      .Property<&T::FirstEnterGame>()
      .Property<&T::pro_CurrentTutorialID>()
      .Property<&T::pro_CurrentTutorial>()
      .Property<&T::EnterGameCount, &T::SetEnterGameCount>()
      .Method<&T::Init>()
      .Method<&T::UpdateLogic>()
      .Method<&T::InTutorial>()
      .Method<&T::InRadarWaringTutorial>()
      .Method<&T::IsInBeginnerTutorial>()
      .Method<&T::SetIsInBeginnerTutorial>()
      .Method<&T::GetPauseTutorial>()
      .Method<&T::SetPauseTutorial>()
      .Method<&T::IsNotFinished>()
      .Method<&T::RemoveNotFinishTutorial>()
      .Method<&T::FinishedAllForceTutorial>()
      .Method<&T::GetIfFirstHeroTalent>()
      .Method<&T::IsFirstTechTutorial>()
      .Method<&T::RequestFinishTutorial>()
      .Method<&T::ProcessFirst>()
      .Method<&T::ForceEndCurrentTutorial>()
      .Method<&T::NeedShowLevelUpUIWhenAfterFree>();
}
