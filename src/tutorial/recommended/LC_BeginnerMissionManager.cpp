#include "tutorial/recommended/LC_BeginnerMissionManager.h"

#include "app/scenes/LC_SceneManager.h"
#include "config/LC_DBManager.h"
#include "config/cells/Tutorial.h"
#include "engine/core/Class.h"
#include "net/NW_Request.h"
#include "stores/progress/AS_BeginnerMission.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "tutorial/recommended/LC_RecTutorialManager.h"
#include "ui/lua/ScreenScript.h"

static bool IsCityShown() {
  return LC_SceneManager::Instance()->GetCurrentShowSceneType() == SceneType::ST_MAIN_CITY;
}

// ---------------------------------------------------------------- chapters

bool LC_BeginnerMissionManager::ChapterMissionEnable() const {
  return Store<AS_BeginnerMission>() && !Store<AS_BeginnerMission>()->m_bOldPlayer;
}

int32_t LC_BeginnerMissionManager::MAX_CHAPTER_NUM() const {
  return static_cast<int32_t>(
      LC_DBManager::Instance()->m_kCSVBeginnerMissionTutorialChapter->m_kDataEntryTable.Size());
}

int32_t LC_BeginnerMissionManager::CurrentChapter() const {
  return static_cast<int32_t>(Store<AS_BeginnerMission>()->m_iCurrentChapter);
}

void LC_BeginnerMissionManager::SetCurrentChapter(int32_t chapter) {
  Store<AS_BeginnerMission>()->m_iCurrentChapter = chapter;
}

bool LC_BeginnerMissionManager::IsMissionAllFinished() const {
  if (!ChapterMissionEnable() || CurrentChapter() <= 0) return true;
  const uint32_t* state = Store<AS_BeginnerMission>()->m_kChapterRewardMap.Find(MAX_CHAPTER_NUM());
  return state && *state == Rewarded;
}

int32_t LC_BeginnerMissionManager::GetChapterLimit(int32_t chapter) const {
  return ChapterMissionEnable() && chapter >= 0 && chapter <= MAX_CHAPTER_NUM() ? cells::ChapterLevel(chapter)
                                                                                : 99;
}

void LC_BeginnerMissionManager::StartFirstChapter() {
  if (!ChapterMissionEnable()) return;
  SetCurrentChapter(1);
  hasShowChapterStartTip = false;
}

void LC_BeginnerMissionManager::FinishCurrentChapter() {
  if (ChapterMissionEnable()) hasShowChapterStartTip = false;
}

// ---------------------------------------------------------------- tips

bool LC_BeginnerMissionManager::CheckCanShowChapterTip() const {
  return !IsMissionAllFinished() && !LC_BeginnerTutorialManager::Instance()->IsInBeginnerTutorial() &&
         Store<AS_Building>()->GetMainCityLevel() >= GetChapterLimit(CurrentChapter());
}

void LC_BeginnerMissionManager::ShowChapterTip() {
  if (HasShowChapterStartTip() || !IsCityShown() || !CheckCanShowChapterTip()) return;
  hasShowChapterStartTip = true;
  ShowChapterTip(CurrentChapter(), false);
}

void LC_BeginnerMissionManager::ShowChapterTip(int32_t chapterNum, bool chapterEnd) const {
  if (ChapterMissionEnable())
    ShowMissionTip(MissionTipType::ChapterTip, "", chapterNum, chapterEnd ? "end" : "start");
}

void LC_BeginnerMissionManager::ShowMissionTip(MissionTipType type, const std::string& dColor,
                                               int32_t chapter, const std::string& chapterState) const {
  const std::string prefix = "UI_SYSTEM_BEGINNER_MISSION_TIP_";
  const auto open = [&](const char* name) { UI_Manager::Instance()->LoadUISystem(prefix + name); };
  switch (type) {
    case MissionTipType::SimpleTip:
      if (dColor == "blue" || dColor == "red") open(dColor == "blue" ? "ALERT_BLUE" : "ALERT_RED");
      return;
    case MissionTipType::ChapterTip:
      if (chapterState == "start" || chapterState == "end")
        ScreenScript::Open(prefix + (chapterState == "start" ? "CHAPTER_START" : "CHAPTER_END"),
                           "lua_UT_Helper.CreateBeginnerMissionChapterData", chapter);
      return;
    case MissionTipType::TechTip:
      return open("TECH");
    case MissionTipType::MessageTip:
      return open("MESSAGE");
    case MissionTipType::ChatTip:
      return open("CHAT");
  }
}

// ---------------------------------------------------------------- missions

int32_t LC_BeginnerMissionManager::GetMissionDoneCondition(int32_t taskID) const {
  const auto* task = LC_DBManager::Instance()->m_kCSVBeginnerMissionTutorialTask->GetEntryPtr(taskID);
  return task ? cells::TaskGoal(task) : 1;
}

