// A new player's first minutes in his city. sandbox/server/city/NewCity.cpp tells where things stand.
#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/graphics/Screen.h"
#include "engine/ui/widgets/Button.h"
#include "protocol/City.h"
#include "protocol/Common.h"
#include "render/camera/CA_Controller_Base.h"
#include "render/effects/RD_Gfx.h"
#include "render/units/Rts_AnimationBase.h"
#include "server/city/City.h"
#include "stores/economy/AS_Resource.h"
#include "support/FillTable.h"
#include "support/Hearing.h"
#include "support/OutlivesEvent.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "ui/core/UI_Manager.h"
#include "walks/Walk.h"

namespace {

using engine::Ref;
using engine::Vector2;
using engine::Vector3;
using Building = Ref<LC_Building_Base>;

constexpr const char* ring = "UI_SYSTEM_BUILDING_ACTION_LIST";
constexpr const char* confirm = "UI_SYSTEM_BUILDING_CONFIRM";
constexpr const char* roadConfirm = "UI_SYSTEM_ROAD_CONFIRM";
constexpr const char* rewards = "UI_SYSTEM_ANIMATOR_ITEM";

enum Kind {
  mainBase = 1010000,
  camp = 1020000,
  mechaWorks = 1030000,
  repairStation = 1060000,
  laboratory = 1070000,
  wall = 1080000,
  metalMine = 1090000,
  observationTower = 1110000,
  allianceCentre = 1120000,
  market = 1140000,
  storehouse = 1180000,
  energyTower = 1190000,
  road = 1200000,
  defenceCentre = 1220000,
  gemMine = 1240000,
  airshipDock = 1250000,
  forge = 1260000,
  eventHub = 1270000,
  equipmentFactory = 1290000,
  heroHall = 1350000,
};

Ref<LC_Scene_MainCity> City() {
  return LC_SceneManager::Instance()->GetMainCity();
}
Ref<CA_Controller_Base> Camera() {
  return GameMain::Instance()->GetMainCameraCtrl();
}
Building First(Kind kind) {
  return City()->GetBuildingBaseByType(kind).at(0);
}
size_t Count(Kind kind) {
  return City()->GetBuildingBaseByType(kind).size();
}
Vector3 Tile(float x, float z) {
  return {x + 0.5f, 0, z + 0.5f};
}
Vector3 Middle(const ISelectableCityObject* object) {
  const engine::Rect area = object->GetPosRect();
  return {area.x + area.width / 2, 0, area.y + area.height / 2};
}
// What floats over the city.
Target Floating(const std::string& path, Target::Where where = Target::Where::current()) {
  return {"Low", path, where};
}
bool Shows(const std::string& effect) {
  return bool(engine::Scenes::FindObject(effect + "|"));
}
size_t Figures() {
  return City()->Owner()->GetAllBelow<Rts_AnimationBase>().size();
}

class CityWalk : public Walk {
 protected:
  void Arrive();
  void LookAround();
  void Upgrade();
  void BuildAndMove();
  void Collect();
  void Train();
  void LayRoads();
  void ClearPlot();
  void MakeStatue();
  void TakeStatueDown();
  void Activate();
  void StartServices();
  void TapBubbles();
  void ReadLetter();
  void ChangeLooks();
  void FindRoute();

