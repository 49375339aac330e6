#include "ui/screens/DebugCommands.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "app/GameMain.h"
#include "app/lua/LC_LuaManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "battle/replay/animation/AnimationHighSystem.h"
#include "battle/replay/data/ECSBattleData.h"
#include "battle/replay/front/LC_ECSBattleManager.h"
#include "battle/replay/settings/SettingManager.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/codecs/Text.h"
#include "engine/graphics/Shader.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/widgets/SnapScroller.h"
#include "launcher/config/GS_ClientConfigManager.h"
#include "net/NW_NetMonitor.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "ui/core/UI_Manager.h"
#include "ui/lua/ScreenScript.h"
#include "ui/screens/UISystem_DebugConsole.h"

using engine::Concat;
using engine::Preferences;
using engine::Ref;
using engine::SceneObject;
using engine::SnapScroller;

namespace {

using Words = std::vector<std::string>;
using Tell = std::function<void(const std::string&)>;

// Ends a command that can't be carried out; the line goes no further.
struct Refused {
  const char* reason = "";
};

constexpr Refused tooFewWords{"参数数量不足"};

template <class T>
T NumberOf(const std::string& word) {
  const std::optional<T> number = engine::ReadNumber<T>(word);
  if (!number) throw Refused{};
  return *number;
}

std::array<float, 4> Area(const Words& words) {
  std::array<float, 4> area;
  for (size_t i = 0; i < area.size(); ++i) area[i] = NumberOf<float>(words[i + 1]);
  return area;
}

void Open(const std::string& screen) {
  UI_Manager::Instance()->LoadUISystem(screen);
}

void BackToLogin() {
  UT_CoroutineManager::Instance()->StartCast(GameMain::UnloadAll());
}

void StartTestBattle(const Words& words) {
  // Of armour, infantry, planes and tanks.
  static const engine::OrderedMap<std::string, std::array<int32_t, 4>> armies{
      {"1", {1, 0, 0, 0}}, {"2", {1, 1, 0, 0}}, {"3", {1, 1, 1, 0}}, {"4", {1, 1, 1, 1}}, {"empty", {}}};
  if (words.size() > 1) {
    if (const auto* army = armies.Find(words[1]))
      for (const bool isAttacker : {true, false})
        for (const EntityType kind : unitKinds)
          SettingManager::SetSpawnNum(isAttacker, kind, (*army)[static_cast<size_t>(kind)]);
    if (words[1] == "bullet" || words[1] == "nobullet")
      AnimationHighSystem::CreateBullet = words[1] == "bullet";
  }
  ECSBattleData::Instance()->UpdateAssetData_ConsoleBattle();
  LC_SceneManager::Instance()->LoadScene_ECS();
  UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_DEBUG_CONSOLE");
}

void ShowTestGround() {
  UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_DEBUG_CONSOLE");
  UI_Manager::Instance()->HideAllSystemUI();
  LC_SceneManager::Instance()->ShowScene(SceneType::ST_FIGHT_SAND);
}

void ChangeUser(const Words& words) {
  if (words.size() < 2) throw tooFewWords;
  if (words[1].empty()) throw Refused{"参数错误"};
  UISystem_DebugConsole::CHANGED_USERID_DEBUG = words[1];
  BackToLogin();
}

void ChangeUserName(const Words& words) {
  if (words.size() < 2) throw Refused{"你还是填一个username啊"};
  Preferences::Shared().SetText("username", words[1]);
  BackToLogin();
}

void ShowCutScene(const Words& words) {
  ScreenScript::Open("UI_SYSTEM_CUTSCENE_WINDOW", "lua_UT_Helper.CreateCutSceneInfoTable", words[1]);
}

void ChangeServers(const Words& words) {
  using Type = GS_ClientConfigManager::ClientConfigType;
  if (words.size() < 2) throw tooFewWords;
  const auto type = NumberOf<int32_t>(words[1]);
  if (type < 0 || type > static_cast<int32_t>(Type::eIntranetConfigPellan)) throw Refused{};
  UT_CoroutineManager::Instance()->StartCast(
      GS_ClientConfigManager::Instance()->ReadPackageClientOtherConfig(static_cast<Type>(type), false));
}

void TuneScroller(const Words& words, const Tell& tell) {
  const Ref<SnapScroller> scroller = engine::Scenes::FindFirst<SnapScroller>();
  if (!scroller) return;
  SnapScroller::Settings& own = scroller->GetSettings();
  if (words.size() != 3)
    return tell(Concat("TransitionSpeed:", own.transitionSpeed, "  FastSwipe:", own.fastSwipeThreshold,
                       "  FastSwipeVelocity:", own.fastSwipeVelocity));
  const std::string what = engine::LowerCase(words[1]);
  SnapScroller::Settings& later = SnapScroller::defaults;
  if (what == "transitionspeed") own.transitionSpeed = later.transitionSpeed = NumberOf<float>(words[2]);
  if (what == "fastswipe")
    own.fastSwipeThreshold = later.fastSwipeThreshold = static_cast<float>(NumberOf<int32_t>(words[2]));
  if (what == "fastswipevelocity")
    own.fastSwipeVelocity = later.fastSwipeVelocity = static_cast<float>(NumberOf<int32_t>(words[2]));
}

// The first time it begins to count the answers of the servers; later it shows them.
void ShowTraffic(const Words& words, const Tell& tell) {
  NW_NetMonitor& monitor = *NW_NetMonitor::Instance();
  if (!monitor.IsActive()) {
    monitor.Init();
    monitor.StartMonitor();
  }
  if (words.size() > 1)
    return monitor.SetSortType(words[1] == "size" ? NW_NetMonitor::ST_SIZE : NW_NetMonitor::ST_COUNT);
  const NW_NetMonitor::Traffic& answers = monitor.DownLoad();
  for (const NW_NetMonitor::MsgRecord* each : answers.m_kMsgRecordSortList)
    tell(Concat(each->m_url, ": ", each->m_iMsgCount, ", ", each->m_iMsgTotalSize, " bytes, ",
                std::lround(each->m_fAvgDelay), " ms"));
  tell(Concat("all: ", answers.m_iTotalMsgCount, ", ", answers.m_iTotalMsgSize, " bytes; in a second up to ",
              answers.m_iMaxMsgCountInPerSec, ", ", answers.m_iMaxMsgSizeInPerSec, " bytes"));
}

template <void (LC_Scene_MainCity::*Change)()>
void ChangeSeason(const Words&, const Tell&) {
  const Ref<LC_SceneManager> scenes = LC_SceneManager::Instance();
  if (!scenes) return;
  if (const auto city = scenes->GetScene<LC_Scene_MainCity>(SceneType::ST_MAIN_CITY)) (*city.*Change)();
}

std::vector<Ref<SceneObject>> m_RunningGameobj;  // that were hidden

void HideObject(const Words& words) {
  const Ref<SceneObject> object = engine::Scenes::FindObject(words[1]);
  if (!object) return;
  object->SetActive(false);
  m_RunningGameobj.push_back(object);
}

void ShowObject(const Words& words) {
  std::erase_if(m_RunningGameobj, [](const auto& each) { return !each; });
  const auto found =
      std::ranges::find(m_RunningGameobj, words[1], [](const auto& each) { return each->Name(); });
  if (found == m_RunningGameobj.end()) return;
  const Ref<SceneObject> object = *found;
  m_RunningGameobj.erase(found);
  object->SetActive(true);
}

enum class Then { Stop, Send };

struct Command {
  const char* word;
  size_t least, most;  // words, this one included; with others nothing is done
  Then then;
  void (*run)(const Words& words, const Tell& tell);
  bool isAnyCase = false;
};

constexpr size_t any = 1000;

// A function that only needs the words.
template <void (*F)(const Words&)>
void Run(const Words& words, const Tell&) {
  F(words);
}

const Command commands[]{
    {"dc", 1, any, Then::Stop, [](const auto&...) { Open("UI_SYSTEM_DEBUG_CAM"); }},
    {"ft", 1, any, Then::Stop,
     [](const auto&...) { LC_SceneManager::Instance()->ShowScene(SceneType::ST_FIGHT_REPLAY); }},
    {"testground", 1, any, Then::Stop, [](const auto&...) { ShowTestGround(); }},
    {"ecs", 1, any, Then::Stop, Run<StartTestBattle>},
    {"tb", 1, any, Then::Send, [](const auto&...) { LC_ECSBattleManager::Instance()->ShowTutorialBattle(); }},
    {"br", 1, any, Then::Stop,
     [](const auto&...) {
       bool& shown = GameMain::Instance()->m_bShowBattleReply;
       shown = !shown;
     }},
    {"clearchat", 1, any, Then::Stop, [](const auto&...) {}},
    {"changeuser", 1, any, Then::Stop, Run<ChangeUser>},
    {"cleardata", 1, any, Then::Send,
     [](const auto&...) { LC_BeginnerTutorialManager::Instance()->SetEnterGameCount(0); }},
    {"cs", 2, any, Then::Stop, Run<ShowCutScene>},
    {"dcs", 1, any, Then::Send, [](const auto&...) { Preferences::Shared().DeleteAll(); }},
    {"ui", 2, any, Then::Stop, [](const Words& words, const auto&) { Open(words[1]); }},
    {"setnet", 1, any, Then::Stop, Run<ChangeServers>},
    {"net", 1, 2, Then::Stop, ShowTraffic},
    {"Login", 1, any, Then::Send, [](const auto&...) { BackToLogin(); }},
    {"username", 1, any, Then::Send, Run<ChangeUserName>},
    {"dostring", 2, 2, Then::Send,
     [](const Words& words, const auto&) { LC_LuaManager::Instance()->DoFile(words[1]); }, true},
    {"loopscroll", 1, any, Then::Send, TuneScroller, true},
    {"setviewport", 5, 5, Then::Send,
     [](const Words& words, const auto&) {
       std::apply(UISystem_DebugConsole::SetUICameraViewport, Area(words));
     }},
    {"setviewportx", 5, 5, Then::Send,
     [](const Words& words, const auto&) {
       std::apply(UISystem_DebugConsole::SetUICameraViewportForIphoneX, Area(words));
     }},
    {"showiphonexborder", 2, 2, Then::Send,
     [](const Words& words, const auto&) { UISystem_DebugConsole::ShowIphoneXBorder(words[1]); }},
    {"showequip", 1, any, Then::Send, [](const auto&...) { Open("UI_SYSTEM_EQUIP_FACTORY"); }},
    {"winter", 1, any, Then::Send, ChangeSeason<&LC_Scene_MainCity::WinterIsComing>},
    {"summer", 1, any, Then::Send, ChangeSeason<&LC_Scene_MainCity::SummerIsComing>},
    {"desert", 1, any, Then::Send, ChangeSeason<&LC_Scene_MainCity::DesertIsComing>},
    {"open", 2, 2, Then::Send, Run<ShowObject>},
    {"close", 2, 2, Then::Send, Run<HideObject>},
    {"lod", 2, 2, Then::Send,
     [](const Words& words, const auto&) { engine::Shader::SetDetailLimit(NumberOf<int32_t>(words[1])); }},
};

}  // namespace

bool RunDebugCommand(std::string_view line, const Tell& tell) {
  const std::vector<std::string_view> parts = engine::Split(line, ' ');
  const Words words(parts.begin(), parts.end());
  const std::string lowered = engine::LowerCase(words[0]);
  const auto command = std::ranges::find_if(
      commands, [&](const Command& each) { return each.word == (each.isAnyCase ? lowered : words[0]); });
  if (command == std::end(commands)) return true;
  try {
    if (words.size() >= command->least && words.size() <= command->most) command->run(words, tell);
  } catch (const Refused& refused) {
    if (*refused.reason) tell(refused.reason);
    return false;
  }
  return command->then == Then::Send;
}
