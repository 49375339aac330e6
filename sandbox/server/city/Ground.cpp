#include "server/city/Ground.h"

#include "engine/platform/Files.h"
#include "protocol/Alliance.h"
#include "protocol/Map.h"
#include "server/Area.h"
#include "server/city/CityRules.h"

using namespace Protocol;

namespace {

Area AreaOf(const City::Row& row, int64_t x, int64_t y) {
  return {x, y, row.Number("Width"), row.Number("Height")};
}
Area AreaOf(const City& city, const City::Building& building) {
  return AreaOf(city.TypeOf(building), building.x, building.y);
}
Area AreaOf(const City& city, const ST_Statue_PB& statue) {
  return AreaOf(city.RowOf("Statue", statue.statueID), statue.locationX, statue.locationY);
}

std::vector<Area> TakenAreas(City& city) {
  std::vector<Area> areas;
  for (const auto& building : city.Buildings()) areas.push_back(AreaOf(city, *building));
  for (const auto& statue : city.Statues())
    if (statue->statueStatus == static_cast<uint32_t>(StatueStatus::SS_BUILD_PLACED))
      areas.push_back(AreaOf(city, *statue));
  for (const auto& event : city.Events().randomEventList) areas.push_back({event->px, event->py, 1, 1});
  for (const auto& box : city.Store<ST_Asset_LeagueBox_PB>("as_leaguebox").ownerBoxes)
    areas.push_back({box->posX, box->posY, 1, 1});
  for (const auto& plot : city.Events().staticEventList) {
    const auto point = city.RowOf("Initialization", static_cast<int64_t>(plot->eventID)).Lists("POINT").at(0);
    areas.push_back({point.at(0), point.at(1), point.at(2), point.at(3)});
  }
  return areas;
}

bool IsOnFreeTerrain(const World& world, const Area& area) {
  // There is one package, and the file lists tens of thousands of tiles.
  static const auto terrain = GamePBSerializer::Decode<ST_MapData_PB>(
      engine::Files::Read(world.Package() + "/GameData/MainCityMapDataPB.bytes"));
  const auto isWithin = [&](const auto& tile) { return area.Overlaps({tile->X, tile->Y, 1, 1}); };
  return area.x + area.width <= terrain->cityBorderX && area.y + area.height <= terrain->cityBorderY &&
         std::ranges::none_of(terrain->obstacleList, isWithin) &&
         std::ranges::none_of(terrain->unreachableList, isWithin);
}

// Of something that stands there already.
bool IsAloneIn(City& city, const World& world, const Area& area) {
  return IsOnFreeTerrain(world, area) &&
         std::ranges::count_if(TakenAreas(city), [&](const Area& each) { return each.Overlaps(area); }) == 1;
}

// All at once, so that one may take the place that another leaves.
void Move(City& city, World& world, const std::vector<uint64_t>& ids, const std::vector<uint64_t>& tiles) {
  Require(ids.size() == tiles.size());
  for (size_t i = 0; i < ids.size(); ++i) {
    City::Building& building = city.BuildingWith(ids[i]);
    Require(city.TypeOf(building).Number("CanMove") && tiles[i] <= UINT32_MAX);
    building.x = static_cast<uint32_t>(tiles[i] % cityColumns);
    building.y = static_cast<uint32_t>(tiles[i] / cityColumns);
  }
  for (const uint64_t id : ids) Require(StandsFree(city, world, city.BuildingWith(id)));
}

// Half of what the first level has cost comes back.
void Remove(City& city, Request& request, const std::vector<uint64_t>& ids, const char* permission) {
  ST_CashAsset_PB reward;
  for (const uint64_t id : ids) {
    const City::Building& building = city.BuildingWith(id);
    Require(city.TypeOf(building).Number(permission) && building.buildingtype != City::mainBaseType);
    for (auto good : city.RowOf("BuildingLevelUp", building.buildingtype).Lists("AssetsRequire")) {
      good.at(3) /= 2;
      AmountOf(reward, good[1]) += static_cast<uint64_t>(good[3]);
      city.Gain({good});
    }
    city.RemoveBuilding(id);
  }
  request.Reply("reward", reward);
}

std::vector<uint64_t> ListOf(const Request& request, const std::string& field) {
  return request.Message<ST_Uint64List_PB>(field)->list;
}

void MoveOne(City& city, Request& request) {
  Move(city, request.world, {request.Number("buildingid")}, {request.Number("tileid")});
}
void MoveRow(City& city, Request& request) {
  Move(city, request.world, ListOf(request, "buildingidlist"), ListOf(request, "tileidlist"));
}
void TakeDown(City& city, Request& request) {
  Remove(city, request, {request.Number("buildingid")}, "CanMove");
}
void RecycleRow(City& city, Request& request) {
  Remove(city, request, ListOf(request, "buildingidlist"), "CanRecycle");
}

// A new statue is enhanced for a while.
void PlaceStatue(City& city, const Request& request, ST_Statue_PB& statue) {
  constexpr auto placed = static_cast<uint32_t>(StatueStatus::SS_BUILD_PLACED);
  if (std::exchange(statue.statueStatus, placed) != placed) {
    statue.EnhanceStartTime = city.Now();
    statue.EnhanceRemainTime = statue.EnhanceTotalTime =
        static_cast<uint64_t>(city.RowOf("Statue", statue.statueID).Number("EnhanceTime"));
  }
  statue.locationX = request.Number("x");
  statue.locationY = request.Number("y");
  Require(IsAloneIn(city, request.world, AreaOf(city, statue)));
}

void TakeStatueDown(City& city, uint32_t id) {
  const auto& statue = Required(city.Statues(), &ST_Statue_PB::actionID, id);
  city.Gain(city.RowOf("Statue", statue.statueID).Lists("Resolve"));
  std::erase_if(city.Statues(), [id](const auto& each) { return each->actionID == id; });
}

void HandleStatue(City& city, Request& request) {
  const auto id = request.Number("statueID");
  const auto command = static_cast<StatueOp>(request.Number("ctrl_type"));
  if (command == StatueOp::SO_CALLBACK) return TakeStatueDown(city, id);
  Require(command == StatueOp::SO_MOVE);
  PlaceStatue(city, request, Required(city.Statues(), &ST_Statue_PB::actionID, id));
}

void EndEnhancements(City& city) {
  for (const auto& statue : city.Statues())
    if (statue->EnhanceStartTime + statue->EnhanceRemainTime <= city.Now())
      statue->EnhanceStartTime = statue->EnhanceRemainTime = statue->EnhanceTotalTime = 0;
}

}  // namespace

bool StandsFree(City& city, World& world, const City::Building& building) {
  return IsAloneIn(city, world, AreaOf(city, building));
}

void AddGroundRules(Rules& rules) {
  using enum ActionType;
  rules.On("actioncommand", City::Transaction(AT_MISC_MOVEBUILDING, MoveOne));
  rules.On("actioncommand", City::Transaction(AT_MISC_MOVEBUILDING_LIST, MoveRow));
  rules.On("actioncommand", City::Transaction(AT_MISC_BUILD_DESTROY, TakeDown));
  rules.On("actioncommand", City::Transaction(AT_MISC_BUILD_RECYCLING_LIST, RecycleRow));
  rules.On("handleStatue", City::Transaction(HandleStatue));
  rules.OnTimePassed(City::InEachCity(EndEnhancements));
}
