// The world map: its land, what stands on it, marches, and moving the city.
#include <gmock/gmock.h>

#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "engine/effects/Ribbons.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/ui/widgets/Button.h"
#include "net/NW_Request.h"
#include "protocol/Unit.h"
#include "protocol/WorldEntries.h"
#include "render/camera/CA_Controller_Base.h"
#include "render/effects/RD_Gfx.h"
#include "render/units/Rts_AnimationBase.h"
#include "server/city/City.h"
#include "server/world/Land.h"
#include "stores/economy/AS_Resource.h"
#include "ui/widgets/UI_ZireraIcon.h"
#include "util/LC_Helper.h"
#include "walks/WorldMapWalk.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/marches/LC_GlobalActionManager.h"
#include "world/marches/RD_WorldLineBase.h"
#include "world/scene/LC_Scene_World.h"

namespace {

using engine::Color;
using engine::Ref;
using engine::Vector2;
using engine::Vector3;
using testing::HasSubstr;
using enum Protocol::MapStageType;

const Vector3 home{311, 0, 301};
const Color green{0, 1, 0, 1}, blue{0, 0, 1, 1}, red{1, 0, 0, 1};

struct WorldWalk : WorldMapWalk {
  static LC_Scene_World& Scene() { return *LC_SceneManager::Instance()->GetWorldScene(); }
  static LC_WorldManager::Entry OwnCity() { return LC_WorldManager::Instance()->GetMyCityData(); }

