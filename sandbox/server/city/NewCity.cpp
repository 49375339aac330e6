// The town that a new player finds. The yard has the tiles 56 to 109 by 20 to 65; an avenue leads through it
// from the gate. Buildings face towards lower rows, so most stand just above a street.
#include "protocol/Alliance.h"
#include "protocol/Hero.h"
#include "protocol/Item.h"
#include "protocol/Task.h"
#include "protocol/World.h"
#include "server/city/City.h"
#include "server/city/CityRules.h"

using namespace Protocol;

namespace {

constexpr uint32_t mechaWorks = 1030000, gemMine = 1240000, airshipDock = 1250000, equipmentFactory = 1290000;
constexpr uint32_t road = 1200000;

constexpr struct {
  uint32_t type, x, y, level = 1;
} buildings[] = {
    {City::mainBaseType, 80, 46, 2},
    {City::wallType, 50, 20},
    // Along the avenue
    {1020000, 58, 44},  // infantry camp
    {1050000, 64, 44},  // tank factory
    {mechaWorks, 70, 44},
    {1210000, 78, 44},  // fountains
    {1210000, 86, 44},
    {1070000, 92, 44},   // laboratory
    {1120000, 98, 44},   // alliance centre
    {1230000, 104, 44},  // embassy
    // Along the upper street, and behind it
    {1040000, 58, 54},  // airfield
    {1170000, 64, 54},  // training field
    {1060000, 70, 54},  // repair station
    {1350000, 76, 54},  // hero hall
    {1130000, 82, 54},  // alliance command
    {1160000, 88, 54},  // court
    {airshipDock, 94, 56},
    {1110000, 58, 62},  // observation tower
    {1280000, 70, 60},  // emergency centre
    {1150000, 76, 60},  // prison
    // Trade, between the avenue and the mines
    {1180000, 78, 38},  // storehouse
    {1140000, 88, 38},  // market
    {1270000, 94, 38},  // event hub
    // The mines. A tower feeds those that stand six tiles from it.
    {1190000, 84, 32},
    {1090000, 78, 32},  // metal
    {1090000, 90, 32},
    {1090000, 84, 38},
    {1100000, 78, 26},  // gas
    {1100000, 84, 26},
    {1100000, 90, 26},
    {gemMine, 94, 32},
    // Workshops, below the square
    {1220000, 58, 24},  // defence centre
    {1260000, 64, 24},  // forge
    {equipmentFactory, 70, 24},
};

// From the first piece to the last; a piece has two by two tiles.
constexpr struct {
  uint32_t x, y, lastX, lastY;
} paved[] = {
    {56, 42, 106, 42},                                        // the avenue
    {58, 52, 100, 52}, {100, 54, 100, 54},                    // the upper street, to the dock
    {76, 30, 94, 30},                                         // between the mines
    {58, 22, 72, 22},                                         // before the workshops
    {74, 22, 74, 40},  {74, 44, 74, 50},   {74, 54, 74, 62},  // across them all
    {90, 44, 90, 50},  {82, 44, 82, 44},                      // around the main base
    {60, 30, 70, 38},  {60, 40, 60, 40},   {72, 30, 72, 30},  // the troops' square (tables/UnitConfig.csv)
};

void LayOut(City& city) {
  for (const auto& [type, x, y, level] : buildings) {
    City::Building& building = city.AddBuilding(type, level, x, y);
    building.activated = type != City::wallType && type != gemMine && type != airshipDock;
    if (type == City::wallType) RenewWall(city, building);
    if (type == equipmentFactory) building.equipCSVID = 5400001;
    if (type == mechaWorks) AddUnits(*(building.units = std::make_shared<ST_UnitAsset_PB>()), 3103001, 20);
  }
  for (const auto& area : paved)
    for (uint32_t y = area.y; y <= area.lastY; y += 2)
      for (uint32_t x = area.x; x <= area.lastX; x += 2) city.AddBuilding(road, 1, x, y);

  ST_Statue_PB& statue = AddStatue(city, 7100001);
  statue.statueStatus = static_cast<uint32_t>(StatueStatus::SS_BUILD_PLACED);
  statue.locationX = 66;
  statue.locationY = 40;
}

// Two plots, and a supply drop. That one is under way, since nothing lets a player start it.
void AddEvents(City& city) {
  const auto add = [&](auto& list, int64_t id, uint32_t x, uint32_t y) -> ST_MainCityEvent_PB& {
    return Append(list) = {
               .id = city.NextId(),
               .eventID = static_cast<uint64_t>(id),
               .eventType = static_cast<uint64_t>(city.RowOf("Initialization", id).Number("TYPE")),
               .px = x,
               .py = y};
  };
  add(city.Events().staticEventList, 3000001, 100, 30);
  add(city.Events().staticEventList, 3000002, 100, 20);
  constexpr int64_t supplyDrop = 3100001;
  ST_MainCityEvent_PB& drop = add(city.Events().randomEventList, supplyDrop, 96, 26);
  drop.eventExecuteStartTime = city.Now();
  drop.eventExecuteTotalTime =
      static_cast<uint64_t>(city.RowOf("Initialization", supplyDrop).Number("EXCUTE_TIME"));
}

// What makes the buildings show their bubbles and buttons, and work.
void AddWhatWaits(City& city) {
  AddUnits(city.Store<ST_UnitAsset_PB>("as_hospital"), 3102001, 6);
  Append(city.Store<ST_MarketAsset_PB>("as_market").needReceive).resource =
      std::make_shared<ST_CashAsset_PB>(ST_CashAsset_PB{.cash1 = 400, .cash2 = 200});
  Append(city.Store<ST_Asset_LeagueBox_PB>("as_leaguebox").helpedBoxes) = {.id = city.NextId(), .endTime = 1};
  city.Store<ST_LeagueExtra_PB>("as_leagueextra").canRepairCity = true;
}

void Found(Account& account, World& world, int64_t now) {
  City city(account, world, now);
  LayOut(city);
  AddEvents(city);
  AddWhatWaits(city);
  AddHero(city, 4500001);
  city.Store<ST_Asset_MainCitySkin_PB>("as_maincityskin").currentSkinId = 1;
  city.Commit();
}

}  // namespace

void AddNewCityRules(Rules& rules) {
  rules.OnNewAccount(Found);
}
