// The titles over the world's entries, the overview and the globe, and the alliance's lists and boxes.
#include <gmock/gmock.h>

#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/WorldText.h"
#include "protocol/Mail.h"
#include "protocol/Player.h"
#include "protocol/World.h"
#include "util/LC_Helper.h"
#include "walks/WorldMapWalk.h"
#include "world/alliance/LC_LeagueBoxObject.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/marches/LC_GlobalActionManager.h"
#include "world/scene/LC_Scene_World.h"

namespace {

using engine::Vector2;
using engine::Vector3;
using testing::AllOf;
using testing::HasSubstr;

constexpr const char* overview = "UI_SYSTEM_WORLDMAP";

struct AllianceWalk : WorldMapWalk {
  void SeeInTitle(const LC_WorldManager::Entry& entry, const std::string& words,
                  Where where = Where::current()) {
    WaitUntil([&] { return TitleOf(entry).find(words) != std::string::npos; }, 65, where);
  }
  static engine::SceneObject* PartOf(const LC_WorldManager::Entry& entry, std::string_view name) {
    return Below(*entry->m_kVisibleData->Owner(), name);
  }
  static float RedOfName(const LC_WorldManager::Entry& city) {
    return PartOf(city, "Words")->Get<engine::WorldText>()->GetColor().r;
  }
  // Where the miniature shows a tile.
  static Vector3 OnMiniature(float x, float y) { return {(x / 990 - 0.5f) * 7, 1, (y / 990 - 0.5f) * 7}; }
  static bool ViewIsAt(float x, float y, float within) {
    return LC_SceneManager::Instance()->GetScene(SceneType::ST_WORLD) &&
           Distance(MiddleOfView(), {x, 0, y}) < within;
  }
  void RefuseMessages() {
    using enum SandboxServer::Reception;
    Server().SetReceiver([](const std::string& path) { return path == "/addchattitle" ? Refused : Read; });
  }
  void OpenOverview() {
    Tap({mainScreen, "Side/Map"});
    SeeScreen(overview);
    Pass(2);
  }
};

TEST_F(AllianceWalk, AllianceTitles) {
  LogIn();
  EnterWorld();
  EXPECT_THAT(TitleOf(LC_WorldManager::Instance()->GetMyCityData()), HasSubstr("My city"));
  EXPECT_EQ(std::ranges::count(TakeRequestPaths(), "/getLeagueSimpleInfoList"), 1);
  const LC_WorldManager::Entry ally = EntryOf(playerCity, ada), stranger = EntryOf(playerCity, grim);
  LookAt(ally);
  EXPECT_THAT(TitleOf(ally), AllOf(HasSubstr("[VAL]Ada"), HasSubstr("We hold the valley")));
  EXPECT_EQ(RedOfName(ally), 0);
  const Vector3 motto = PartOf(ally, "Motto")->GetTransform().Position();
  Picture("ally", 2);
  EXPECT_GT(Distance(PartOf(ally, "Motto")->GetTransform().Position(), motto), 1);
  LookAt(stranger);
  EXPECT_THAT(TitleOf(stranger), HasSubstr("[IRW]Grim"));
  EXPECT_GT(RedOfName(stranger), 0.8f);
  EXPECT_TRUE(PartOf(stranger, "Office") && PartOf(stranger, "Prison"));
  Picture("stranger");

  const LC_WorldManager::Entry mine = EntryOf(metalMine);
  EXPECT_TRUE(PartOf(mine, "Star3") && !PartOf(mine, "Gatherer"));
  DismissGuide(mine, "MINE");
  TapEntry(mine);
  EXPECT_EQ(TitleOf(mine), "") << "while its menu is open";
  Tap({menu, "Gather"});
  ConfirmOrder();
  EXPECT_EQ(TitleOf(mine), "3\n");
  WaitUntil([&] { return PartOf(mine, "Gatherer"); });
  Picture("mine");

  RefuseMessages();
  Tap({mainScreen, "March1"});
  Tap({menu, "Share"});
  See("This cannot be done now.");

  LookAt(309, 294);
  TapTile(309, 294);
  Tap({"UI_SYSTEM_BIGMAP_CITY_WAR", "Go"});
  ConfirmOrder();
  LookAt(315, 303);
  const LC_WorldManager::Entry prey = EntryOf(monster);
  DismissGuide(prey, "MONSTER");
  TapEntry(prey);
  Tap({"UI_SYSTEM_BIGMAP_MONSTER_TIP", "Go"});
  ConfirmOrder();
  SeeInTitle(prey, "100.00%");
  SeeInTitle(prey, "00:5");
  Picture("monster-time", 0.3f);
  SeeInTitle(prey, "-50.00%");
  Picture("monster-hit");

  LookAt(309, 293);
  SeeInTitle(EntryOf(station, GameMain::Instance()->GetPlayerId()), "[VAL]");
  EXPECT_EQ(TitleOf(EntryOf(ironport)), "Ironport\n");
  EXPECT_EQ(TitleOf(EntryOf(rallyMonster)), "3\n");
  Picture("war-city");
  LookAt(502, 494);
  SeeInTitle(EntryOf(wonder), "Ada");
  EXPECT_THAT(TitleOf(EntryOf(wonder)),
              AllOf(HasSubstr("Dawnhold"), HasSubstr("Under protection"), HasSubstr("Protection ends in 29d"),
                    HasSubstr("[VAL]Valley Watch")));
  Picture("wonder");
}

TEST_F(AllianceWalk, AllianceMapOfAScript) {
  LogIn();
  EnterWorld();
  LC_SceneManager::Instance()->GetWorldScene()->ShowSmallMap();
  Pass(2);
  for (int i = 0; i < 3; ++i) DragBy(Vector2{0.5f, 0.3f}, {0, 0.5f});  // it stays in the picture
  Tap(OnMiniature(400, 250));
  WaitUntil([] { return ViewIsAt(400, 250, 8); });
  Picture("there", 3);
}

TEST_F(AllianceWalk, AllianceMapBeforeThePlayerHasAName) {
  constexpr const char *rename = "UI_SYSTEM_CHANGENAME", *guide = "UI_SYSTEM_RECOMMEND_TUTORIAL";
  OnServer([](Account& account) {
    const auto player = account.Get<Protocol::ST_CharBasic_PB>("as_charbasic");
    player->changeName = false;
    account.Set("as_charbasic", *player);
  });
  LogIn();
  OpenOverview();
  Tap(OnMiniature(400, 250));
  See({guide, "TalkModel"});
  Skip(20);
  Tap({guide, "Talk"});
  Type({rename, "NameField"}, "Rowan");
  Tap({rename, "Confirm"});
  WaitUntil([] { return ViewIsAt(400, 250, 8); });
}

TEST_F(AllianceWalk, AllianceOverview) {
  LogIn();
  Pass(3);
  OpenOverview();
  See({overview, "Servers"});
  See({"Low", "UIComponent_WorldMap_Location|/Icon"});
  Picture("from-the-city");
  Tap(OnMiniature(400, 250));
  WaitUntil([] { return ViewIsAt(400, 250, 8); });
  SeeNoScreen(overview);
  SeeNo({"Low", "UIComponent_WorldMap_Location|/Icon"}, 1);
  Picture("there", 3);

  Tap({mainScreen, "Home"});
  OpenOverview();
  See("World domination begins in 26D");
  SeeText({overview, "Cities"}, "1");
  const auto ring = engine::Scenes::FindObject("CityIcon/FX_CityIcon_red_01|");
  EXPECT_EQ(ring->GetTransform().LocalAngles(), Vector3()) << "upright around its wonder";
  Picture("overview");
  const Vector3 before = MiddleOfView();
  DragBy(Vector2{0.5f, 0.6f}, {0, -0.2f});
  EXPECT_GT(Distance(MiddleOfView(), before), 1);
  Tap({overview, "Allies"});
  Tap({overview, "Names"});
  Picture("allies-and-names");
  Tap({overview, "Allies"});
  Tap({overview, "Towns"});
  Tap({overview, "Resources"});
  Tap({overview, "Fold"});
  SeeNo({overview, "Names"});
  EXPECT_NEAR(See({overview, "Fold/Icon"})->GetTransform().LocalAngles().z, 90, 1);
  Picture("resources");
  Tap(OnMiniature(500, 492) + Vector3(0, 0.72f, 0));
  WaitUntil([] { return ViewIsAt(500, 492, 1); });
  Picture("at-the-wonder", 2);

  constexpr const char* servers = "UI_SYSTEM_SERVERLIST";
  OpenOverview();
  Tap({overview, "Servers"});
  SeeScreen(servers);
  Picture("globe");
  engine::Screen& screen = engine::Screen::Current();
  const Vector2 size = screen.Size();
  screen.SetSize(int(size.x), int(size.y * 1.5f));
  Picture("globe-in-a-longer-window");
  EXPECT_EQ(GameMain::Instance()->Get3DRenderTexture()->Size(), screen.Size()) << "so the globe is round";
  screen.SetSize(int(size.x), int(size.y));
  const engine::SceneObject& globe = *Below(*GameMain::Instance()->m_kUI3DRenderNode->Owner(), "Earth");
  const Vector3 axis = globe.GetTransform().Up();
  DragBy(Vector2{0.5f, 0.5f}, {0, 0.15f});
  EXPECT_GT(std::abs(globe.GetTransform().Up().y - axis.y), 0.05f);
  Picture("globe-tilted", 0);
  WaitUntil([&] { return std::abs(globe.GetTransform().Up().y - axis.y) < 0.02f; });
  Tap("#2 Farshore");
  const Vector3 building = GameMain::Instance()->m_kUI3DRenderCamera->WorldToViewport(
      Below(globe, "City_1")->GetTransform().Position());
  Tap(Vector2{building.x, building.y});
  SeeNoScreen(overview);
  WaitUntil([] { return ViewIsAt(307, 290, 1); });
  EXPECT_EQ(EntryOf(ironport)->m_kSimpleDataInfo->tileId >> 20, 2);
  Picture("second-server", 2);
  for (const auto& march : LC_GlobalActionManager::Instance()->GetAllActionList())
    EXPECT_FALSE(march->m_kWorldLine);
  See("Leave #2 Farshore");
  Tap({mainScreen, "Home"});
  SeeNo("Leave #2 Farshore");
  EXPECT_EQ(EntryOf(playerCity, GameMain::Instance()->GetPlayerId())->m_kSimpleDataInfo->tileId >> 20, 1);
  Picture("home", 2);
  LC_Helper::GoToPos((2 << 20) + 290307);
  See("Leave #2 Farshore");
  Tap({mainScreen, "Campaign"});
  Tap({"UI_SYSTEM_PUSHMAP_MAIN", "Close"});
  EnterWorld();
  SeeNo("Leave #2 Farshore", 1);
}

TEST_F(AllianceWalk, AllianceLists) {
  constexpr const char* screen = "UI_SYSTEM_LEAGUE_HELP";
  constexpr int32_t forge = 1260000;
  As("bob", "getdirtydata");  // an ally
  LogIn();
  const auto building = LC_SceneManager::Instance()->GetMainCity()->GetBuildingBaseByType(forge).at(0);
  As("player", "actionstart", {{"actiontype", "2"}, {"buildingid", std::to_string(building->BuildingID())}});
  WaitUntil([&] { return building->IsInWorking(); });
  building->RequestHelp();
  Tap({mainScreen, "LeagueButton"});
  SeeText({screen, "Own1"}, "1 of 5 hands");
  As("bob", "actioncommand", {{"actiontype", "1012"}});
  SeeText({screen, "Own1"}, "2 of 5 hands");
  See("Boran");
  Picture("help");
  Tap({screen, "Request(Clone)/Help"});
  See("Prestige from helping: 5");
  Tap("Board");
  See("Mira");
  EXPECT_THAT(TextOf({screen, "Board"}), testing::ContainsRegex("Ironport needs.*raiders.*Welcome"));
  Picture("board");
  Tap("Log");
  See("Was promoted by Ada.");
  Picture("log");
}

TEST_F(AllianceWalk, AllianceLetter) {
  constexpr const char* letters = "UI_SYSTEM_LETTERS";
  OnServer([](Account& account) {  // a place was attacked, not a player
    const auto letters = account.Get<Protocol::ST_MailAsset_PB>("as_mail");
    letters->mailList.at(1)->simple->contentTips->paraUint32 = {67000008};
    account.Set("as_mail", *letters);
  });
  LogIn();
  Tap("Letters");
  Tap("The mill was attacked");
  RefuseMessages();
  Tap({letters, "Share"});
  See("This cannot be done now.");
  Server().SetReceiver({});
  TakeRequestPaths();
  TapTwice({letters, "Share"});
  See("Shared with your alliance.");
  Pass(1);
  EXPECT_EQ(std::ranges::count(TakeRequestPaths(), "/addchattitle"), 1);
  Tap({letters, "Close"});
  Tap({mainScreen, "Chat/Words"});
  See("Battle report:Wild machines");
}

TEST_F(AllianceWalk, AllianceBoxes) {
  constexpr const char* list = "UI_SYSTEM_LEAGUE_TREASURE_BOX";
  const Vector3 first{82.5f, 0, 36.5f}, second{76.5f, 0, 40.5f};
  LogIn();
  Pass(3);
  Tap(first + Vector3(0, 0.9f, 0));  // its lid
  See("Open");
  Picture("closed");
  Tap("Open");
  See("Get help");
  Picture("opened");
  Tap("Get help");
  See("00:01:5");
  Tap(second);
  SeeText({"Low", "Open"}, "100");
  Picture("second-has-a-price", 3);
  Tap(first);
  Tap({"Low", "Details/Detail"});
  SeeText({list, "Box2"}, "Costs 100 gems");
  Picture("list");
  Tap({list, "Box2/Go"});  // which was free before
  See("One box at a time is free.");
  Tap({"UI_SYSTEM_ORDER", "Close"});
  Tap({list, "Box3/Go"});  // his share of another's box
  SeeNo({list, "Box3"});
  Tap({list, "Close"});
  SeeNo({"Low", "Buttons/LeagueBox"});
  Skip(120);
  See("Claim");
  See({"Low", "Buttons/LeagueBox"});
  Picture("ready");
  Tap({"Low", "Buttons/LeagueBox"});
  TapTwice({list, "Box1/Go"});  // which doesn't open the next one
  SeeText({mainScreen, "Gems"}, "310");
  SeeText({list, "Box1"}, "Free");
  SeeText({list, "Box2"}, "Free");
  Tap({list, "Close"});
  const auto boxes = [] {
    const auto city = LC_SceneManager::Instance()->GetScene(SceneType::ST_MAIN_CITY);
    return city->Owner()->GetAllBelow<LC_LeagueBoxObject>().size();
  };
  EXPECT_EQ(boxes(), 2u) << "a closed one has taken its place";

  Tap(second);
  Tap("Open");
  See("Get help");
  Skip(3600);
  Restart();
  See("Get help");
  EXPECT_EQ(boxes(), 2u);
  Skip(86400);
  SeeNo("Get help");
  WaitUntil([&] { return boxes() == 2; });
}

}  // namespace
