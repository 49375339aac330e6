// The second tap of a double tap falls on what the first one has opened or changed.
#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/input/Input.h"
#include "server/Account.h"
#include "server/Letters.h"
#include "walks/WorldMapWalk.h"

namespace {

struct DoubleTap : WorldMapWalk {
  // The second finger goes down where the other target lies by then.
  void TapBoth(const Target& first, const Target& second) {
    TakeRequestPaths();
    Tap(first);
    const auto place = second.Find();
    ASSERT_TRUE(place) << second.Description();
    engine::Input::Current().Press(place->pixel);
    Pass(frameTime);
    engine::Input::Current().Release();
    Pass(0.5f);
    EXPECT_FALSE(HasOrdered()) << second.Description();
    See(second);
  }
  bool HasOrdered() {
    const std::vector<std::string> paths = TakeRequestPaths();
    return std::ranges::count(paths, "/actionstart") + std::ranges::count(paths, "/actioncommand") > 0;
  }
};

TEST_F(DoubleTap, AgreesToNothing) {
  constexpr const char *ring = "UI_SYSTEM_BUILDING_ACTION_LIST", *bag = "UI_SYSTEM_BACKPACK",
                       *order = "UI_SYSTEM_ORDER", *speedUp = "UI_SYSTEM_BUILDING_SPEEDUP",
                       *map = "UI_SYSTEM_WORLDMAP", *move = "UI_SYSTEM_MOVE_CITY_CONFIRM";
  constexpr int32_t camp = 1020000, forge = 1260000;
  const auto select = [&](int32_t type) {
    const auto city = LC_SceneManager::Instance()->GetMainCity();
    city->OnTapSelectable(city->GetBuildingBaseByType(type).at(0));
  };
  LogIn();
  Pass(3);
  TapTwice("Bag");  // the second one falls beside the window
  Tap(engine::Vector2{0.5f, 0.03f});
  Pass(0.5f);
  Tap({bag, "Close"});
  select(forge);
  TapBoth({ring, "Btn_Action_Upgrade"}, {order, "Go"});
  ConfirmOrder();
  Pass(1);
  select(forge);  // this asks for help
  Pass(1);
  select(forge);
  TapBoth({ring, "Btn_Action_SpeedUp"}, {speedUp, "Cancel"});
  Tap({speedUp, "Close"});
  TapBoth({mainScreen, "Side/Map"}, {map, "Row/Allies"});
  Tap({map, "Close"});

  // What is typed changes the price, which nobody has seen yet.
  select(camp);
  Tap({ring, "Btn_Action_Train"});
  Type({order, "Chooser/Number"}, "3");
  TakeRequestPaths();
  Tap({order, "Go"});
  EXPECT_FALSE(HasOrdered());
  ConfirmOrder();
  EXPECT_TRUE(HasOrdered());

  EnterWorld();
  TapTile(308, 299);
  TapBoth({menu, "Move"}, {move, "CancelButton"});
  Tap({move, "CancelButton"});
  const auto mine = EntryOf(metalMine);
  DismissGuide(mine, "MINE");
  TapEntry(mine);
  TapBoth({menu, "Gather"}, {order, "Go"});
}

TEST_F(DoubleTap, NewsGiveNoPressToAnotherLetter) {
  LogIn();
  Tap("Letters");
  const auto row = Target("Welcome to the valley").Find();
  Pass(1);
  TakeRequestPaths();
  engine::Input::Current().Press(row->pixel);
  OnServer([](Account& account) {
    const auto mail = account.Get<Protocol::ST_MailAsset_PB>("as_mail");
    AddLetter(*mail, 20002074, "Ada", SandboxGame::startTime);
    account.Set("as_mail", *mail);
  });
  Pass(4);
  EXPECT_LT(Target("Welcome to the valley").Find()->pixel.y, row->pixel.y - 50);
  engine::Input::Current().Release();
  Pass(0.5f);
  EXPECT_EQ(std::ranges::count(TakeRequestPaths(), "/readmail"), 0);
}

}  // namespace