int32_t LC_BeginnerMissionManager::GetMissionState(int32_t taskID) {
  MissionTaskData* mission = Store<AS_BeginnerMission>()->m_kMissionRewardMap.Find(taskID);
  if (!mission) return Open;
  if (mission->Reward == Open && std::cmp_greater_equal(mission->Progress, GetMissionDoneCondition(taskID)))
    mission->Reward = Done;
  return static_cast<int32_t>(mission->Reward);
}

void LC_BeginnerMissionManager::GetSingleMissionReward(int32_t missionID) {
  if (GetMissionState(missionID) == Done)
    Store<AS_BeginnerMission>()->m_kMissionRewardMap.Find(missionID)->Reward = Rewarded;
}

bool LC_BeginnerMissionManager::CheckMissionIsInChapter(int32_t chapter, int32_t missionID) const {
  return std::ranges::count(cells::ChapterTasks(chapter), missionID) > 0;
}

std::vector<int32_t> LC_BeginnerMissionManager::_currentMissions() const {
  std::vector<int32_t> missions;
  for (const auto& [id, mission] : Store<AS_BeginnerMission>()->m_kMissionRewardMap)
    if (CheckMissionIsInChapter(CurrentChapter(), static_cast<int32_t>(id)))
      missions.push_back(static_cast<int32_t>(id));
  return missions;
}

bool LC_BeginnerMissionManager::CheckCanGetChapterReward() {
  return std::ranges::none_of(_currentMissions(), [this](int32_t id) { return GetMissionState(id) == Open; });
}

bool LC_BeginnerMissionManager::GetChapterMissionReward() {
  if (!CheckCanGetChapterReward()) return false;
  const auto onAnswer = [news = Store<AS_BeginnerMission>()->ExpectNews()](NW_Task*) { return true; };
  for (const int32_t id : _currentMissions()) {
    if (GetMissionState(id) != Done) continue;
    NW_Request::SendIdLast("chaptertaskreward",
                           {NW_Param::Int("cid", CurrentChapter()), NW_Param::Int("tid", id)}, onAnswer);
    GetSingleMissionReward(id);
  }
  Store<AS_BeginnerMission>()->SetChapterRewardStatus(CurrentChapter(), Rewarded);
  return true;
}

int32_t LC_BeginnerMissionManager::GetCanReceiveRewardNum() {
  const auto done =
      std::ranges::count_if(_currentMissions(), [this](int32_t id) { return GetMissionState(id) == Done; });
  return static_cast<int32_t>(done) + CheckCanGetChapterReward();
}

// ---------------------------------------------------------------- guides

bool LC_BeginnerMissionManager::StartMissionConditionTutorial(int32_t missionID) const {
  return LC_RecTutorialManager::Instance()->StartMissionConditionTutorial(missionID);
}

void LC_BeginnerMissionManager::ShowMissionTutorial(int32_t missionTutorialID) const {
  if (IsCityShown()) LC_RecTutorialManager::Instance()->StartMissionTutorial(missionTutorialID);
}

void Describe(engine::Class<LC_BeginnerMissionManager>& type) {
  using T = LC_BeginnerMissionManager;
  using enum T::MissionTipType;
  using Text = const std::string&;
  type.Scriptable()
      .Enum<SimpleTip, ChapterTip, TechTip, MessageTip, ChatTip>()
      .StaticProperty<&T::Instance>()
      .Property<&T::ChapterMissionEnable>()
      .Property<&T::CurrentChapter, &T::SetCurrentChapter>()
      .Method<&T::CurrentChapter>("GetCurrentChapter")
      .Method<&T::CheckCanShowChapterTip>("CheckShowMission")
      .Method<engine::Overload<>(&T::ShowChapterTip)>()
      .Method<engine::Overload<int32_t, bool>(&T::ShowChapterTip)>()
      .Method<[](T& missions, T::MissionTipType tip, Text color) { missions.ShowMissionTip(tip, color); }>(
          "ShowMissionTip")
      .Method<[](T& missions, T::MissionTipType tip, Text color, int32_t chapter, Text state,
                 engine::Rest /*chatData*/) { missions.ShowMissionTip(tip, color, chapter, state); }>(
          "ShowMissionTip")
      .Method<[](T&, int32_t /*taskID*/) { return true; }>("GetMissionCanTutorial")
      .Method<&T::HasShowChapterStartTip>()
      .Method<&T::SetHasShowChapterStartTip>()
      .Method<&T::IsLastChapter>()
      .Method<&T::IsMissionAllFinished>()
      .Method<&T::StartFirstChapter>()
      .Method<&T::GetChapterLimit>()
      .Method<&T::CheckCanShowChapterTip>()
      .Method<&T::FinishCurrentChapter>()
      .Method<&T::GetMissionDoneCondition>()
      .Method<&T::GetMissionState>()
      .Method<&T::GetSingleMissionReward>()
      .Method<&T::GetChapterMissionReward>()
      .Method<&T::CheckCanGetChapterReward>()
      .Method<&T::GetCanReceiveRewardNum>()
      .Method<&T::StartMissionConditionTutorial>()
      .Method<&T::ShowMissionTutorial>();
}
