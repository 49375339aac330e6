// What happens at an unlucky moment.
#include "app/GameMain.h"
#include "app/lua/LC_LuaHelper.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "battle/classic/scenes/LC_RTSBattleManager.h"
#include "chat/window/UI_Page_Chat_Stream.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Atmosphere.h"
#include "engine/graphics/Screen.h"
#include "engine/ui/widgets/Button.h"
#include "support/LateAnswers.h"
#include "ui/core/UI_Manager.h"
#include "walks/ChatScreens.h"
#include "world/marches/TroopFire.h"
#include "world/scene/LC_Scene_World.h"

namespace {

struct BadTiming : ChatScreens {
  // As when the session has grown old. Impatient players press the back key.
  void RestartFromInside() {
    const engine::Ref<GameMain> former = GameMain::Instance();
    UT_CoroutineManager::Instance()->StartCast(GameMain::UnloadAll());
    for (int i = 0; former && i < 100; ++i) Back();
    ASSERT_FALSE(former);
    SeeScreen(mainScreen);
  }
};

TEST_F(BadTiming, ARestartLeavesNoWorldMapBehind) {
  LogIn();
  for (const bool isShown : {true, false}) {
    EnterWorld();
    const engine::Ref<LC_Scene_World> world = LC_SceneManager::Instance()->GetWorldScene();
    if (!isShown) EnterCity();
    RestartFromInside();
    EXPECT_FALSE(world) << "shown: " << isShown;
  }
}

TEST_F(BadTiming, ARestartEndsADrillAndTheCardShow) {
  constexpr int32_t camp = 1020000;
  LogIn();
  LC_SceneManager::Instance()->GetMainCity()->GetBuildingBaseByType(camp).at(0)->OnSelectBuilding();
  See("Train");
  RestartFromInside();
  Tap({mainScreen, "Campaign"});
  Tap({"UI_SYSTEM_PUSHMAP_MAIN", "Stage1001/Drill"});
  See({"UI_SYSTEM_BattleRts", "Drill/Buttons/Leave"});
  engine::Clock::SetScale(0);
  RestartFromInside();
  EXPECT_EQ(engine::Clock::Scale(), 1);
  LC_SceneManager::Instance()->LoadDrawCard();
  Pass(2);
  Tap({"UI_SYSTEM_NEWDRAWCARD", "Normal"});
  SeeScreen("UI_SYSTEM_NEWDRAWCARD_ITEMSHOW");
  RestartFromInside();
}

TEST_F(BadTiming, ARestartTakesBackWhatABattleHasSet) {
  LogIn();
  Tap({mainScreen, "Campaign"});
  Tap({"UI_SYSTEM_PUSHMAP_MAIN", "Stage1001/Fight"});
  Tap({"UI_SYSTEM_BattleECS", "Turn"});
  ASSERT_TRUE(engine::Screen::Current().IsLandscape());
  RestartFromInside();
  EXPECT_FALSE(engine::Screen::Current().IsLandscape());

  const float shadows = engine::Atmosphere::Current().shadowDistance;
  Console("testground");
  See("Right click");
  ASSERT_NE(engine::Atmosphere::Current().shadowDistance, shadows);
  RestartFromInside();
  EXPECT_EQ(engine::Atmosphere::Current().shadowDistance, shadows);
}

TEST_F(BadTiming, NoScreenCanBeTouchedWhileASceneLoads) {
  LogIn();
  Tap({mainScreen, "MapButton"});
  WaitUntil([] { return LC_SceneManager::Instance()->IsMapLoading(); });
  Picture("loading", 0.5f);
  ASSERT_TRUE(LC_SceneManager::Instance()->IsMapLoading());
  EXPECT_NE(Target(mainScreen, "Campaign").Find()->coveredBy, "");
  Tap({mainScreen, "Campaign"});
  Pass(0.5f);
  EXPECT_NE(Target("UI_SYSTEM_PUSHMAP_MAIN", "Close").Find()->coveredBy, "");
}

TEST_F(BadTiming, TheDarkBeforeTheCityTakesTaps) {
  LogIn();
  ASSERT_TRUE(Pv_SceneLoader::IsSceneDark());
  EXPECT_NE(Target(mainScreen, "BackageButton").Find()->coveredBy, "");
  Tap({mainScreen, "BackageButton"});
  EXPECT_FALSE(Pv_SceneLoader::IsSceneDark());
}

TEST_F(BadTiming, TheServersGoAway) {
  const std::string notice = "The server cannot be reached. Please try again.";
  LogIn();
  Pass(3);
  Server().Stop();
  See(notice);
  const auto expectSilence = [&] {
    SeeNo(notice);
    EXPECT_FALSE(PlayUntil([&] { return Target(notice).Find().has_value(); }, 10)) << "told again";
  };
  expectSilence();
  Tap("Ranking");  // which asks until it has the list
  See(notice);
  expectSilence();
  Back();

  Tap({mainScreen, "Player"});
  Type({"UI_SYSTEM_PLAYERINFO", "NameField"}, "Rowan");
  for (const bool byButton : {false, true}) {
    byButton ? Tap({"UI_SYSTEM_PLAYERINFO", "Rename"}) : PressKey(engine::Key::Enter);
    See(notice);
    expectSilence();
  }
  Back();
  Tap({mainScreen, "MapButton"});
  See(notice);  // instead of wondering about an empty world
  expectSilence();
}

TEST_F(BadTiming, TheServersGoAwayWhileABattleOfTheCampaignLoads) {
  LogIn();
  Tap({mainScreen, "Campaign"});
  Tap({"UI_SYSTEM_PUSHMAP_MAIN", "Stage1001/Fight"});
  SeeScreen("UI_SYSTEM_BattleECS");
  Server().Stop();
  See("The server cannot be reached. Please try again.");
  Picture("notice", 0);
}

TEST_F(BadTiming, ASavedTeamLeavesTheNextOneOpen) {
  constexpr const char *units = "UI_SYSTEM_UNITS", *team = "UI_SYSTEM_UNIT_CONFIG_INFO";
  LogIn();
  Tap("Troops");
  const auto next = See({units, "Team2"})->Get<engine::Button>();
  Tap({units, "Team1"});
  See({team, "Save"})->Get<engine::Button>()->Click();
  UI_Manager::Instance()->UnLoadUISystem(team);
  next->Click();  // before the answer comes
  See("The team was saved.");
  SeeScreen(team);
}

TEST_F(BadTiming, TheOverviewOpensWhileCloudsGather) {
  LogIn();
  EnterWorld();
  Tap({mainScreen, "MapButton"});
  Tap({mainScreen, "Side/Map"});
  SeeScreen("UI_SYSTEM_WORLDMAP");
  WaitUntil([] { return bool(LC_SceneManager::Instance()->GetScene(SceneType::ST_MAIN_CITY)); });
  Tap({mainScreen, "Side/Map"});  // again, for this one has gone with the world
  Tap({"UI_SYSTEM_WORLDMAP", "Row/Allies"});
  Tap({"UI_SYSTEM_WORLDMAP", "Top/Close"});
}

TEST_F(BadTiming, TheOverviewIsWantedBeforeTheWorldIsBack) {
  LogIn();
  EnterWorld();
  EnterCity();
  Tap({mainScreen, "MapButton"});
  const auto scenes = LC_SceneManager::Instance();
  WaitUntil([&] { return scenes->GetCurrentShowSceneType() == SceneType::ST_WORLD; });
  ASSERT_FALSE(scenes->GetScene(SceneType::ST_WORLD));
  See({mainScreen, "Side/Map"})->Get<engine::Button>()->Click();
  SeeNoScreen("UI_SYSTEM_WORLDMAP");
}

TEST_F(BadTiming, TheChatClosesWhileItsMessagesArrive) {
  LogIn();
  UI_Manager::Instance()->LoadUISystem(chat);
  Step();
  // A closed screen lives to the end of its frame; here that lasts until the answer has come.
  for (const auto& page : engine::Scenes::FindAll<UI_Page_Chat_Stream>()) page->UnInit();
  Pass(3);
  EXPECT_THAT(TakeRequestPaths(), testing::Contains("/getchattitlelist"));
}

TEST_F(BadTiming, AWarCityIsOutOfSightWhenItsGroundIsTapped) {
  constexpr const char* note = "UI_SYSTEM_BIGMAP_CITY_WAR";
  constexpr uint64_t unknown = 999'999, ring = 2, tile = 5;
  LogIn();
  EnterWorld();
  LC_LuaHelper::OpenScreenWith(note, {unknown, ring, tile, unknown, 0, 1});
  SeeNoScreen(note);
}

TEST_F(BadTiming, TheSuppliesCloseWhenTheMainScreenHasComeOnTop) {
  constexpr const char* supplies = "UI_SYSTEM_QUICK_USE_ITEM";
  LogIn();
  Tap({mainScreen, "Metal/More"});
  SeeScreen(supplies);
  UI_Manager::Instance()->ShowSystemUI(mainScreen);  // as the overview does when it closes
  Tap({supplies, "Panel/Close"});
  SeeNoScreen(supplies);
}

TEST_F(BadTiming, ABattleIsLeftWhileItLoads) {
  constexpr const char *campaign = "UI_SYSTEM_PUSHMAP_MAIN", *battle = "UI_SYSTEM_BattleECS";
  LogIn();
  Tap({mainScreen, "Campaign"});
  Tap({campaign, "Stage1001/Fight"});
  WaitUntil([&] { return UI_Manager::Instance()->IsUIOpened(battle); });
  ASSERT_TRUE(LC_SceneManager::Instance()->IsMapLoading());
  UI_Manager::Instance()->UnLoadUISystem(battle);
  Pass(3);
  Tap({campaign, "Close"});
  See({mainScreen, "Metal"});
  EXPECT_EQ(LC_SceneManager::Instance()->GetCurrentShowSceneType(), SceneType::ST_MAIN_CITY);
}

TEST_F(BadTiming, ADrillBeginsDuringAnother) {
  constexpr const char *campaign = "UI_SYSTEM_PUSHMAP_MAIN", *drill = "UI_SYSTEM_BattleRts";
  LogIn();
  Tap({mainScreen, "Campaign"});
  Tap({campaign, "Stage1001/Drill"});
  See({drill, "Play"});
  const engine::Ref<LC_RTSBattleManager> former = LC_RTSBattleManager::Instance();
  EXPECT_TRUE(LC_RTSBattleManager::StartBattle(0, {}, 1001));
  WaitUntil([&] { return !former; });
  Tap({drill, "Leave"});
  Tap({campaign, "Close"});
  See({mainScreen, "Metal"});
}

TEST_F(BadTiming, TheCampaignClosesWhenItsDrillHasJustLoaded) {
  constexpr const char* campaign = "UI_SYSTEM_PUSHMAP_MAIN";
  const auto shown = [] { return LC_SceneManager::Instance()->GetCurrentShowSceneType(); };
  LogIn();
  Tap({mainScreen, "Campaign"});
  Tap({campaign, "Stage1001/Drill"});
  WaitUntil([&] { return shown() == SceneType::ST_FIGHT_SAND; });
  UI_Manager::Instance()->UnLoadUISystem(campaign);
  Tap({"UI_SYSTEM_BattleRts", "Leave"});
  See({mainScreen, "Metal"});
  EXPECT_EQ(shown(), SceneType::ST_MAIN_CITY);
}

TEST_F(BadTiming, RaidersCallThePlayerOutOfAFight) {
  LogIn();
  Console("raid");
  Tap({mainScreen, "Campaign"});
  Tap({"UI_SYSTEM_PUSHMAP_MAIN", "Stage1001/Fight"});
  See({"UI_SYSTEM_BattleECS", "Leave"});
  Tap({"RadarWarning", "RadarButton"});
  Tap("To the city");
  See({mainScreen, "Metal"});
  EXPECT_EQ(LC_SceneManager::Instance()->GetCurrentShowSceneType(), SceneType::ST_MAIN_CITY);
}

TEST_F(BadTiming, AFightEndsOverTheRadar) {
  constexpr const char *campaign = "UI_SYSTEM_PUSHMAP_MAIN", *radar = "UI_SYSTEM_RADAR";
  LogIn();
  Tap({mainScreen, "Campaign"});
  Tap({campaign, "Stage1001/Fight"});
  See({"UI_SYSTEM_BattleECS", "Leave"});
  Console("raid");
  Tap({"RadarWarning", "RadarButton"});
  SeeScreen(radar);
  Tap({"UI_SYSTEM_PUSHMAP_RESULT", "Leave"});
  SeeScreen(campaign);
  SeeNoScreen(radar);
}

TEST_F(BadTiming, TheWorldWaitsForItsModels) {
  LogIn();
  Tap({mainScreen, "MapButton"});
  const auto scenes = LC_SceneManager::Instance();
  WaitUntil([&] { return scenes->GetCurrentShowSceneType() == SceneType::ST_WORLD; });
  EXPECT_FALSE(scenes->GetScene(SceneType::ST_WORLD)) << "or it would show marches";
  EXPECT_TRUE(scenes->GetWorldScene()) << "the list of marches uses it";
}

TEST_F(BadTiming, TheWorldIsAskedForWhileItLoads) {
  LogIn();
  TakeRequests();
  Tap({mainScreen, "MapButton"});
  Pass(1.3f);
  ASSERT_TRUE(LC_SceneManager::Instance()->IsMapLoading());
  EXPECT_THAT(TakeRequestPaths(), testing::Contains("/getworldsimple")) << "or he would find it empty";
}

TEST_F(BadTiming, AnImpatientPlayerCollectsOnce) {
  LateAnswers late;
  Server().SetTamperer([&](const std::string& path, std::string& /*answer*/) {
    return path != "/collectresource" || late.Hold(INT64_MAX);
  });
  LogIn();
  QuitClient();
  Skip(24 * 60 * 60);
  LogIn();
  TakeRequests();
  for (int i = 0; i < 2; ++i) Tap({"Low", "UI_ProductionResourceProcess|/Bubble"});
  EXPECT_EQ(std::ranges::count(TakeRequestPaths(), "/collectresource"), 1);
  late.SendAll();
  SeeNo({"Low", "UI_ProductionResourceProcess|/Bubble"});
}

TEST_F(BadTiming, TheMenuOfAMarchStaysWithItWhenTheViewJumpsThere) {
  LogIn();
  EnterWorld();
  LookAt(772, 588);
  TapTile(772, 588);
  Tap({menu, "Station"});
  ConfirmOrder();
  Pass(8);
  Tap({mainScreen, "Home"});
  Tap({mainScreen, "March1"});
  Pass(1);
  EXPECT_NEAR(Target(menu, "Buttons").Find()->pixel.x, engine::Screen::Current().Width() / 2, 1);
}

TEST_F(BadTiming, AHeroJoinsWhenThePlayerHasOpenedTheCardShowAnew) {
  constexpr const char* pools = "UI_SYSTEM_NEWDRAWCARD";
  LogIn();
  LC_SceneManager::Instance()->LoadDrawCard();
  Pass(2);
  for (const char* button : {"Normal", "Close"}) See({pools, button})->Get<engine::Button>()->Click();
  LC_SceneManager::Instance()->LoadDrawCard();
  Pass(2);
  See({pools, "Close"});
  EXPECT_THAT(TakeRequestPaths(), testing::Contains("/recruithero"));
}

TEST_F(BadTiming, AHeroJoinsBeforeTheCardShowIsThere) {
  constexpr const char* pools = "UI_SYSTEM_NEWDRAWCARD";
  LogIn();
  LC_SceneManager::Instance()->LoadDrawCard();
  See({pools, "Normal"})->Get<engine::Button>()->Click();
  SeeText({pools, "Normal/Label"}, "Boran is with you");
}

TEST_F(BadTiming, AFightIsAnsweredWhenThePlayerHasGoneToAnother) {
  constexpr const char* campaign = "UI_SYSTEM_PUSHMAP_MAIN";
  LogIn();
  Tap({mainScreen, "Campaign"});
  See({campaign, "Stage1001/Fight"});
  for (const char* button : {"Stage1001/Fight", "Stage1001/Drill"})
    See({campaign, button})->Get<engine::Button>()->Click();
  Tap({"UI_SYSTEM_BattleRts", "Drill/Buttons/Leave"});
  for (const char* button : {"Stage1001/Fight", "Close"})
    See({campaign, button})->Get<engine::Button>()->Click();
  Pass(3);
  See({mainScreen, "Metal"});
  EXPECT_THAT(TakeRequestPaths(), testing::IsSupersetOf({"/challenge", "/challenge"}));
}

TEST_F(BadTiming, DetailsComeWhenThePlayerHasGoneOn) {
  constexpr const char* details = "UI_SYSTEM_ENTRY_INFO";
  LogIn();
  EnterWorld();
  const auto mine = EntryOf(metalMine);
  DismissGuide(mine, "MINE");
  TapEntry(mine);
  TakeRequests();
  See({menu, "Info"})->Get<engine::Button>()->Click();
  UI_Manager::Instance()->LoadUISystem(chat);
  Pass(1);
  SeeNoScreen(details);
  EXPECT_THAT(TakeRequestPaths(), testing::Contains("/getworlddatasnap"));
  Tap({chat, "Close"});
  TapEntry(mine);
  Tap({menu, "Info"});
  SeeScreen(details);
}

// The blasts' bundle is closed when the player leaves the world map; in the city, asking for one is an error.
TEST_F(BadTiming, TroopsGoBetweenTheirVolleyAndItsBlast) {
  LogIn();
  TroopFire fire({UT_PrefabPoolManager::PrefabType::PT_GFX, 0, 0, false});
  fire.Volley(3102001, "FX_UI_sunshine_01", {}, {0, 0, 1}, {});
  fire.Clear();
  Pass(1);
}

}  // namespace
