// From a new installation to the main screen, and to each screen behind it.
#include <signal.h>
#include <sys/resource.h>

#include "app/GameMain.h"
#include "engine/codecs/Text.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/App.h"
#include "engine/ui/Images.h"
#include "net/NW_NetworkManager.h"
#include "protocol/Chat.h"
#include "protocol/City.h"
#include "protocol/Player.h"
#include "protocol/Task.h"
#include "server/Letters.h"
#include "stores/economy/AS_Resource.h"
#include "support/FakeProgram.h"
#include "ui/core/UI_TipManager.h"
#include "ui/widgets/ExProgressBar.h"
#include "walks/Walk.h"

namespace {

using testing::Contains;
using testing::IsSupersetOf;
using testing::Not;

constexpr const char* commander = "UI_SYSTEM_PLAYERINFO";
constexpr const char* bag = "UI_SYSTEM_BACKPACK";

uint64_t Metal() {
  return GameMain::Instance()->m_kAS_Resource->GetCash(1);
}

std::string MetalAsShown() {
  return engine::GroupedText(engine::ToText(Metal()));
}

TEST_F(Walk, Start) {
  StartClient();
  See("New content is ready");
  Picture("update");
  Tap({"HotUpdatePopup", "Update"});

  See("User agreement");
  Picture("agreement");
  Tap("Accept");
  SeeScreen("UI_SYSTEM_LOGIN");
  Picture("login", 0);

  SeeScreen(mainScreen);
  SeeNoScreen("UI_SYSTEM_LOGIN");
  SeeText({mainScreen, "Player/Name"}, GameMain::Instance()->GetPlayerName());
  SeeText({mainScreen, "Metal"}, MetalAsShown());
  EXPECT_EQ(engine::Preferences::Shared().GetInt("Hdr"), 1) << "found out though no frame was drawn";
  See("Version 1.8.4 is here. Good luck, Commander!");  // came with the update
  Picture("main", 2);
  EXPECT_THAT(TakeRequestPaths(),
              IsSupersetOf({"/content/initialization.txt", "/content/1.8.4/list.txt",
                            "/content/1.8.4/lua/lua_ui_activity_1.8.4.lab", "/quicklogin", "/getdata"}));

  const auto open = [&](const Target& button, const char* screen, const Target& sight, const char* picture) {
    Tap(button);
    SeeScreen(screen);
    See(sight);
    Picture(picture);
  };
  const auto leave = [&](const char* screen) {
    Back();
    SeeNoScreen(screen);
  };
  open({mainScreen, "Player"}, commander, {commander, "NameField"}, "commander");
  open({commander, "Change"}, "UISYSTEM_CUSTOM_HEAD", {"UISYSTEM_CUSTOM_HEAD", "Head"}, "portraits");
  Tap({"UISYSTEM_CUSTOM_HEAD", "InUse"});
  See("Marshal");  // a script's tip about it
  Tap(engine::Vector2{0.5f, 0.02f});
  leave("UISYSTEM_CUSTOM_HEAD");
  leave(commander);

  open({mainScreen, "Metal/More"}, "UI_SYSTEM_QUICK_USE_ITEM", "Main base, level 4", "supplies");
  leave("UI_SYSTEM_QUICK_USE_ITEM");
  open("Troops", "UI_SYSTEM_UNITS", "40", "troops");
  const float top = See({"UI_SYSTEM_UNITS", "Back"})->GetRect()->Corners()[1].y;
  for (const char* kind : {"Infantry", "Aircraft", "Tanks"}) {
    Tap(kind);
    Picture(engine::LowerCase(kind), 0.5f);
    EXPECT_NEAR(See({"UI_SYSTEM_UNITS", "Back"})->GetRect()->Corners()[1].y, top, 1) << kind;
  }
  open({"UI_SYSTEM_UNITS", "Team1"}, "UI_SYSTEM_UNIT_CONFIG_INFO", "Save", "team");
  leave("UI_SYSTEM_UNIT_CONFIG_INFO");
  const auto flag = See({"UI_SYSTEM_UNITS", "Flag2"})->Get<engine::Image>();
  EXPECT_LT(flag->GetColor().r, 1);
  Tap({"UI_SYSTEM_UNITS", "Team2"});
  Tap({"UI_SYSTEM_UNIT_CONFIG_INFO", "Save"});
  WaitUntil([&] { return flag->GetColor().r == 1; });
  Tap({"UI_SYSTEM_UNITS", "Close"});
  SeeNoScreen("UI_SYSTEM_UNITS");
  open("Bag", bag, "Use", "bag");
  leave(bag);
  open("Letters", "UI_SYSTEM_LETTERS", "2026-06-01", "letters");
  leave("UI_SYSTEM_LETTERS");
  open("Allies", "UI_SYSTEM_LEAGUE_HELP", "Help", "allies");
  leave("UI_SYSTEM_LEAGUE_HELP");
  open("Ranking", "UI_SYSTEM_RANKING", "3", "ranking");
  leave("UI_SYSTEM_RANKING");
  open("Settings", "UI_SYSTEM_SETTING", "1.8.4", "settings");
  open({"UI_SYSTEM_SETTING", "Console"}, "UI_SYSTEM_DEBUG_CONSOLE", "Clear", "console");
}

// Large files can't be written meanwhile.
struct FullDisk {
  FullDisk() {
    signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &former);
    const rlimit small{1'000'000, former.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
  }
  ~FullDisk() { setrlimit(RLIMIT_FSIZE, &former); }
  rlimit former;
};

TEST_F(Walk, FullDisk) {
  constexpr const char* reason = "The game's files can't be saved";
  ExpectError("[Launcher.CopyFile]");
  {
    const FullDisk disk;
    StartClient();
    See("New content is ready");
    Tap({"HotUpdatePopup", "Update"});
    See(reason);
  }
  Picture("no-room");
  Tap({"HotUpdatePopup", "Quit"});  // the package's own files will do
  See("User agreement");
  Tap("Accept");
  SeeScreen(mainScreen);
  SeeText({mainScreen, "Metal"}, MetalAsShown());

  {
    const FullDisk disk;
    StartClient();
    See(reason);
  }
  Tap({"HotUpdatePopup", "Update"});  // tries again
  SeeScreen(mainScreen);
}

TEST_F(Walk, RenameAndOpenBoxes) {
  LogIn();
  Tap({mainScreen, "Player"});
  Type({commander, "NameField"}, "Rowan");
  Tap({commander, "Rename"});
  Tap({commander, "Close"});
  SeeText({mainScreen, "Player/Name"}, "Rowan");

  Tap("Bag");
  const auto amount = SeeScreen(bag)->GetBelow<ExProgressBar>();
  amount->SetCurValue(2);
  OnServer([](Account& account) {
    const auto player = account.Get<Protocol::ST_CharBasic_PB>("as_charbasic");
    EXPECT_EQ(player->charname, "Rowan");
    player->charname = "Grace";
    account.Set("as_charbasic", *player);
  });
  WaitUntil([] { return GameMain::Instance()->GetPlayerName() == "Grace"; });
  EXPECT_EQ(amount->GetCurValue(), 2) << "other news leave what was chosen";

  const uint64_t metal = Metal();
  TapTwice({bag, "Use"});
  WaitUntil([&] { return Metal() >= metal + 2000; });
  EXPECT_NE(TextOf({mainScreen, "Metal/Amount"}), MetalAsShown()) << "it is still on its way";
  WaitUntil([&] { return TextOf({mainScreen, "Metal/Amount"}) == MetalAsShown(); });
  const auto uses = [this] { return std::ranges::count(TakeRequestPaths(), "/useitem"); };
  EXPECT_EQ(uses(), 1) << "a double click";
  amount->SetCurValue(1);
  TapTwice({bag, "Use"});
  EXPECT_EQ(uses(), 2) << "one after the other";

  const auto message = std::make_shared<Protocol::ST_GlobalMessage_PB>();
  message->textContent = "Welcome to Varnmark";
  const auto messages = std::make_shared<Protocol::ST_GlobalMessageList_PB>();
  messages->messages = {message};
  UI_TipManager::Instance()->ShowBroadcastTips(messages);
  See("Welcome to Varnmark");
}

TEST_F(Walk, TagsInNames) {
  const std::string name = "<size=90>[-1#<&screen=UI_SYSTEM_BACKPACK>Ann]</size>";
  OnServer([&](Account& account) {
    const auto player = account.Get<Protocol::ST_CharBasic_PB>("as_charbasic");
    player->charname = name;
    account.Set("as_charbasic", *player);
    const auto letters = account.Get<Protocol::ST_MailAsset_PB>("as_mail");
    AddLetter(*letters, 20002070, name, startTime, {name});
    account.Set("as_mail", *letters);
  });
  LogIn();
  Tap("Letters");
  EXPECT_EQ(LinksIn(*See({"UI_SYSTEM_LETTERS", "Body"})).size(), 1u) << "only the letter's own";
  Picture("letter");
}

TEST_F(Walk, OwnPortrait) {
  constexpr const char* portraits = "UISYSTEM_CUSTOM_HEAD";
  constexpr const char* question = "UI_SYSTEM_COMMON_TIPS_CSHARPE";
  const TemporaryFolder folder;
  engine::Files::Write(folder / "me.png",
                       engine::Picture(64, 64, std::vector<uint8_t>(64 * 64 * 4, 255)).EncodePng());
  const FakeProgram dialog("zenity", "echo '" + folder / "me.png" + "'");
  const auto savePhoto = [&] {
    Tap({portraits, "Choose"});
    Picture("choice");
    Tap({portraits, "Album"});
    SeeNo({portraits, "Add"});
    Picture("photo");
    Tap({portraits, "Save"});
    Tap({question, "Yes"});
  };
  LogIn();
  Tap({mainScreen, "Player"});
  Tap({commander, "Change"});
  Tap("Own portrait");
  savePhoto();  // the first one is free
  SeeNoScreen(portraits);
  const auto shown = See({mainScreen, "HeadTexture"})->Get<engine::TextureImage>();
  WaitUntil([&] { return shown->GetTexture()->Width() == 64; });

  OnServer([](Account& account) {
    const auto cash = account.Get<Protocol::ST_CashAsset_PB>("as_resource");
    cash->cash100 = 99;
    account.Set("as_resource", *cash);
  });
  WaitUntil([] { return GameMain::Instance()->m_kAS_Resource->GetCash(100) == 99; });
  Tap({commander, "Change"});
  savePhoto();
  SeeScreen("UI_SYSTEM_GIFT_PACKAGE");
  SeeNoScreen(portraits);
  Picture("shop");
}

TEST_F(Walk, NextDay) {
  LogIn();
  const uint64_t player = GameMain::Instance()->GetPlayerId(), metal = Metal();
  Pass(3);  // the mines start their work
  Tap("Settings");
  Tap("中文");
  Tap({"UI_SYSTEM_COMMON_TIPS_CSHARPE", "Yes"});
  EXPECT_TRUE(engine::App::Current().WantsToQuit());
  QuitClient();
  Skip(24 * 60 * 60);
  TakeRequests();
  OnServer([](Account& account) {
    const auto letters = account.Get<Protocol::ST_MailAsset_PB>("as_mail");
    // About the wild machines
    AddLetter(*letters, 20002144, "Ada", startTime, {"500"}).simple->contentTips->paraUint32 = {67000008};
    account.Set("as_mail", *letters);
  });

  LogIn();
  EXPECT_EQ(GameMain::Instance()->GetPlayerId(), player);
  Tap({"Low", "UI_ProductionResourceProcess|/Bubble"});
  WaitUntil([&] { return Metal() > metal + 1000; });  // the mines have filled meanwhile
  See("1.8.4 版本已上线，祝指挥官好运！");
  See("背包");  // the bag, from the tables
  Picture("chinese");
  EXPECT_THAT(TakeRequestPaths(), Not(Contains("/content/1.8.4/list.txt"))) << "all is up to date";
  Tap("信件");
  SeeText({"UI_SYSTEM_LETTERS", "Body"}, "失控机械已被消灭！部队将带回500金属。");
  Picture("letter");
}

TEST_F(Walk, Popups) {
  OnServer([](Account& account) {
    const auto gift = account.Get<Protocol::ST_SignInAsset_PB>("as_sign_in");
    gift->popDailyLogin = 1;
    account.Set("as_sign_in", *gift);
    const auto city = account.Get<Protocol::ST_BuildingAsset_PB>("as_building");
    for (const auto& building : city->buildings) building->activated = true;  // the gifts come by airship
    account.Set("as_building", *city);
  });
  LogIn();
  GameMain::Instance()->m_bShowVipPopup = true;  // they are queued a moment after the main screen has come

  SeeScreen("UI_SYSTEM_VIP_POPUP");
  Picture("vip");
  SeeNoScreen("UI_SYSTEM_WALFARE");
  Back();
  SeeScreen("UI_SYSTEM_WALFARE");
  Picture("gift");
  Back();
  SeeNoScreen("UI_SYSTEM_WALFARE");
}

TEST_F(Walk, ServersComeBack) {
  LogIn();
  const auto screen = SeeScreen(mainScreen);
  const uint64_t player = GameMain::Instance()->GetPlayerId();

  Server().Stop();
  WaitUntil([] { return !NW_NetworkManager::Instance()->m_bConnected; });
  SeeScreen("UI_SYSTEM_TIPS_ANIMATION");
  Picture("no-connection");
  // They know no session any more, so the game starts anew.
  Server().Start();
  WaitUntil([&] { return !screen; });
  SeeScreen(mainScreen);
  EXPECT_EQ(GameMain::Instance()->GetPlayerId(), player);
}

TEST_F(Walk, Maintenance) {
  LogIn();
  QuitClient();
  Server().Game().SetMaintenance(true);
  StartClient();
  See("Open in 01:59");
  SeeText({"UI_SYSTEM_LOGIN", "Maintenance/Panel/Title"}, "Maintenance");
  Picture("notice");
  Tap({"UI_SYSTEM_LOGIN", "Maintenance/Panel/Leave"});
  EXPECT_TRUE(engine::App::Current().WantsToQuit());
}

}  // namespace