  void LookAt(const Vector3& point) {
    Camera()->LookAt(point, true);
    Step();
  }
  Building Visit(Kind kind) {
    LookAt(Middle(First(kind)));
    return First(kind);
  }
  Building Order(Kind kind, const std::string& action, Where where = Where::current()) {
    const Building building = Visit(kind);
    Tap({Middle(building), where});
    Tap({ring, "Btn_Action_" + action, where});
    return building;
  }
  void Choose(Kind kind) {
    Tap({mainScreen, "BuildButton"});
    Tap({"UI_SYSTEM_FREE_STYLE_BUILD", engine::Concat("UIComponent_FreedomBuild|", int(kind), "/BtnSelf")});
    SeeScreen(confirm);
  }
  // Drags what the player holds until its corner is on that tile.
  void Carry(float x, float z) {
    const Ref<IMovableCityObject> held = City()->CurMovingCityObject();
    const auto corner = [&] { return Tile(held->GetPosRect().x, held->GetPosRect().y); };
    for (int drags = 0; drags < 5 && corner() != Tile(x, z); ++drags) {
      const Vector3 way = Tile(x, z) - corner();
      const Vector3 to = corner() + way * std::min(1.0f, 12 / way.Length());
      LookAt((corner() + to) / 2);
      Drag(corner(), to);
    }
    EXPECT_EQ(corner(), Tile(x, z));
    LookAt(corner());
  }
  void Dismiss(const char* screen, const char* button = "Close", Where where = Where::current()) {
    Tap({screen, button, where});
    SeeNoScreen(screen, where);
  }
  // The finger stays down.
  void Swipe(Vector2 pixelsPerFrame) {
    Vector2 finger = engine::Screen::Current().Size() * Vector2{0.3f, 0.3f};
    engine::Input::Current().Press(finger);
    for (int frame = 0; frame < 4; ++frame) {
      Step();
      engine::Input::Current().Move(finger += pixelsPerFrame);
    }
    Step();
  }
  int Commands(const std::string& action) {
    return std::ranges::count_if(TakeRequests(), [&](const Request& request) {
      const auto type = request.fields.find("actiontype");
      return type != request.fields.end() && type->second == action;
    });
  }
};

void CityWalk::Arrive() {
  LogIn();
  WaitUntil([] { return First(heroHall)->GetMeshObject() && First(energyTower)->IsInWorking(); });
  WaitUntil([] { return Hear().Both() > 0.001f; });
  See("2");  // the main base's level
  EXPECT_GT(Figures(), 0);
  EXPECT_GT(engine::Scenes::FindObject("Glints")->Get<RD_Gfx>()->m_iGfxHandler, 0)
      << "the scene starts its effects";
  Picture("start", 2);
  Visit(energyTower);
  WaitUntil([] { return Shows("FX_City_Link"); });
  Picture("mines");
}

void CityWalk::LookAround() {
  Visit(mainBase);
  SeeNo("Main base");
  Swipe({20, 5});
  See("Main base");
  Picture("names", 0);
  engine::Input::Current().Release();
  Pass(0.2f);
  SeeNo("Main base");

  Swipe({120, 0});
  engine::Input::Current().Release();
  Pass(2 * frameTime);
  const Vector3 released = Camera()->GetLookAtPoint();
  Pass(1);
  EXPECT_GT(Distance(Camera()->GetLookAtPoint(), released), 1) << "it glides";
  for (int i = 0; i < 4; ++i) DragBy(Vector2{0.2f, 0.3f}, {0.6f, 0});
  const Vector3 edge = Camera()->GetLookAtPoint();
  DragBy(Vector2{0.2f, 0.3f}, {0.6f, 0});
  EXPECT_LT(Distance(Camera()->GetLookAtPoint(), edge), 0.5f);
  Picture("edge");

  LookAt({72, 0, 40});
  const float distance = Camera()->CurrentLookDistance();
  Pinch(Vector2{0.5f, 0.25f}, -200);
  EXPECT_GT(Camera()->CurrentLookDistance(), distance + 10);
  Picture("far");
  Pinch(Vector2{0.5f, 0.25f}, 400);
  EXPECT_LT(Camera()->CurrentLookDistance(), distance - 10);
  Picture("near");
  Camera()->SetLookDistance(distance, false);
}

void CityWalk::Upgrade() {
  const Building building = Visit(camp);
  See("Version 1.8.4 is here.");
  Tap(Middle(building));
  EXPECT_NE(building->GetMeshObject()->GetTransform().LocalScale().y, 1) << "it shakes";
  SeeScreen(ring);
  SeeNo("Version 1.8.4 is here.", 1);
  Picture("ring");
  Tap({ring, "Btn_Action_Upgrade"});
  See("Costs 400 Metal · 200 Gas");
  Picture("price");
  ConfirmOrder();
  See(Floating("Bar/Time"));
  EXPECT_TRUE(Shows("FX_JianZaoKaiShi_2X2"));
  Picture("upgrade", 2);
  Tap(Floating("Buttons/Help"));
  SeeNo(Floating("Buttons/Help"));
  Tap(Floating("UI_BuildingEmptyProgress|/Touch"));
  See({ring, "Btn_Action_SpeedUp"});
  Skip(15);
  SeeNo({ring, "Btn_Action_SpeedUp"});
  Tap(Floating("Buttons/Free"));
  WaitUntil([&] { return building->BuildingLevel() == 2; }, 2);
  Picture("new-level", 0.4f);
  See({ring, "Btn_Action_Upgrade"});
  Tap({mainScreen, "Side/Map"});
  SeeNoScreen(ring);
  Dismiss("UI_SYSTEM_WORLDMAP", "Top/Close");
}

void CityWalk::BuildAndMove() {
  Choose(metalMine);
  const Building mine = dynamic_cast<LC_Building_Base*>(City()->CurMovingCityObject().Get());
  Carry(82, 26);
  EXPECT_FALSE(mine->CanDrop());
  Picture("taken-ground");
  Carry(80, 22);
  EXPECT_TRUE(mine->CanDrop());
  Picture("free-ground");
  // Rows of marches leave less room for the buttons, but they don't lie on the mine.
  for (int spies = 0; spies < 5; ++spies)
    As("player", "actionstart", {{"actiontype", "462"}, {"endid", "1541076"}});
  See({mainScreen, "March5"});
  LookAt(Middle(mine) + Vector3(1, 0, 1));
  Picture("beside-marches");
  EXPECT_EQ(Target(Tile(82, 22)).Find()->coveredBy, "");
  LookAt(Tile(72, 30));
  Picture("beside-the-buttons");  // which leave those of the panel free
  Tap({confirm, "ConfirmButton"});
  WaitUntil([&] { return mine->BuildingID() > 0; });
  Picture("building-site", 1);
  Skip(20);
  WaitUntil([&] { return mine->BuildingLevel() == 1; });

  for (const char* button : {"CancelButton", "ConfirmButton"}) {
    EXPECT_EQ(mine->TilePos(), Vector2(80, 22));
    Tap(Middle(mine));
    Tap({ring, "Btn_Action_Move"});
    Carry(76, 22);
    Dismiss(confirm, button);
  }
  Pass(1);
  EXPECT_EQ(mine->TilePos(), Vector2(76, 22));
  EXPECT_EQ(Commands("1027"), 1);
}

void CityWalk::Collect() {
  const auto metal = [] { return GameMain::Instance()->m_kAS_Resource->GetCash(1); };
  const Building mine = Visit(metalMine);
  Picture("bubbles");
  const uint64_t before = metal();
  Tap(Vector2(engine::Camera::Main()->WorldToViewport(mine->m_kUITransform->GetTransform().Position())) +
      Vector2{0, 0.03f});
  WaitUntil([&] { return metal() > before; });
  Picture("metal-flies", 0.55f);
  SeeText({mainScreen, "Metal"}, engine::GroupedText(engine::ToText(metal())));
}

void CityWalk::Train() {
  const size_t before = Figures();
  Order(camp, "Train");
  See("Costs 200 Metal · 100 Gas");
  Picture("how-many");
  ConfirmOrder();
  See(Floating("UI_BuildingEmptyProgress|/Recruit"));
  Order(camp, "Upgrade");
  ConfirmOrder();
  See("Another job runs in this building.");
  Dismiss("UI_SYSTEM_ORDER", "Close");
  Order(camp, "SpeedUp");
  Picture("speed-up");
  Dismiss("UI_SYSTEM_BUILDING_SPEEDUP", "Item2/Use");
  WaitUntil([] { return First(camp)->pro_CanReceiveUnit(); });
  Tap(Ref(First(camp)->GetTitleUI()->GetTransform().Child("Buttons/Receive")->Owner()));
  LookAt(Tile(62, 39));
  Picture("soldiers-walk", 2.5f);
  WaitUntil([] { return !engine::Scenes::FindObject("SoliderMover|"); });
  EXPECT_GT(Figures(), before);
  Picture("formations");
}

void CityWalk::LayRoads() {
  const size_t before = Count(road);
  Choose(road);
  Carry(90, 22);
  for (size_t laid = 1; laid <= 3; ++laid) {
    Tap({confirm, "ConfirmButton"});
    WaitUntil([&] { return Count(road) == before + laid && City()->CurMovingCityObject(); });
  }
  Picture("next-road");
  Dismiss(confirm, "CancelButton");

  const Building base = First(mainBase);
  LookAt(Middle(base.Get()));
  Tap(Middle(base.Get()) + Vector3(0, 4.7f, 0));  // its dish, not the road behind
  SeeScreen(ring);
  EXPECT_EQ(City()->SelectBuildingID(), base->BuildingID());

  const auto pickUp = [&](const Vector3& tile) {
    LookAt(tile);
    Tap(tile);
    Tap({ring, "Btn_Action_Row"});
    SeeScreen(roadConfirm);
    EXPECT_EQ(City()->CurMovingCityObjectList().size(), 3);
  };
  pickUp(Tile(88, 22));
  Drag(Tile(88, 22), Tile(94, 22));
  LookAt(Tile(94, 22));
  Picture("row");
  Tap({roadConfirm, "RotateButton"});
  Picture("row-turned");
  Dismiss(roadConfirm, "ConfirmButton");
  Pass(1);
  EXPECT_TRUE(City()->CheckBuildingPositionIsRoad(94, 20, 2, 2));
  pickUp(Tile(94, 22));
  Tap({roadConfirm, "RecycleButton"});
  Dismiss("UI_SYSTEM_COMMON_TIPS_CSHARPE", "Yes");
  WaitUntil([&] { return Count(road) == before; });
  SeeNoScreen(rewards);

  LookAt(Tile(66, 22));
  Tap(Tile(66, 22));
  SeeScreen(ring);
  Back();
  WaitUntil([] { return !City()->CurSelectCityObject(); });  // or its mark would stay
}

void CityWalk::ClearPlot() {
  LookAt(Tile(102, 30));
  Picture("plots");
  Tap(Tile(108, 32));
  Picture("trees-shake", 0.25f);
  Tap(Floating("Top/Start"));
  Dismiss("UI_SYSTEM_CITY_EVENT_PANEL", "Go");
  See(Floating("Top/Running"));
  Picture("countdown", 5);
  Tap(Floating("Top/Running"));
  See("Ready in 00:00:1");
  Picture("time-left");
  Skip(15);
  SeeNoScreen("UI_SYSTEM_CITY_EVENT_PANEL");
  for (int i = 0; i < 2; ++i) Tap(Floating("Top/Reward"));
  // What he gets meanwhile is shown next.
  for (const char* amount : {"+800", "+300"}) {
    SeeText({rewards, "Count"}, amount);
    Picture("reward");
  }
  SeeNoScreen(rewards);
  EXPECT_TRUE(City()->CheckBuildingPosition(102, 32, 4, 4));
  Tap(Floating("Top/Start"));
  See("level 3");  // the next plot wants more of the main base
}

void CityWalk::MakeStatue() {
  Order(forge, "Upgrade");
  ConfirmOrder();
  Tap(Floating("Buttons/Help"));
  Order(forge, "Statue");
  Dismiss("UI_SYSTEM_STATUE", "Go");
  See("Another job runs in this building.");
  Skip(30);
  Order(forge, "Statue");
  See("Attack of infantry +5%");
  Picture("statue-price");
  Dismiss("UI_SYSTEM_STATUE", "Go");
  Picture("forge", 3);
  Skip(20);
  Tap(Floating("Buttons/Statue"));
  Dismiss("UI_SYSTEM_STATUE", "Go");
  SeeScreen(confirm);
  Carry(86, 48);
  Picture("statue-in-hand");
  Dismiss(confirm, "ConfirmButton");
  Pass(1);
  EXPECT_FALSE(City()->CheckBuildingPosition(86, 48, 2, 2));
  Swipe({-5, 0});
  See(Floating("Plate/Bonus"));
  Picture("bonus", 0.2f);
  engine::Input::Current().Release();
  SeeNo(Floating("Plate/Bonus"));
}

void CityWalk::TakeStatueDown() {
  constexpr const char* question = "UI_SYSTEM_COMMON_TIPS_CSHARPE";
  Tap(Vector3(87, 0, 49));
  See({ring, "Btn_Action_Destroy"});
  Picture("statue-buttons", 1);
  Tap({ring, "Btn_Action_Destroy"});
  See("Take down Statue?\nYou get back 1 × 5-minute speed-up.");
  Picture("statue-goes");
  Dismiss(question, "Yes");
  See("Statue was taken down.");
  EXPECT_TRUE(City()->CheckBuildingPosition(86, 48, 2, 2));
}

void CityWalk::Activate() {
  for (const auto& [kind, picture] : {std::pair{wall, "wall"}, {gemMine, "gems"}, {airshipDock, "airship"}}) {
    const Building building = Visit(kind);
    Picture(picture, 1.5f);
    Tap(Floating("UI_BuildingActive|/Bubble"));
    Dismiss("UI_SYSTEM_ACTIVE_TIP", "Go");
    WaitUntil([&] { return building->IsActive() && (building == First(wall) || building->IsInWorking()); });
  }
  Picture("activated", 0.5f);
  Order(airshipDock, "PushMap");
  Dismiss("UI_SYSTEM_PUSHMAP_MAIN");
}

void CityWalk::StartServices() {
  Order(mainBase, "CityInfo");
  See({"UI_SYSTEM_PLAYERINFO", "Rename"});
  Dismiss("UI_SYSTEM_PLAYERINFO");
  Visit(equipmentFactory);
  Tap(Floating("Buttons/Equipment"));
  SeeScreen(rewards);
  for (const auto& [kind, action] : {std::pair{repairStation, "Heal"},
                                     {laboratory, "Research"},
                                     {defenceCentre, "Trap"},
                                     {equipmentFactory, "EquipFactory"}}) {
    const Building building = Order(kind, action);
    Picture("order");
    ConfirmOrder();
    WaitUntil([&] { return building->IsInWorking(); });
    See(Floating("Bar/Time"));
    Picture("at-work", 1);
  }
  Skip(60);
  Tap(Middle(Visit(repairStation)));
  See({ring, "Btn_Action_Upgrade"});
  SeeNo({ring, "Btn_Action_Heal"}, 0);
}

void CityWalk::TapBubbles() {
  const struct {
    Kind kind;
    const char *bubble, *screen = nullptr, *button = "Close";
  } all[] = {
      {mechaWorks, "Buttons/Receive"},
      {market, "UI_BuildingMarketReceive|/Bubble"},
      {allianceCentre, "UI_BuildingHelpAll|/Bubble"},
      {allianceCentre, "Buttons/Repair", "UI_SYSTEM_LEAGUE_CAPITALCITY_FIX", "Go"},
      {eventHub, "UI_Building_CommonTitle|/Bubble", "UI_SYSTEM_WALFARE"},
      {eventHub, "Buttons/DailySign", "UI_SYSTEM_WALFARE", "Go"},
      {eventHub, "Buttons/Supply", "UISYSTEM_SUPPLY_MAIN"},
      {eventHub, "UI_Building_CommonTitle|/Bubble", "UISYSTEM_SUPPLY_MAIN", "Go"},
      {storehouse, "Buttons/LeagueBox", "UI_SYSTEM_LEAGUE_TREASURE_BOX"},
      {heroHall, "Buttons/CardPool", "UI_SYSTEM_NEWDRAWCARD"},
  };
  for (const auto& [kind, bubble, screen, button] : all) {
    SCOPED_TRACE(bubble);
    Visit(kind);
    Tap(Floating(bubble));
    screen ? Dismiss(screen, button) : SeeNo(Floating(bubble));
  }
}

void CityWalk::ReadLetter() {
  const int unread = std::stoi(TextOf({mainScreen, "MailButton/Badge"}));
  Tap({mainScreen, "MailButton"});
  Tap("2026-06-01");
  Pass(1);
  Dismiss("UI_SYSTEM_LETTERS");
  EXPECT_LT(std::stoi(TextOf({mainScreen, "MailButton/Badge"})), unread);
}

void CityWalk::ChangeLooks() {
  Console("raid");
  WaitUntil([] { return First(observationTower)->IsInWorking(); });
  Skip(20);
  LookAt(Tile(56, 46));
  WaitUntil([] { return Shows("FX_yanwu_01"); });
  Picture("raid", 2);

  OnServer([](Account& account) {
    account.Set("as_maincityskin", Protocol::ST_Asset_MainCitySkin_PB{.currentSkinId = 2});
  });
  WaitUntil([] { return Shows("MainBase_Gilded_Model") && Shows("Wall_Part4_Gilded"); });
  Console("winter");
  LookAt(Tile(68, 45));
  Picture("gilded-in-winter");
  Console("dc");
  SeeText({"UI_SYSTEM_DEBUG_CAM", "ZoomMin"}, "50");
  Picture("camera-settings");
  Dismiss("UI_SYSTEM_DEBUG_CAM");
}

void CityWalk::FindRoute() {
  const auto& route = City()->FindPath({82, 24}, {82, 36});
  ASSERT_TRUE(route);
  EXPECT_GE(route->size(), 2);
  Console("ui UI_SYSTEM_EFFECTS");
  See({"UI_SYSTEM_EFFECTS", "Plan"});
  Picture("route");
}

TEST_F(CityWalk, City) {
  Arrive();
  LookAround();
  Upgrade();
  BuildAndMove();
  Collect();
}

TEST_F(CityWalk, CityGrows) {
  LogIn();
  Train();
  LayRoads();
  ClearPlot();
  MakeStatue();
  TakeStatueDown();
}

TEST_F(CityWalk, CityWorks) {
  LogIn();
  Activate();
  StartServices();
  TapBubbles();
  ReadLetter();
  ChangeLooks();
  FindRoute();
}

// A tutorial of our own that points at a bubble of each kind.
TEST_F(CityWalk, CityTutorial) {
  constexpr const char* overlay = "UI_SYSTEM_BEGINNER_TUTORIAL";
  LogIn();
  Order(camp, "Upgrade");
  ConfirmOrder();
  LookAt(Tile(102, 30));
  Tap(Tile(108, 32));
  Fill(LC_DBManager::Instance()->m_kCSVTutorialSection,
       {{.ID = 1, .SectionType = 13, .TargetNode = "Top/Start"},
        {.ID = 2, .SectionType = 3, .TargetBuildingTypeID = mechaWorks},
        {.ID = 3, .SectionType = 20, .TargetNode = "Buttons/Receive", .TargetBuildingTypeID = mechaWorks},
        {.ID = 4, .SectionType = 3, .TargetBuildingTypeID = camp},
        {.ID = 5, .SectionType = 9, .TargetNode = "Buttons/Help", .TargetBuildingTypeID = camp},
        {.ID = 6, .SectionType = 3, .TargetBuildingTypeID = wall},
        {.ID = 7, .SectionType = 18, .TargetNode = "Bubble", .TargetBuildingTypeID = wall}});
  Fill(LC_DBManager::Instance()->m_kCSVTutorial,
       {{.ID = 1, .ForceType = 1, .SectionList = "1|2|3|4|5|6|7", .CheckFinishIndex = -1},
        {.ID = 1001},
        {.ID = 1018},
        {.ID = 9999}});
  LC_BeginnerTutorialManager::Instance()->Init();

  int presses = 0;
  for (const char* path : {"Top/Start", "Buttons/Receive", "Buttons/Help", "UI_BuildingActive|/Bubble"}) {
    SCOPED_TRACE(path);
    const Target bubble = Floating(path), spot{overlay, "Target"};
    WaitUntil([&] {
      const auto wanted = bubble.Find(), shown = spot.Find();
      return wanted && shown && (wanted->pixel - shown->pixel).Length() < 10;
    });
    Picture("pointed-at");
    See(bubble)->Get<engine::Button>()->Clicked.Add(OutlivesEvent([&] { ++presses; }));
    Tap(spot);
  }
  EXPECT_EQ(presses, 4);
}

TEST_F(CityWalk, GiftsTellWhatTheyBring) {
  LogIn();
  Visit(eventHub);
  Tap(Floating("Buttons/DailySign"));
  SeeScreen("UI_SYSTEM_WALFARE");
  OnServer([](Account& account) {  // as when a cart comes home
    const auto cash = account.Get<Protocol::ST_CashAsset_PB>("as_resource");
    cash->cash1 += 700;
    account.Set("as_resource", *cash);
  });
  Tap({"UI_SYSTEM_WALFARE", "Go"});
  See("+20");
  SeeNo("+700", 0);
  SeeNoScreen(rewards);
  Visit(storehouse);
  Tap(Floating("Buttons/LeagueBox"));
  Tap({"UI_SYSTEM_LEAGUE_TREASURE_BOX", "Box3/Go"});
  See("+1,000");
}

TEST_F(CityWalk, CallingAJobOffIsAskedFor) {
  const auto metal = [] { return GameMain::Instance()->m_kAS_Resource->GetCash(1); };
  LogIn();
  const uint64_t before = metal();
  Order(camp, "Train");
  ConfirmOrder();
  WaitUntil([&] { return metal() < before; });
  Order(camp, "SpeedUp");
  Tap({"UI_SYSTEM_BUILDING_SPEEDUP", "Cancel"});
  See("You get back what it has cost.");
  EXPECT_TRUE(First(camp)->IsInWorking());
  Tap({"UI_SYSTEM_COMMON_TIPS_CSHARPE", "Yes"});
  WaitUntil([&] { return metal() == before; });
  SeeNoScreen("UI_SYSTEM_BUILDING_SPEEDUP");
}

TEST_F(CityWalk, OrdersBeginWithWhatCanBeDone) {
  LogIn();
  Order(laboratory, "Research");
  See("Better drills, level 1");
  ConfirmOrder();
  Skip(35);
  OnServer([](Account& account) {
    const auto buildings = account.Get<Protocol::ST_BuildingAsset_PB>("as_building");
    for (const auto& building : buildings->buildings)
      if (building->buildingtype == camp) building->buildinglevel = 3;
    account.Set("as_building", *buildings);
  });
  Order(laboratory, "Research");
  See("Prefabrication, level 1");  // the next level of the first one wants a better laboratory
  Tap({"UI_SYSTEM_ORDER", "Previous"});
  See("Laboratory must reach level 2 first.");
  EXPECT_FALSE(See({"UI_SYSTEM_ORDER", "Go"})->Get<engine::Button>()->IsUsable());
  Tap({"UI_SYSTEM_ORDER", "Close"});
  Order(camp, "Train");
  See("Storm infantry");
}

TEST_F(CityWalk, CityRefuses) {
  constexpr const char* busy = "The builders are busy.";
  LogIn();
  const size_t mines = Count(metalMine), roads = Count(road);
  Choose(metalMine);
  Carry(80, 22);
  for (const Kind kind : {laboratory, mechaWorks})  // both builders have found work meanwhile
    As("player", "actionstart",
       {{"actiontype", "2"}, {"buildingid", std::to_string(First(kind)->BuildingID())}});
  Pass(5);
  Dismiss(confirm, "ConfirmButton");
  See(busy);
  Picture("no-builder", 0);
  WaitUntil([] { return City()->CheckBuildingPosition(80, 22, 3, 3); });
  EXPECT_EQ(Count(metalMine), mines);
  SeeNo(busy);

  Choose(road);  // which needs no builder
  OnServer([](Account& account) { account.Set("as_resource", Protocol::ST_CashAsset_PB()); });
  Dismiss(confirm, "ConfirmButton");
  WaitUntil([&] { return Count(road) == roads; });
  Pass(0.5f);
  SeeNo(busy, 0);
  Skip(30);

  LookAt(Tile(102, 30));
  Tap(Floating("Top/Start"));
  Dismiss("UI_SYSTEM_CITY_EVENT_PANEL", "Go");
  See("You lack");

  OnServer([](Account& account) {
    Protocol::ST_UnitAsset_PB wounded;
    AddUnits(wounded, 3101001, 20);  // costs 60 metal
    AddUnits(wounded, 3101002, 5);   // the same
    account.Set("as_hospital", wounded);
    account.Set("as_resource", Protocol::ST_CashAsset_PB{.cash1 = 100});
  });
  SeeNo("You lack");
  Order(repairStation, "Heal");
  See("Costs 120 Metal");
  ConfirmOrder();
  See("You lack");
  const auto wound = [this](std::initializer_list<uint32_t> kinds) {
    OnServer([&](Account& account) {
      const auto wounded = account.Get<Protocol::ST_UnitAsset_PB>("as_hospital");
      for (const uint32_t kind : kinds) AddUnits(*wounded, kind, 20);
      account.Set("as_hospital", *wounded);
    });
  };
  wound({3101001, 3102001, 3102002, 3102003, 3103001, 3103002});
  SeeNoScreen("UI_SYSTEM_ORDER");  // its price isn't right any more
  Order(repairStation, "Heal");
  See("and 3 other kinds");
  Picture("many-wounded");
  wound({3103002});  // one of these
  SeeNoScreen("UI_SYSTEM_ORDER");
  Order(camp, "Upgrade");
  See("Costs 400 Metal");
  OnServer([](Account& account) {
    const auto buildings = account.Get<Protocol::ST_BuildingAsset_PB>("as_building");
    for (const auto& building : buildings->buildings)
      if (building->buildingtype == camp || building->buildingtype == wall) ++building->buildinglevel;
    account.Set("as_building", *buildings);
  });
  SeeNoScreen("UI_SYSTEM_ORDER");
  Order(laboratory, "Research");
  SeeScreen("UI_SYSTEM_ORDER");
  OnServer([](Account& account) {
    account.Set("as_research", Protocol::ST_ResearchEntryList_PB{
                                   .entryList = {std::make_shared<Protocol::ST_Research_PB>(2110101)}});
    account.Set("as_resource", Protocol::ST_CashAsset_PB{.cash1 = 3700, .cash2 = 1800});
  });
  SeeNoScreen("UI_SYSTEM_ORDER");

  constexpr const char* supplies = "UI_SYSTEM_QUICK_USE_ITEM";
  Order(mainBase, "Upgrade");
  ConfirmOrder();
  SeeText({mainScreen, "Metal"}, "100");
  Tap({mainScreen, "Metal/More"});
  SeeText({supplies, "Goal"}, "Main base, level 4");
  See({supplies, "Amounts"});
  OnServer([](Account& account) { account.Set("as_resource", Protocol::ST_CashAsset_PB{.cash1 = 17180}); });
  SeeNo({supplies, "Amounts"});
  Tap({supplies, "Close"});
  Tap({mainScreen, "Metal/More"});
  SeeScreen(supplies);
  SeeNo({supplies, "Amounts"});
  Picture("nothing-lacking");
  Tap({supplies, "Close"});

  const LC_DBManager& tables = *LC_DBManager::Instance();
  CF_BuildingConfig::DataEntry next = *tables.m_kCSVBuildingConfig->GetEntryPtr(heroHall);
  CF_BuildingLevelUp::DataEntry price = *tables.m_kCSVBuildingLevelUp->GetEntryPtr(heroHall);
  next.ID = price.ID = heroHall + 10000;
  AddRows(tables.m_kCSVBuildingConfig, {next});
  AddRows(tables.m_kCSVBuildingLevelUp, {price});
  Tap({mainScreen, "BuildButton"});
  SeeScreen("UI_SYSTEM_FREE_STYLE_BUILD");
  EXPECT_TRUE(engine::Scenes::FindObject("UIComponent_FreedomBuild|1360000"));
}

}  // namespace
