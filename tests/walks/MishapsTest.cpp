// Whatever becomes of a request, the player can go on: each is lost once, or its answer is, or it comes late
// or is a refusal.
#include <gmock/gmock.h>

#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "chat/public/LC_ChatController.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "protocol/Alliance.h"
#include "protocol/March.h"
#include "protocol/Task.h"
#include "render/camera/CA_Controller_Base.h"
#include "server/Rules.h"
#include "stores/army/AS_Hero.h"
#include "stores/army/AS_TeamConfig.h"
#include "stores/city/AS_LocalAction.h"
#include "stores/city/AS_MainCitySkin.h"
#include "stores/economy/AS_Resource.h"
#include "stores/player/AS_CommanderFashion.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/social/AS_Chat.h"
#include "stores/social/AS_League.h"
#include "stores/social/AS_LeagueBox.h"
#include "support/LateAnswers.h"
#include "tutorial/recommended/LC_BeginnerMissionManager.h"
#include "tutorial/story/LC_DrawCardDirector.h"
#include "ui/core/UI_Manager.h"
#include "ui/lua/ScreenScript.h"
#include "ui/screens/UI_Component_HeadItem.h"
#include "util/LC_Helper.h"
#include "walks/ChatScreens.h"
#include "world/marches/LC_GlobalActionManager.h"
#include "world/scene/LC_Scene_World.h"

namespace {

enum class Mishap { LostRequest, LostAnswer, LateAnswer, Refusal };

class Mishaps : public ChatScreens, public testing::WithParamInterface<Mishap> {
 protected:
  using Value = std::function<std::string()>;

  // What sends a request, and what the player sees by it: that changes, once the request has succeeded.
  struct Act {
    const char* request;
    std::function<void()> play;
    Value value;
    enum {
      Order,     // isn't done; then the player is told, and gives it again
      Question,  // fails without a word; the player asks again
      Page,      // comes right by itself
    } kind = Order;
  };

  Mishaps() {
    Server().SetReceiver([this](const std::string& path) {
      using enum SandboxServer::Reception;
      if (GetParam() == Mishap::LostRequest && Meets(path)) return Lost;
      return GetParam() == Mishap::Refusal && Meets(path) ? Refused : Read;
    });
    Server().SetTamperer([this](const std::string& path, std::string& /*answer*/) {
      if (GetParam() == Mishap::LostAnswer) return !Meets(path);
      if (GetParam() == Mishap::LateAnswer && Meets(path))
        lateAnswers_.Hold(engine::WallClock::UtcMilliseconds() + 8000);
      return true;
    });
  }
  ~Mishaps() override {
    lateAnswers_.SendAll();
    Server().Stop();
  }

  void Try(const Act& act) {
    SCOPED_TRACE(act.request);
    const std::string before = act.value();
    Arm(act.request);
    act.play();
    if (GetParam() == Mishap::Refusal && act.kind == Act::Order)
      EXPECT_TRUE(PlayUntil([] { return !Tips().empty(); }, 2)) << "it isn't told";
    Pass(1);
    EXPECT_EQ(Arm(""), "") << "it wasn't sent";
    Skip(8);
    lateAnswers_.SendDue();
    Skip(6);
    const bool isDone =
        GetParam() == Mishap::LateAnswer || (GetParam() == Mishap::LostAnswer && act.kind == Act::Order);
    if (act.kind != Act::Page && act.value() == before) {
      EXPECT_FALSE(isDone) << "its answer is ignored";
      act.play();
    }
    WaitUntil([&] { return act.value() != before; });
    UI_Manager::Instance()->UnLoadAllTopUI();
    Pass(0.5f);
    for (const std::string& error : TakeErrors())
      EXPECT_THAT(error, testing::ContainsRegex("tatus|Snap Fail|Not Have|remove private chat error"));
  }

  static std::vector<std::string> Tips() {
    const auto screen = UI_Manager::Instance()->GetUISystem("UI_SYSTEM_TIPS_ANIMATION");
    return screen ? VisibleTexts(screen.Get()) : std::vector<std::string>();
  }
  void LookAtCity(const engine::Vector3& point) {
    GameMain::Instance()->GetMainCameraCtrl()->LookAt(point, true);
    Step();
  }
  // The first of that type.
  engine::Ref<LC_Building_Base> Visit(int32_t type) {
    const auto building = LC_SceneManager::Instance()->GetMainCity()->GetBuildingBaseByType(type).at(0);
    LookAtCity(building->GetTransform().Position());
    return building;
  }
  void Order(int32_t type, const std::string& button) {
    const engine::Rect area = Visit(type)->GetPosRect();
    Tap(engine::Vector3{area.x + area.width / 2, 0, area.y + area.height / 2});
    Tap({"UI_SYSTEM_BUILDING_ACTION_LIST", "Btn_Action_" + button});
  }

