#include "tutorial/beginner/LC_TutorialCondition.h"

#include "app/scenes/LC_SceneManager.h"
#include "city/jobs/LC_LocalAction_Base.h"
#include "engine/codecs/Text.h"
#include "stores/AllStores.h"
#include "tutorial/TutorialScreens.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "tutorial/recommended/LC_BeginnerMissionManager.h"
#include "util/LC_Helper.h"
#include "util/UT_Math.h"

namespace {

using Arguments = LC_TutorialCondition::Arguments;

std::string Word(const Arguments& arguments, size_t place) {
  return place < arguments.size() ? arguments[place] : "";
}

int32_t Int(const Arguments& arguments, size_t place, int32_t byDefault = 0) {
  return place < arguments.size() ? UT_Math::ParseInt(arguments[place]) : byDefault;
}

uint32_t Unsigned(const Arguments& arguments, size_t place) {
  return UT_Math::ParseUInt(Word(arguments, place));
}

// For keywords that take both of their arguments or none.
std::pair<int32_t, int32_t> Both(const Arguments& arguments, int32_t secondByDefault) {
  if (arguments.size() < 2) return {0, secondByDefault};
  return {Int(arguments, 0), Int(arguments, 1)};
}

bool IsShown(const std::string& screen) {
  const auto root = UI_Manager::Instance()->GetUISystem(screen);
  return root && root->ActiveSelf();
}

template <bool (AS_Hero::*test)(uint32_t) const>
bool AnyHero(const Arguments&) {
  const AS_Hero& heroes = *Store<AS_Hero>();
  return std::ranges::any_of(heroes.m_kHeroIDList, [&](uint32_t id) { return (heroes.*test)(id); });
}

// The job's type; then the type of the building that it runs in, or 0 and the seconds that it has run.
bool IsJobRunning(const Arguments& a) {
  const auto type = static_cast<Protocol::ActionType>(Int(a, 0));
  if (Int(a, 1) >= 1) {
    const std::vector<int32_t>* buildings = Store<AS_Building>()->GetBuildingSlotIDList(Int(a, 1));
    return buildings && std::ranges::any_of(*buildings, [type](int32_t building) {
             AS_LocalAction::Jobs jobs;
             Store<AS_LocalAction>()->GetActionBySlotIDAndActionType(building, type, jobs);
             return !jobs.empty();
           });
  }
  const auto job = Store<AS_LocalAction>()->GetActionByType(type);
  if (!job) return false;
  const uint64_t total = job->GetActionTotalTime();
  return total - std::min(total, job->GetActionLeftTime()) >= UT_Math::ParseULong(Word(a, 2));
}

bool HasAtMostBuildings(const Arguments& a) {
  const AS_Building& buildings = *Store<AS_Building>();
  const int32_t count = buildings.GetBuildingCount(Int(a, 0));
  return count >= 1 && count <= Int(a, 1, 1) && buildings.HaveBuildingByType(Int(a, 0));
}

bool HasInfantry(const Arguments& a) {
  const auto* units = Store<AS_Unit>()->GetUnitByLevelAndType(1, 120);
  return units && units->m_iCount >= Int(a, 0, 1);
}

bool DoUnitsWait(const Arguments& a) {
  const AS_Building& buildings = *Store<AS_Building>();
  const AS_Building::Entry building = buildings.FindDataEntry(buildings.GetSlotIDByBuildTypeID(Int(a, 0)));
  return building && building->m_kUnitAssetPB && !building->m_kUnitAssetPB->units.empty();
}

bool CanShowGift(const Arguments&) {
  bool can = false;
  engine::Guarded(*UI_Manager::Instance(), [&] {
    can = ScreenScript::Function(TutorialScreens::mainScreen, "CanStartGiftTutorial")().Flag();
  });
  return can;
}

const std::pair<std::string_view, bool (*)(const Arguments&)> keywords[] = {
    {"IN_UI", [](auto& a) { return !Word(a, 0).empty() && UI_Manager::Instance()->IsSystemUIInTop(a[0]); }},
    {"FIRST_ENTER_GAME", [](auto&) { return LC_BeginnerTutorialManager::Instance()->FirstEnterGame(); }},
    {"FIRST_ENTER_BIGMAP", [](auto&) { return Store<AS_BeginnerTutorial>()->m_bFirstEnterBigMap; }},
    {"FIRST_JOIN_LEAGUE", [](auto&) { return Store<AS_League>()->InLeague(); }},
    {"SCENE_TYPE",
     [](auto& a) { return LC_SceneManager::Instance()->GetCurrentShowSceneTypeLua() == Int(a, 0, -1); }},
    {"PRE_TUTORIAL", [](auto& a) { return Store<AS_BeginnerTutorial>()->IsFinished(Unsigned(a, 0)); }},
    {"PLAYER_LEVEL", [](auto& a) { return Store<AS_CharExp>()->GetCharLevel() >= Int(a, 0); }},
    {"BUILDING_LEVEL",
     [](auto& a) {
       const auto [type, level] = Both(a, 0);
       return Store<AS_Building>()->GetBuildingMaxLevel(type) >= level;
     }},
    {"ACTION_PROCESSING", IsJobRunning},
    {"GET_HERO", [](auto& a) { return Store<AS_Hero>()->ContainsHero(Unsigned(a, 0)); }},
    {"CHECK_TASK_STATE",
     [](auto& a) {
       const auto [task, state] = Both(a, 1);
       return static_cast<int32_t>(LC_Helper::CheckTaskState(task)) == state;
     }},
    {"GET_BUILDING", HasAtMostBuildings},
    {"CHECK_HAVE_UNIT", HasInfantry},
    {"ENABLE_UI", [](auto& a) { return IsShown(Word(a, 0)); }},
    {"BUILDING_HAVE_UNIT", DoUnitsWait},
    {"HERO_CAN_RANKUP", AnyHero<&AS_Hero::CheckHeroCanRaiseRank>},
    {"HERO_CAN_STARUP", AnyHero<&AS_Hero::CheckHeroCanRaiseStar>},
    {"PUSHMAP_CHAPTER",
     [](auto& a) { return Store<AS_PushMap>()->GetCurrentMapID(Unsigned(a, 0)) > Unsigned(a, 1); }},
    {"DEFENSE_HAVE_HERO", [](auto& a) { return Store<AS_Defense>()->GetDefenseHeroCount() >= Int(a, 0); }},
    {"CHECK_HAVE_ITEM", [](auto& a) { return Store<AS_Item>()->GetItemCount(Int(a, 0)) >= Int(a, 1); }},
    {"CHECK_MISSION_STATE",
     [](auto& a) { return LC_BeginnerMissionManager::Instance()->GetMissionState(Int(a, 0)) == Int(a, 1); }},
    {"CHECK_ACTIVE_STATE",
     [](auto& a) { return Store<AS_Active_Task>()->GetActiveScore() >= Unsigned(a, 0); }},
    {"CHECK_GIFT_ANIM", CanShowGift}};

}  // namespace

LC_TutorialCondition::LC_TutorialCondition(std::string_view kConditionText) {
  const std::vector<std::string_view> words = engine::Split(kConditionText, ' ');
  m_kValusList.assign(words.begin() + 1, words.end());
  for (const auto& [keyword, test] : keywords)
    if (keyword == words[0]) m_kTest = test;
  if (kConditionText.empty())
    engine::Log::Error("Tutorial condition config error.");
  else if (!m_kTest)
    engine::Log::Error(engine::Concat("Unsupported condition!!! condition=", words[0]));
}

std::vector<LC_TutorialCondition> LC_TutorialCondition::ParseList(std::string_view kText) {
  std::vector<LC_TutorialCondition> conditions;
  if (!kText.empty())
    for (const std::string_view text : engine::Split(kText, '|')) conditions.emplace_back(text);
  return conditions;
}

bool LC_TutorialCondition::Check() const {
  // All stores are made and dropped together.
  return m_kTest && Store<AS_BeginnerTutorial>() && !IsShown("UI_SYSTEM_VIDEO_PLAYER") &&
         m_kTest(m_kValusList);
}