  static Ref<engine::LineRenderer> LineOf(const Ref<LC_GlobalAction_Base>& march) {
    return march && march->m_kWorldLine ? march->m_kWorldLine->Get<engine::LineRenderer>() : nullptr;
  }
  static bool HasLine(const Color& color) {
    return std::ranges::any_of(
        LC_GlobalActionManager::Instance()->GetAllActionList(),
        [&](const auto& march) { return LineOf(march) && LineOf(march)->GetGradient().At(0) == color; });
  }
  static std::vector<Ref<Rts_AnimationBase>> FiguresOf(const Ref<LC_GlobalAction_Base>& march) {
    if (!LineOf(march)) return {};
    return march->m_kWorldLine->Owner()->GetAllBelow<Rts_AnimationBase>();
  }
  void WaitForStage(const Ref<LC_GlobalAction_Base>& march, Protocol::MapStageType stage,
                    Where where = Where::current()) {
    WaitUntil([&] { return march->m_eActionStage == stage; }, 65, where);
  }
  void WaitForEnd(const Ref<LC_GlobalAction_Base>& march, Where where = Where::current()) {
    Skip(static_cast<float>(march->GetActionLeftTime()));
    WaitUntil([&] { return !march; }, 5, where);
  }
  // The buttons of the menu that a tap opens.
  std::string MenuOf(const LC_WorldManager::Entry& entry, const char* picture) {
    TapEntry(entry);
    const std::string buttons = TextOf({menu, "Buttons"});
    Picture(picture, 0.1f);
    CloseMenu();
    return buttons;
  }
  // In the newest letter.
  void ReadNews(const std::string& words) {
    Tap({mainScreen, "MailButton"});
    See(words);
    Picture("letter");
    Tap({"UI_SYSTEM_LETTERS", "Close"});
  }
  Ref<LC_GlobalAction_Base> Attack(const LC_WorldManager::Entry& prey, size_t marches = 1) {
    TapEntry(prey);
    Tap({"UI_SYSTEM_BIGMAP_MONSTER_TIP", "Go"});
    ConfirmOrder();
    return OwnMarch(marches);
  }
};

TEST_F(WorldWalk, WorldLand) {
  LogIn();
  EnterWorld();
  EXPECT_LT(Distance(PlaceOf(OwnCity()), MiddleOfView()), 2);
  Picture("home");
  const engine::SceneObject* body = Below(*EntryOf(monster)->m_kVisibleData->Owner(), "Body");
  WaitUntil([&] { return body->GetTransform().LocalPosition().Length() > 0.05f; });
  WaitUntil([] { return HasLine(blue) && HasLine(Color::White()); });

  const LC_WorldManager::Entry near = EntryOf(rallyMonster);
  for (int drags = 0; drags < 3; ++drags) DragBy(Vector2{0.5f, 0.75f}, {0, -0.5f});
  Picture("dragged", 2);
  EXPECT_GT(Distance(MiddleOfView(), home), 25);
  EXPECT_FALSE(near->m_kVisibleData);
  const auto height = [] { return GameMain::Instance()->GetMainCameraCtrl()->GetTransform().Position().y; };
  const float usual = height();
  Pinch(Vector2{0.5f, 0.5f}, -400);
  Picture("far");
  EXPECT_GT(height(), usual + 2);
  Pinch(Vector2{0.5f, 0.5f}, 700);
  Picture("near");
  EXPECT_LT(height(), usual - 2);
  LookAt(335, 304);
  Picture("brambles");
  LookAt(986, 986);
  Pinch(Vector2{0.5f, 0.5f}, -400);
  Picture("upper-corner", 1);
  LookAt(2, 500);
  Picture("border");
  Tap({mainScreen, "Home"});
  WaitUntil([] { return Below(*Scene().Owner(), "GFX_Choose_2"); });
  Picture("home-again", 1);
  EXPECT_LT(Distance(MiddleOfView(), home), 2);

  TapTile(308, 299);
  EXPECT_EQ(TextOf({menu, "Buttons"}), "Move\nStation");
  Picture("free-ground");
  CloseMenu();
  LookAt(308, 323);
  TapTile(308, 323);
  EXPECT_EQ(TextOf({menu, "Buttons"}), "Move");
  Picture("lake");
}

TEST_F(WorldWalk, TheNearerOfTwoTitlesTakesTheTap) {
  LogIn();
  EnterWorld();
  const LC_WorldManager::Entry stranger = EntryOf(playerCity, grim);
  DismissGuide(stranger, "PLAYER");
  const auto titleOf = [](const LC_WorldManager::Entry& entry) {
    return Ref(&Below(*entry->m_kVisibleData->Owner(), "Bottom")->GetTransform());
  };
  const Vector3 place = titleOf(stranger)->Position();
  const Vector3 nearer = -GameMain::Instance()->GetMainCameraCtrl()->GetTransform().Forward();
  for (const auto& [distance, buttons] :
       {std::pair(1, "Enter\nSkin"), std::pair(-1, "Details\nSpy\nAttack")}) {
    titleOf(OwnCity())->SetPosition(place + nearer * static_cast<float>(distance));
    Tap(Below(*stranger->m_kVisibleData->Owner(), "Name")->GetTransform().Position());
    EXPECT_EQ(TextOf({menu, "Buttons"}), buttons);
    CloseMenu();
  }
}

TEST_F(WorldWalk, WorldEntries) {
  LogIn();
  EnterWorld();
  const auto atHome = [&](int32_t kind, uint64_t holder = 0) {
    LookAt(310, 300);
    return EntryOf(kind, holder);
  };
  EXPECT_EQ(MenuOf(OwnCity(), "own-city"), "Enter\nSkin");
  EXPECT_EQ(MenuOf(atHome(playerCity, boran), "ally-with-shield"), "Details\nGarrison\nTransport");
  EXPECT_TRUE(Below(*EntryOf(playerCity, boran)->m_kVisibleData->Owner(), "FX_Shield_02"));
  DismissGuide(atHome(playerCity, grim), "PLAYER");
  EXPECT_EQ(MenuOf(atHome(playerCity, grim), "stranger"), "Details\nSpy\nAttack");
  Tap(Below(*EntryOf(playerCity, grim)->m_kVisibleData->Owner(), "Name")->GetTransform().Position());
  EXPECT_EQ(TextOf({menu, "Buttons"}), "Details\nSpy\nAttack");
  CloseMenu();
  LookAt(310, 300);  // from home he is low in the view
  const Vector3 low = PlaceOf(EntryOf(playerCity, grim)) + Vector3(0, 0.25f, 0);
  Tap(low);
  SeeScreen(menu);
  Picture("menu-above");
  EXPECT_EQ(Target(low).Find()->coveredBy, "");
  CloseMenu();
  DismissGuide(atHome(metalMine), "MINE");
  EXPECT_EQ(MenuOf(atHome(metalMine), "mine"), "Details\nGather");
  EXPECT_EQ(MenuOf(atHome(sharedMine), "shared-mine"), "Details\nGather");
  EXPECT_EQ(MenuOf(atHome(fortress), "fortress"), "Details\nSpy\nAttack");
  EXPECT_EQ(MenuOf(atHome(palace), "palace"), "Explore");
  EXPECT_EQ(MenuOf(atHome(manor), "manor"), "Details");
  TapEntry(atHome(station));
  Tap({menu, "Info"});
  See("Held by Boran, Valley Watch");
  Picture("station-info");
  Back();

  DismissGuide(atHome(rallyMonster), "MONSTER");
  DismissGuide(atHome(ironport), "CITY");
  for (const auto& [kind, screen] : {std::pair{rallyMonster, "UI_SYSTEM_BIGMAP_MONSTER_MULTI"},
                                     {ironport, "UI_SYSTEM_BIGMAP_CITY_WAR"},
                                     {lesserWonder, "UI_SYSTEM_KINGWAR_MAIN"}}) {
    TapEntry(atHome(kind));
    SeeScreen(screen);
    Picture("panel");
    Tap({screen, "Close"});
  }
  LookAt(503, 495);
  EXPECT_EQ(MenuOf(EntryOf(wonder), "wonder"), "Details");
  LookAt(310, 300);
  TapEntry(OwnCity());
  Tap({menu, "Skin"});
  Tap({"UI_SYSTEM_CITY_SKIN", "Go"});
  WaitUntil([&] { return OwnCity()->m_kSimpleDataInfo->skinId == 2; });
  Picture("own-gilded-city", 1);
}

TEST_F(WorldWalk, WorldFight) {
  LogIn();
  EnterWorld();
  LookAt(315, 303);
  const LC_WorldManager::Entry prey = EntryOf(monster);
  DismissGuide(prey, "MONSTER");
  SeeNoScreen("UI_SYSTEM_CUTSCENE_WINDOW_MONSTER");
  EXPECT_TRUE(std::ranges::none_of(engine::Scenes::FindAll<RD_Gfx>(), [](const auto& effect) {
    return effect->Owner()->Name().starts_with("GFX_Choose");
  })) << "its frame stays";
  Tap(PlaceOf(prey) + Vector3(0.4f, 0, -0.4f));  // on its tile, but beside it
  Tap({"UI_SYSTEM_BIGMAP_MONSTER_TIP", "Close"});
  const Ref<LC_GlobalAction_Base> first = Attack(prey);
  LookAt(313, 302);
  SeeText({mainScreen, "March1"}, "Attacking");
  Picture("on-the-way", 14);
  EXPECT_TRUE(HasLine(green));
  EXPECT_GE(FiguresOf(first).size(), 8u);
  EXPECT_TRUE(Below(*first->m_kWorldLine->Owner(), "FX_MarchDust"));
  const Ref<LC_GlobalAction_Base> second = Attack(prey, 2);
  LookAt(314, 302);
  WaitForStage(first, MST_WORKING);
  const auto isNearPrey = [&](std::string_view name) {
    return [&prey, name] {
      return std::ranges::any_of(engine::Scenes::FindAll<RD_Gfx>(), [&](const auto& effect) {
        return effect->Owner()->Name().starts_with(name) &&
               Distance(effect->GetTransform().Position(), PlaceOf(prey)) < 4;
      });
    };
  };
  Pass(2);
  WaitUntil(isNearPrey("GFX_Bullet_Tank"), 4);
  Picture("volley", 0.1f);
  WaitUntil(isNearPrey("GFX_Blast"), 4);
  Picture("blast", 0.1f);
  WaitUntil([&] { return prey->m_kSimpleDataInfo->hp == 5000; });
  WaitUntil([&] { return Has(*prey->m_kSimpleDataInfo, Protocol::WorldDataStatus::WDS_Delete); });
  const auto hasFallen = [&] {
    return Below(*prey->m_kVisibleData->Owner(), "Shell")->GetTransform().Up().y < 0;
  };
  WaitUntil(hasFallen, 2);
  Picture("slain", 0);
  EXPECT_FALSE(PlayUntil([&] { return !hasFallen(); }, 3)) << "it falls once";
  WaitUntil([&] { return !prey->m_kVisibleData; });
  WaitForEnd(second);
  SeeNo({mainScreen, "March1"});
  ReadNews("bring home 500 metal");

  LookAt(310, 300);
  TapEntry(EntryOf(palace));
  Tap({menu, "Explore"});
  ConfirmOrder();
  const Ref<LC_GlobalAction_Base> march = OwnMarch();
  LookAt(313, 299);
  Pass(20);
  Tap(FiguresOf(march).at(0)->GetTransform().Position());
  EXPECT_EQ(TextOf({menu, "Buttons"}), "Details\nRecall\nSpeed up");
  Picture("followed", 3);
  EXPECT_LT(Distance(MiddleOfView(), march->m_kWorldLine->m_kTip->Position()), 0.3f);
  const Vector3 seen = MiddleOfView();
  Tap(PlaceOf(OwnCity()) + Vector3(0, 0.25f, 0));
  Pass(8);
  EXPECT_LT(Distance(MiddleOfView(), seen), 0.2f) << "a tap on another thing ends the following";
  LC_Helper::GoToPos(Tile{400, 250}.Id(2));
  See("Leave #2 Farshore");
  TapTwice({mainScreen, "March1"});
  SeeNo("Leave #2 Farshore");
  SeeNoScreen(menu);
  Picture("followed-from-abroad", 3);
  EXPECT_LT(Distance(MiddleOfView(), march->m_kWorldLine->m_kTip->Position()), 0.3f);
  Tap({mainScreen, "March1"});
  const Ref<engine::Material> slow = LineOf(march)->SharedMaterial();
  Tap({menu, "SpeedUp"});
  WaitUntil([&] { return LineOf(march)->SharedMaterial() != slow; }, 1);
  Tap({mainScreen, "March1"});
  Tap({menu, "Info"});
  See("10 × Scout tank");
  Back();
  Picture("sped-up", 2);
  Tap({mainScreen, "March1"});
  Tap({menu, "Recall"});
  SeeText({mainScreen, "March1"}, "Returning");
  Picture("recalled", 2);
}

TEST_F(WorldWalk, AFightsEndIsSeenAtOnce) {
  LogIn();
  EnterWorld();
  const LC_WorldManager::Entry prey = EntryOf(monster);
  DismissGuide(prey, "MONSTER");
  const Ref<LC_GlobalAction_Base> march = Attack(prey);
  Pass(3);  // or the map's usual news would come in time by chance
  LookAt(312, 299);
  Scene().HideWorldTileGrid();
  WaitForStage(march, MST_BACK);
  WaitUntil([&] { return prey->m_kSimpleDataInfo->hp == 5000; }, 0.5f);
  EXPECT_FALSE(Below(*Scene().Owner(), "GFX_TileGrid")) << "the tile that the player went to";
}

TEST_F(WorldWalk, WorldErrands) {
  LogIn();
  EnterWorld();
  const auto metal = [] { return GameMain::Instance()->m_kAS_Resource->GetCash(1); };
  const uint64_t before = metal();
  const LC_WorldManager::Entry mine = EntryOf(metalMine), stranger = EntryOf(playerCity, grim);
  DismissGuide(mine, "MINE");
  TapEntry(stranger);
  Tap({"UI_SYSTEM_CUTSCENE_WINDOW_PLAYER", "Go"});
  Tap({menu, "Attack"});
  See("Spies can tell the enemy's.");
  Tap({"UI_SYSTEM_ORDER", "Close"});
  TapEntry(stranger);
  Tap({menu, "Spy"});
  const Ref<LC_GlobalAction_Base> plane = OwnMarch();
  TapEntry(mine);
  Tap({menu, "Gather"});
  ConfirmOrder();
  const Ref<LC_GlobalAction_Base> cart = OwnMarch(2);
  LookAt(309, 299);
  Picture("cart-and-plane", 8);
  EXPECT_EQ(FiguresOf(cart).size() + FiguresOf(plane).size(), 2u);
  WaitForStage(cart, MST_BACK);
  Picture("cart-returns", 2);
  WaitForEnd(cart);
  EXPECT_EQ(metal(), before + 1500);
  WaitForEnd(plane);

  LookAt(309, 294);
  TapTile(309, 294);
  See("This is the inner ring.");
  Picture("war-panel");
  Tap({"UI_SYSTEM_BIGMAP_CITY_WAR", "Go"});
  ConfirmOrder();
  const uint64_t id = OwnMarch()->m_ullActionID;
  const auto isUnderWay = [id] {
    return !FiguresOf(LC_GlobalActionManager::Instance()->FindAction(id)).empty();
  };
  EnterCity();
  SeeText({mainScreen, "March1"}, "Stationing");
  Picture("in-the-city");
  EnterWorld();
  WaitUntil(isUnderWay, 6);
  Picture("back-in-the-world");
  Restart();
  EnterWorld();
  WaitUntil(isUnderWay, 6);
  Picture("after-restart");
  WaitForStage(OwnMarch(), MST_WORKING);
  TapEntry(EntryOf(station, GameMain::Instance()->GetPlayerId()));
  Tap({"UI_SYSTEM_BIGMAP_CITY_WAR", "Go"});
  SeeText({mainScreen, "March1"}, "Returning");
  const Ref<LC_GlobalAction_Base> troops = OwnMarch();
  EnterCity();
  Pass(12);
  Tap({mainScreen, "March1"});
  WaitUntil([&] { return !FiguresOf(troops).empty(); });
  EXPECT_LT(Distance(MiddleOfView(), troops->m_kWorldLine->m_kTip->Position()), 2);
  Picture("on-their-way-home");
}

TEST_F(WorldWalk, TroopsThatTurnBackCannotBeRecalled) {
  LogIn();
  EnterWorld();
  const LC_WorldManager::Entry prey = EntryOf(monster);
  DismissGuide(prey, "MONSTER");
  const Ref<LC_GlobalAction_Base> march = Attack(prey);
  EnterCity();
  Tap({mainScreen, "March1"});
  WaitUntil([&] {
    const engine::SceneObject* tip = march->GetWorldLineVisibleData();
    return tip && Distance(tip->GetTransform().Position(), MiddleOfView()) < 2;
  });
  WaitForStage(march, MST_WORKING);
  Tap({mainScreen, "March1"});
  See({menu, "Recall"});
  WaitForStage(march, MST_BACK);
  Pass(0.1f);
  EXPECT_FALSE(See({menu, "Recall"}, 0)->Get<engine::Button>()->IsUsable());
}

TEST_F(WorldWalk, WorldAllies) {
  LogIn();
  EnterWorld();
  const LC_WorldManager::Entry ally = EntryOf(playerCity, ada);
  TapEntry(ally);
  Tap({menu, "Transport"});
  Picture("metal");
  ConfirmOrder();
  const Ref<LC_GlobalAction_Base> transport = OwnMarch();
  TapEntry(ally);
  Tap({menu, "Garrison"});
  See("Power: 174");
  Picture("team");
  ConfirmOrder();
  const Ref<LC_GlobalAction_Base> garrison = OwnMarch(2);
  Tap({mainScreen, "March2"});
  SeeScreen(menu);
  WaitForStage(garrison, MST_WORKING);
  SeeNoScreen(menu);
  Picture("arrived");
  EXPECT_LT(Distance(MiddleOfView(), PlaceOf(ally)), 2) << "the view stays with those who stay";
  GameMain::Instance()->GetMainCameraCtrl()->LookAt(home, true);
  Pass(0.2f);
  EXPECT_LT(Distance(MiddleOfView(), home), 2) << "and follows them no more";
  WaitForStage(transport, MST_BACK);
  WaitForEnd(transport);
  ReadNews("Ada thanks you for 500 metal.");
  Skip(3600);
  EXPECT_EQ(garrison->m_eActionStage, MST_WORKING);
  TapEntry(ally);
  Tap({menu, "Transport"});
  ConfirmOrder();
  OwnMarch(2);
  SeeText({mainScreen, "March1"}, "Transport");
  Tap({mainScreen, "March2"});
  Picture("settled");
  Tap({"UI_SYSTEM_MARCH_INFO", "Go"});
  SeeText({mainScreen, "March1"}, "Returning");
  WaitForEnd(garrison);
  See("Your garrison is home again.");
}

TEST_F(WorldWalk, WorldTroopsOfManyKinds) {
  const auto assembleTeam = [this](const char* troops) {
    OnServer([troops](Account& account) {
      const auto teams = account.Get<Protocol::ST_TeamConfList_PB>("as_teamconf");
      teams->confList[0]->unitList = account.Get<Protocol::ST_UnitAsset_PB>(troops);
      account.Set("as_teamconf", *teams);
    });
  };
  assembleTeam("as_trap");  // nobody
  LogIn();
  EnterWorld();
  TapTile(308, 299);
  Tap({menu, "Station"});
  See("No team has troops at home. Put one together under Troops.");
  Picture("no-team");
  assembleTeam("as_unit");
  Pass(5);
  TapTile(308, 299);
  Tap({menu, "Station"});
  See("and 6 other kinds");
  ConfirmOrder();
  OwnMarch();
  Tap({mainScreen, "March1"});
  Tap("Details");
  See("and 6 other kinds");
  Picture("march");
  Back();

  // What is away stays in the team.
  const auto kinds = [this] {
    size_t count = 0;
    OnServer([&](const Account& account) {
      count = account.Get<Protocol::ST_TeamConfList_PB>("as_teamconf")->confList[0]->unitList->units.size();
    });
    return count;
  };
  EXPECT_EQ(kinds(), 10u);
  Tap("Troops");
  Tap({"UI_SYSTEM_UNITS", "Team1"});
  Tap({"UI_SYSTEM_UNIT_CONFIG_INFO", "Save"});
  See("The team was saved.");
  EXPECT_EQ(kinds(), 10u);
  Tap({"UI_SYSTEM_UNITS", "Team1"});
  Type({"UI_SYSTEM_UNIT_CONFIG_INFO", "Choice/Number"}, "0");
  Picture("one-kind-leaves");
  Tap({"UI_SYSTEM_UNIT_CONFIG_INFO", "Save"});
  SeeNoScreen("UI_SYSTEM_UNIT_CONFIG_INFO");
  EXPECT_EQ(kinds(), 9u);
}

TEST_F(WorldWalk, WorldTeams) {
  constexpr const char *order = "UI_SYSTEM_ORDER", *team = "UI_SYSTEM_UNIT_CONFIG_INFO";
  OnServer([](Account& account) {
    const auto units = account.Get<Protocol::ST_UnitAsset_PB>("as_unit");
    AddUnits(*units, 3101001, 60);
    account.Set("as_unit", *units);
  });
  LogIn();
  Tap("Troops");
  for (const char* flag : {"Team2", "Team1"}) {
    Tap({"UI_SYSTEM_UNITS", flag});
    if (flag == std::string("Team2")) Type({team, "Choice/Number"}, "100");
    Tap({team, "Save"});
    SeeNoScreen(team);
  }
  Tap({"UI_SYSTEM_UNITS", "Close"});
  EnterWorld();
  TapTile(308, 299);
  Tap({menu, "Station"});
  See("Team 1");  // though it was saved last
  EXPECT_THAT(TextOf({order, ""}), HasSubstr("10 × Scout tank\n30 × Light infantry"));
  Tap({order, "Close"});
  const LC_WorldManager::Entry prey = EntryOf(monster);
  DismissGuide(prey, "MONSTER");
  TapEntry(prey);
  Tap({"UI_SYSTEM_BIGMAP_MONSTER_TIP", "Go"});
  See("Team 2");  // the strongest
}

TEST_F(WorldWalk, WorldRaid) {
  LogIn();
  Console("raid");
  Tap({"RadarWarning", "RadarButton"});
  Tap("To the world");
  WaitUntil([] { return HasLine(red); });
  Picture("raiders", 6);
  See({"UI_ZireraIcon|", "Mark"});
  Picture("sign", 6);
  Tap({"UI_ZireraIcon|", "Mark"});
  SeeText({"UI_SYSTEM_RTX", "Name2"}, "Grim");
  Picture("fight");
  Tap({"UI_SYSTEM_RTX", "Close"});
  WaitUntil([] { return Below(*OwnCity()->m_kVisibleData->Owner(), "FX_Base_burning_big"); });
  Picture("burning");

  Console("raid");
  See({"UI_ZireraIcon|", "Mark"});
  Drag({"UI_ZireraIcon|", "Mark"}, {mainScreen, "Player"});
  Picture("behind");
  Tap({mainScreen, "Player"});
  Tap({"UI_SYSTEM_PLAYERINFO", "Close"});
  NW_Request::Send("movecity", {NW_Param::UInt("x", 313), NW_Param::UInt("y", 298)});
  WaitUntil([] {
    const Ref<UI_ZireraIcon> sign = engine::Scenes::FindFirst<UI_ZireraIcon>();
    return sign && LC_Helper::ComputeWorldTile2DPos2(sign->m_iTileID) == Vector2{313, 298};
  });
  SeeNo({"UI_ZireraIcon|", "Mark"}, 90);
  SeeNoScreen("UI_SYSTEM_RTX");
}

TEST_F(WorldWalk, WorldRaidWhileInTheCity) {
  LogIn();
  Console("raid");
  See({"RadarWarning", "RadarButton"});
  Skip(25);
  EnterWorld();
  Picture("sign");
  Tap({"UI_ZireraIcon|", "Mark"});
  SeeText({"UI_SYSTEM_RTX", "Name2"}, "Grim");
  Tap({"UI_SYSTEM_RTX", "Close"});
  SeeNo({"RadarWarning", "RadarButton"});
}

TEST_F(WorldWalk, WorldRaidLeftToItself) {
  LogIn();
  const auto ignoreSign = [&](const char* where, const auto& leave) {
    SCOPED_TRACE(where);
    Console("raid");
    Server().SetReceiver([](const std::string& path) {
      return path == "/getbattlereport" ? SandboxServer::Reception::Refused : SandboxServer::Reception::Read;
    });
    Tap({"UI_ZireraIcon|", "Mark"});
    leave();
    Server().SetReceiver({});
    SeeNo({"RadarWarning", "RadarButton"}, 70);
    Pass(2);
    SeeNoScreen("UI_SYSTEM_RTX");
  };
  EnterWorld();
  ignoreSign("in the city", [&] { EnterCity(); });
  EnterWorld();
  ignoreSign("over letters", [&] { Tap({mainScreen, "MailButton"}); });
}

TEST_F(WorldWalk, WorldMove) {
  constexpr const char* panel = "UI_SYSTEM_MOVE_CITY_CONFIRM";
  LogIn();
  EnterWorld();
  const auto fits = [&] { return See({panel, "ConfirmButton"})->Get<engine::Button>()->Interactable(); };
  const auto ghost = [] {
    return Below(*Scene().Owner(), "WorldEntry_MoveCityProxy")->GetTransform().Position() +
           Vector3(0, 0.25f, 0);
  };
  TapTile(309, 299);
  Tap({menu, "Move"});
  EXPECT_FALSE(fits());
  Picture("red");

  engine::Input& input = engine::Input::Current();
  const Vector2 size = engine::Screen::Current().Size(), from = Target(ghost()).Find()->pixel;
  input.Press(from);
  for (float part = 0; part <= 1; part += 0.125f) {
    input.Move(from + (Vector2{0.95f, 0.5f} * size - from) * part);
    Step();
  }
  Pass(2);
  const auto place = Target(ghost()).Find();
  EXPECT_TRUE(place && place->pixel.x > 0.8f * size.x) << "it comes along";
  input.Move(size * 0.5f);
  Step();
  input.Release();
  Pass(0.5f);
  EXPECT_GT(MiddleOfView().x - MiddleOfView().z, home.x - home.z + 2) << "the edge scrolls to the right";
  Drag(ghost(), Vector3{313.5f, 0, 298.5f});
  EXPECT_TRUE(fits());
  SeeText({panel, "Place"}, "X 313  Y 298");
  DragBy(Vector2{0.3f, 0.7f}, {0.25f, 0});
  Picture("green");
  Tap({panel, "ConfirmButton"});
  Picture("take-off", 0.45f);
  Picture("landing", 1.6f);
  Picture("landed", 5);
  EXPECT_LT(Distance(PlaceOf(OwnCity()), {314, 0, 299}), 0.1f);
}

TEST_F(WorldWalk, WorldNeighbours) {
  LogIn();
  EnterWorld();
  const uint64_t first = GameMain::Instance()->GetPlayerId();
  LogIn("Erik");
  EnterWorld();
  const uint64_t second = GameMain::Instance()->GetPlayerId();
  WaitUntil([&] { return TitleOf(EntryOf(playerCity, first)).find("[VAL]player") != std::string::npos; });
  Picture("second-player");
  TapEntry(EntryOf(palace));
  Tap({menu, "Explore"});
  ConfirmOrder();
  const uint64_t march = OwnMarch()->m_ullActionID;

  LogIn();
  EnterWorld();
  EXPECT_THAT(TitleOf(EntryOf(playerCity, second)), HasSubstr("Erik"));
  const auto line = LineOf(LC_GlobalActionManager::Instance()->FindAction(march));
  ASSERT_TRUE(line);
  EXPECT_EQ(line->GetGradient().At(0), blue);
  Picture("first-player");
  As("Erik", "changename", {{"name", "Freya"}});
  WaitUntil([&] { return TitleOf(EntryOf(playerCity, second)).find("Freya") != std::string::npos; }, 10);
}

}  // namespace