  void StationTroops() {
    TapTile(308, 299);
    Tap({menu, "Station"});
    ConfirmOrder();
  }

  std::vector<Act> Pages();
  std::vector<Act> InTheCity();
  std::vector<Act> InTheWorld();
  std::vector<Act> InTheChat();

 private:
  // The next request of that name meets the mishap. Gives the name of the former one, if it has met none.
  std::string Arm(const std::string& request) {
    const std::lock_guard lock(mutex_);
    return std::exchange(armed_, request);
  }
  bool Meets(const std::string& path) {
    const std::lock_guard lock(mutex_);
    return !armed_.empty() && path == "/" + armed_ && (armed_.clear(), true);
  }

  std::mutex mutex_;
  std::string armed_;
  LateAnswers lateAnswers_;
};

// What is visible there; nothing while it isn't.
std::function<std::string()> Shown(const char* screen, const char* path) {
  return [=] {
    const auto place = Target(screen, path).Find();
    std::string texts;
    if (place)
      for (const std::string& text : VisibleTexts(place->object.Get())) texts += text + "\n";
    return texts;
  };
}
std::string Cash(int32_t kind) {
  return engine::ToText(Store<AS_Resource>()->GetCash(kind));
}

std::vector<Mishaps::Act> Mishaps::Pages() {
  static constexpr const char *page = "UI_SYSTEM_PLAYERINFO", *letters = "UI_SYSTEM_LETTERS",
                              *allies = "UI_SYSTEM_LEAGUE_HELP", *units = "UI_SYSTEM_UNITS",
                              *team = "UI_SYSTEM_UNIT_CONFIG_INFO", *portraits = "UISYSTEM_CUSTOM_HEAD";
  const auto open = [](const char* screen) {
    return [=] {
      if (!UI_Manager::Instance()->IsUIOpened(screen)) UI_Manager::Instance()->LoadUISystem(screen);
    };
  };
  const auto press = [=, this](const char* screen, const char* button) {
    return [=, this] {
      open(screen)();
      Pass(0.5f);  // until what it shows has come
      Tap({screen, button});
    };
  };
  const auto rename = [=, this] {
    open(page)();
    Type({page, "NameField"}, "Rowan");
    Tap({page, "Rename"});
  };
  const auto saveTeam = [=, this] {
    open(units)();
    if (!UI_Manager::Instance()->IsUIOpened(team)) Tap({units, "Team2"});
    Tap({team, "Save"});
  };
  const auto read = [=, this] {
    open(letters)();
    Tap("2026-06-01");
  };
  const auto showGrim = [] { ScreenScript::Open(page, "lua_UT_Helper.CreateUserInfoTable", 2, grim); };
  const auto showSharedFight = [] {
    const uint64_t fight = 2, owner = GameMain::Instance()->GetPlayerId();
    ScreenScript::Open(letters, "lua_UT_Helper.CreateBattleReportTable", fight + (owner << 32));
  };
  const auto choosePortrait = [=, this] {
    open(portraits)();
    Pass(0.5f);
    const auto screen = UI_Manager::Instance()->GetUISystem(portraits);
    Tap(engine::Ref(screen->GetAllBelow<UI_Component_HeadItem>().at(1)->Owner()));
    Tap({portraits, "Save"});
  };
  return {
      {"getuserlistsimpleinfo", showGrim, Shown(page, "Facts"), Act::Page},
      {"getmaildetail", showSharedFight, Shown(letters, "Page/Subject"), Act::Page},
      {"readmail", read, Shown(mainScreen, "MailButton/Badge")},
      {"changecommanderfashion", choosePortrait,
       [] { return engine::ToText(Store<AS_CommanderFashion>()->GetInUseHeadID()); }},
      {"dailygift", press("UI_SYSTEM_WALFARE", "Go"), [] { return Cash(100); }},
      {"freesupply", press("UISYSTEM_SUPPLY_MAIN", "Go"), [] { return Cash(1); }},
      {"changeskin", press("UI_SYSTEM_CITY_SKIN", "Go"),
       [] { return engine::ToText(Store<AS_MainCitySkin>()->GetCurrentActiveSkinId()); }},
      {"useitem", press("UI_SYSTEM_BACKPACK", "Use"), [] { return Cash(1) + Cash(2); }},
      {"changename", rename, [] { return GameMain::Instance()->GetPlayerName(); }},
      {"saveteamconf", saveTeam, [] { return engine::ToText(Store<AS_TeamConfig>()->ExistData(2)); }},
      {"receivemail", press(letters, "Take"), [] { return Cash(100); }},
      {"powerranking", open("UI_SYSTEM_RANKING"), Shown("UI_SYSTEM_RANKING", "Places"), Act::Page},
      {"leaguehelpdetail", open(allies), Shown(allies, "Requests"), Act::Page},
      {"leaguehelp", press(allies, "Request(Clone)/Help"), Shown(allies, "Prestige")},
      {"getleaguemessage", press(allies, "BoardTab"), Shown(allies, "Board"), Act::Page},
      {"getleaguestatus", press(allies, "LogTab"), Shown(allies, "Log"), Act::Page},
  };
}

std::vector<Mishaps::Act> Mishaps::InTheCity() {
  constexpr int32_t camp = 1020000, mine = 1090000, gemMine = 1240000;
  static constexpr const char *activation = "UI_SYSTEM_ACTIVE_TIP", *pools = "UI_SYSTEM_NEWDRAWCARD";
  using enum Protocol::ActionType;
  const auto jobs = [] {
    return engine::ToText(
        Store<AS_LocalAction>()->GetActionCountInRange(AT_PRODUCTION_BEGIN, AT_PRODUCTION_END));
  };
  const auto press = [this](const char* button) { return [=, this] { Tap({"Low", button}); }; };
  const auto train = [this] {
    Order(camp, "Train");
    ConfirmOrder();
  };
  const auto hasten = [this] {
    Order(camp, "SpeedUp");
    Tap({"UI_SYSTEM_BUILDING_SPEEDUP", "Item1/Use"});
  };
  const auto collect = [this] {
    const auto building = Visit(mine);
    Tap(engine::Vector2(
            engine::Camera::Main()->WorldToViewport(building->m_kUITransform->GetTransform().Position())) +
        engine::Vector2{0, 0.03f});
  };
  const auto openBox = [this] {
    const engine::Vector3 box{76.5f, 0, 40.5f};
    LookAtCity(box);
    if (!Target("Low", "Open").Find()) Tap(box);
    Tap({"Low", "Open"});
  };
  const auto hasAskedForHelp = [] {
    const auto& boxes = Store<AS_LeagueBox>()->GetMyBoxList();
    return engine::ToText(std::ranges::count(boxes, true, [](const auto& box) { return box->isSendMsg; }));
  };
  const auto claim = [this] {
    Skip(120);
    Tap({"Low", "Claim"});
  };
  const auto clearPlot = [this] {
    LookAtCity({102.5f, 0, 30.5f});
    Tap({"Low", "Top/Start"});
    Tap({"UI_SYSTEM_CITY_EVENT_PANEL", "Go"});
  };
  const auto activate = [this] {
    ScreenScript::Open(activation, "GetLuaTable", std::vector{Visit(gemMine)->BuildingID()});
    Tap({activation, "Go"});
  };
  const auto recruit = [this] {
    if (!LC_DrawCardDirector::Instance()) LC_SceneManager::Instance()->LoadDrawCard();
    Tap({pools, "Normal"});
  };
  return {{"maincityevent", clearPlot, Shown("Low", "Top/Running")},
          {"handleDiamondMine", activate, [this] { return engine::ToText(Visit(gemMine)->IsActive()); }},
          {"recruithero", recruit, [] { return engine::ToText(Store<AS_Hero>()->ContainsHero(4500002)); }},
          {"actionstart", train, jobs},
          {"actioncommand", hasten, jobs},
          {"collectresource", collect, [] { return Cash(1); }, Act::Question},
          {"openleaguebox", openBox, Shown("Low", "Ask")},
          {"leagueboxhelp", press("Ask"), hasAskedForHelp},
          {"leagueboxreward", claim, [] { return Cash(100); }}};
}

std::vector<Mishaps::Act> Mishaps::InTheWorld() {
  const auto marches = [] {
    return engine::ToText(LC_GlobalActionManager::Instance()->GetAllMyActionList().size());
  };
  const auto recall = [this] {
    Skip(60);  // until they have arrived
    Tap({mainScreen, "March1"});
    Tap({"UI_SYSTEM_MARCH_INFO", "Go"});
  };
  const auto showMine = [this] {
    TapEntry(EntryOf(metalMine));
    Tap({menu, "Info"});
  };
  const auto moveCity = [this] {
    const auto scene = LC_SceneManager::Instance()->GetWorldScene();
    scene->OpenMoveCityPanel();
    scene->SetCurMoveTileID(LC_Helper::ComputeWorldTileID(313, 298));
    Tap({"UI_SYSTEM_MOVE_CITY_CONFIRM", "ConfirmButton"});
  };
  return {{"getworlddatasnap", showMine, Shown("UI_SYSTEM_ENTRY_INFO", "Title"), Act::Question},
          {"movecity", moveCity, [] { return engine::ToText(Store<AS_UserInfo>()->MainCityTileID()); }},
          {"actionstart", [this] { StationTroops(); }, marches},
          {"actioncommand", recall, Shown(mainScreen, "March1/What")}};
}

std::vector<Mishaps::Act> Mishaps::InTheChat() {
  using enum Protocol::ChatChannelType;
  using enum Protocol::WorldChannelType;
  static constexpr uint64_t ada = 100, topic = 12;
  static constexpr const char *question = "How long do your walls hold?", *allies = "UI_SYSTEM_LEAGUE_HELP";
  const auto openTab = [this](const char* tab) {
    if (UI_Manager::Instance()->IsUIOpened(chat)) return;
    OpenChat(tab);
    Pass(1);
  };
  const auto onTopic = [=, this](const char* button) {
    return [=, this] {
      openTab("Topics");
      Tap(InRowOf(question, button));
    };
  };
  const auto openTopic = [=, this] {
    openTab("Topics");
    if (!Target(chat, "Topic/Bar").Find()) Tap(question);
  };
  const auto write = [this](const char* screen, const std::string& bar) {
    Type({screen, bar + "/Field"}, "Hello");
    Tap({screen, bar + "/Send"});
  };
  const auto openConversation = [] {
    if (!UI_Manager::Instance()->IsUIOpened(conversation))
      UI_Manager::Instance()->LoadUISystem(conversation, UI_Manager::LoadCallback(),
                                           engine::Rest{ada, "Ada", ""});
  };
  const auto deleteFirst = [this] {
    if (!UI_Manager::Instance()->IsUIOpened(conversations)) {
      Tap({mainScreen, "Conversations"});
      Tap({conversations, "Manage"});
      Tap({conversations, "Select"});
    }
    Tap({conversations, "Delete"});
  };
  const auto own = [](const auto& messages) {
    return engine::ToText(std::ranges::count(messages, GameMain::Instance()->GetPlayerId(),
                                             [](const auto& message) { return message->m_ulSenderID; }));
  };
  const auto ownReplies = [=] {
    std::vector<LC_ChatController::Reply> replies;
    while (const auto next = LC_ChatController::Instance()->GetChatReplay(topic, int32_t(replies.size())))
      replies.push_back(next);
    return own(replies);
  };
  const auto translation = [] {
    const auto message = LC_ChatController::Instance()->FindChatTitle(CT_ALLIANCE, {}, 25);
    return message ? message->m_kTranslateResult : std::string();
  };
  return {
      {"getchattitlelist", [=] { openTab("Alliance"); }, Shown(chat, "Alliance/Messages"), Act::Page},
      {"translate",
       [=, this] {
         openTab("Alliance");
         const auto message = LC_ChatController::Instance()->FindChatTitle(CT_ALLIANCE, {}, 25);
         const bool wasOn = message->pro_TranslateState();
         Tap(InRowOf("On my way.", "Translate"));
         if (wasOn) Tap(InRowOf("On my way.", "Translate"));  // off, and on again
       },
       translation, Act::Question},
      {"addchattitle",
       [=] {
         openTab("Alliance");
         write(chat, "Alliance/Bar");
       },
       [=] { return own(LC_ChatController::Instance()->GetNewestChatTitleList(CT_ALLIANCE)); }},
      {"getchatreplylist", openTopic, Shown(chat, "Topic/Answers/List"), Act::Page},
      {"addchatreply",
       [=] {
         openTopic();
         write(chat, "Topic/Bar");
       },
       ownReplies, Act::Question},
      {"addpraise", onTopic("Praise"),
       [] {
         const auto praised = LC_ChatController::Instance()->FindChatTitle(CT_WORLD, WCT_NEWEST, topic);
         return engine::ToText(praised && praised->m_uiPriaised);
       },
       Act::Question},
      {"addfollow", onTopic("Follow"), [] { return engine::ToText(Store<AS_Chat>()->pro_FollowCount()); },
       Act::Question},
      {"removefollow", onTopic("Follow"), [] { return engine::ToText(Store<AS_Chat>()->pro_FollowCount()); },
       Act::Question},
      {"getPrivateChats", openConversation, Shown(conversation, "Rows"), Act::Page},
      {"addPrivateChat",
       [=] {
         openConversation();
         write(conversation, "Bar");
       },
       [] { return engine::ToText(Store<AS_Chat>()->GetMaxIndex(ada)); }, Act::Question},
      {"readAllPrivateChat",
       [this] {
         if (!UI_Manager::Instance()->IsUIOpened(conversations)) Tap({mainScreen, "Conversations"});
         Tap({conversations, "ReadAll"});
       },
       [] { return engine::ToText(Store<AS_Chat>()->NewPrivateMessageCount()); }, Act::Question},
      {"removePrivateChat", deleteFirst,
       [] { return engine::ToText(Store<AS_Chat>()->GetMyPrivateChatMap().Size()); }, Act::Question},
      {"sendLeagueGroupMail",
       [=, this] {
         if (!UI_Manager::Instance()->IsUIOpened(conversation)) {
           UI_Manager::Instance()->LoadUISystem(allies);
           Tap({allies, "Write"});
         }
         write(conversation, "Bar");
       },
       Shown(mainScreen, "MailButton/Badge"), Act::Question},
  };
}

TEST_P(Mishaps, OnPages) {
  LogIn();
  for (const Act& act : Pages()) Try(act);
}

TEST_P(Mishaps, OfAPlayerWithoutAnAlliance) {
  constexpr const char* list = "UI_SYSTEM_LEAGUE_LIST";
  const auto open = [] { UI_Manager::Instance()->LoadUISystemLua(list, engine::LuaTable()); };
  const auto join = [=, this] {
    if (!UI_Manager::Instance()->IsUIOpened(list)) open();
    Tap({list, "Alliance1/Join"});
  };
  OnServer([](Account& account) { account.Set("as_league", Protocol::ST_LeagueAsset_PB()); });
  LogIn();
  Try({"getLeagueSimpleInfoList", open, Shown(list, "Alliance1"), Act::Page});
  Try({"joinleague", join, [] { return engine::ToText(Store<AS_League>()->InLeague()); }});
}

// Those that were sent out before the player came.
TEST_P(Mishaps, OfAPlayerWithTroopsOnTheirWay) {
  LogIn();
  EnterWorld();
  StationTroops();
  Pass(1);
  QuitClient();
  const auto shown = [this] { return IsClientRunning() ? Shown(mainScreen, "March1")() : ""; };
  Try({"globalaction", [this] { LogIn(); }, shown, Act::Page});
}

// The rewards are asked for one by one.
TEST_P(Mishaps, OfAPlayerWithAFinishedChapter) {
  constexpr const char* missions = "UI_SYSTEM_BEGINNER_MISSION";
  OnServer([](Account& account) {
    const auto chapter = std::make_shared<Protocol::ST_ChapterInfo_PB>();
    chapter->chapterID = 1;
    for (const uint32_t mission : {11, 12, 13})
      chapter->tasks.push_back(std::make_shared<Protocol::ST_ChapterTask_PB>(
          Protocol::ST_ChapterTask_PB{.taskID = mission, .progress = 9}));
    account.Set("as_userchapters", Protocol::ST_Asset_Chapters_PB{.curChapter = 1, .chapters = {chapter}});
  });
  LogIn();
  const auto collect = [this] {
    if (!UI_Manager::Instance()->IsUIOpened(missions)) Tap({mainScreen, "MissionButton"});
    Tap({missions, "Collect"});
  };
  Try({"chaptertaskreward", collect,
       [] { return engine::ToText(LC_BeginnerMissionManager::Instance()->CurrentChapter()); },
       Act::Question});
}

TEST_P(Mishaps, InTheCity) {
  LogIn();
  Pass(3);  // the mines begin to work
  for (const Act& act : InTheCity()) Try(act);
}

TEST_P(Mishaps, InTheWorld) {
  LogIn();
  EnterWorld();
  DismissGuide(EntryOf(metalMine), "MINE");
  for (const Act& act : InTheWorld()) Try(act);
}

TEST_P(Mishaps, InTheChat) {
  OnServer("ann", [](Account&) {});  // an ally
  LogIn();
  for (const Act& act : InTheChat()) Try(act);
}

INSTANTIATE_TEST_SUITE_P(, Mishaps,
                         testing::Values(Mishap::LostRequest, Mishap::LostAnswer, Mishap::LateAnswer,
                                         Mishap::Refusal));

}  // namespace
