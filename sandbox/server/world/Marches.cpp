#include "server/world/Marches.h"

#include "protocol/WorldEntries.h"
#include "server/Alliances.h"
#include "server/city/City.h"
#include "server/world/WorldRules.h"

using namespace Protocol;
using enum ActionType;
using enum MapStageType;
using enum WorldEntryType;

namespace {

// Clients learn of a new stage within 5 seconds, so none is shorter than 10.
constexpr int64_t shortestWay = 10, longestWay = 60, secondsPerTile = 5;
constexpr int64_t fightSeconds = 10, gatherSeconds = 20;
constexpr int64_t staySeconds = int64_t{365} * 86400;  // until they are recalled
constexpr std::string_view patrolMark = "patrol=1";

ActionType TypeOf(const March& march) {
  return static_cast<ActionType>(march.actiontype);
}
MapStageType StageOf(const March& march) {
  return static_cast<MapStageType>(march.stage);
}
int64_t EndOf(const March& march) {
  return static_cast<int64_t>(march.starttime + march.remaintime);
}
// Since its stage began. None if the computer's clock was set back.
uint64_t SecondsPassed(const March& march, uint64_t now) {
  return now - std::min(now, march.starttime);
}
bool IsMine(WorldEntryType type) {
  return type > WET_MINE_START && type < WET_MINE_END;
}

std::shared_ptr<March> FindMarch(World& world, uint64_t id) {
  const auto found = std::ranges::find(MarchesOf(world), id, &March::actionid);
  return found == MarchesOf(world).end() ? nullptr : *found;
}

void Begin(March& march, MapStageType stage, int64_t time, int64_t seconds) {
  march.stage = static_cast<uint32_t>(stage);
  march.starttime = static_cast<uint64_t>(time);
  march.remaintime = march.totaltime = static_cast<uint64_t>(seconds);
  ++march.versionid;
}

int64_t SecondsOfWay(const March& march) {
  const Tile from = Tile::Of(march.startTileID), to = Tile::Of(march.endTileID);
  return std::clamp(secondsPerTile * (std::abs(to.x - from.x) + std::abs(to.y - from.y)), shortestWay,
                    longestWay);
}

March& SetOut(World& world, uint64_t uid, ActionType type, Tile target, int64_t now) {
  const Land land(world);
  const auto scope = [&](const Land::Entry& entry) {
    const auto side = static_cast<int32_t>(entry ? land.AreaOf(*entry->simpleEntry).width : 1);
    return std::make_shared<ST_Vector2Int_PB>(ST_Vector2Int_PB{.X = side, .Y = side});
  };
  const Land::Entry home = land.CityOf(uid), goal = land.At(target);
  March& march = Append(MarchesOf(world));
  march.actionid = world.NextId();
  march.actiontype = march.oriActionType = static_cast<uint32_t>(type);
  march.uid = uid;
  march.leagueID = AllianceOf(uid).id;
  march.startTileID = home->simpleEntry->tileId;
  march.endTileID = goal ? goal->simpleEntry->tileId : target.Id();
  march.worldDataID = goal ? goal->versionEntry->id : 0;
  march.startScope = scope(home);
  march.endScope = scope(goal);
  march.units = std::make_shared<ST_UnitAsset_PB>();
  Begin(march, MST_MARCH, now, SecondsOfWay(march));
  return march;
}

// ---------------------------------------------------------------- at the target

// A mine with several places is shared within an alliance.
bool HasRoomFor(const Land& land, const Land::Info& mine, const March& march) {
  const std::string& settings = land.RowOf(mine).Text("EntryConfig");
  const auto places = engine::ParseNumber<size_t>(engine::Split(settings, '=').back());
  return mine.gActionList.empty() || (mine.gActionList.size() < places && mine.leagueId == march.leagueID);
}

void Occupy(Land::Info& place, const March& march) {
  place.uid = march.uid;
  place.leagueId = march.leagueID;
  place.gActionList.push_back(march.actionid);
}

// For how long the troops stay; 0 if they turn back at once.
int64_t Arrive(World& world, March& march, int64_t time) {
  Land land(world);
  const Tile tile = Tile::Of(march.endTileID);
  if (TypeOf(march) == AT_WORLDMAP_BESTATIONED) {
    if (!land.IsFree(tile.Square(1))) return 0;
    march.worldDataID = land.Add(Land::stationKind, 1, tile);
    Occupy(land.Change(march.worldDataID), march);
    return staySeconds;
  }
  const Land::Entry target = land.Find(march.worldDataID);
  if (!target || IsGone(*target->simpleEntry, time)) return 0;
  const Land::Info& info = *target->simpleEntry;
  switch (TypeOf(march)) {
    case AT_WORLDMAP_ATTCK:
      return !world.FindAccount(march.uid) && IsMainCity(info) ? staySeconds : fightSeconds;
    case AT_WORLDMAP_GARRISON:
      return staySeconds;
    case AT_WORLDMAP_COLLECT:
      if (!IsMine(land.TypeOf(info)) || !HasRoomFor(land, info, march)) return 0;
      Occupy(land.Change(march.worldDataID), march);
      return gatherSeconds;
    default:
      return 0;
  }
}

// The cart's load stands in its details: the amount, and the currency.
void LeaveMine(World& world, March& march, int64_t time) {
  Land land(world);
  Land::Info& mine = land.Change(march.worldDataID);
  std::erase(mine.gActionList, march.actionid);
  mine.uid = mine.gActionList.empty() ? 0 : FindMarch(world, mine.gActionList.back())->uid;
  if (mine.uid == 0) mine.leagueId = 0;
  const uint64_t worked = SecondsPassed(march, static_cast<uint64_t>(time));
  const WorldEntryType type = land.TypeOf(mine);
  march.details = {loadPerLevel * static_cast<uint64_t>(mine.dataEntry->Z) * worked / march.remaintime,
                   type == WET_MINE_GEM ? 100 : static_cast<uint64_t>(type) % 100};
}

void ComeHome(World& world, const March& march, int64_t now) {
  std::erase_if(MarchesOf(world), [&](const auto& each) { return each.get() == &march; });
  if (march.appenddata == patrolMark) SendPatrol(world, march.uid, Tile::Of(march.endTileID), now);
  Account* owner = world.FindAccount(march.uid);
  if (!owner) return;
  City city(*owner, world, now);
  std::erase(city.Store<ST_GlobalActionAsset_PB>("as_globalaction").actionIDList, march.actionid);
  AddUnits(city.Store<ST_UnitAsset_PB>("as_unit"), *march.units);
  if (!march.details.empty())
    AmountOf(city.Store<ST_CashAsset_PB>("as_resource"), static_cast<int64_t>(march.details.at(1))) +=
        march.details[0];
  city.Commit();
}

// The troops have been recalled, or have done what they came for, or have found that they can't do it.
void Leave(World& world, March& march, int64_t time) {
  const bool hasStayed = StageOf(march) == MST_WORKING, hadTroops = !march.units->units.empty();
  if (hasStayed && TypeOf(march) == AT_WORLDMAP_BESTATIONED)
    Land(world).Remove(std::exchange(march.worldDataID, 0));
  else if (hasStayed && TypeOf(march) == AT_WORLDMAP_COLLECT)
    LeaveMine(world, march, time);
  else if (time >= EndOf(march))
    Conclude(world, march, time);
  if (hadTroops && march.units->units.empty()) return ComeHome(world, march, time);  // nobody can walk
  Begin(march, MST_BACK, time, SecondsOfWay(march));
}

// ---------------------------------------------------------------- as time goes by

void ReviveMonsters(World& world, int64_t now) {
  Land land(world);
  for (const auto& entry : land.Kept()) {
    if (!Has(*entry->simpleEntry, WorldDataStatus::WDS_Delete) ||
        static_cast<int64_t>(entry->simpleEntry->stageEndTime) > now)
      continue;
    Land::Info& monster = land.Change(entry->versionEntry->id);
    monster.hp = Land::fullHealth;
    monster.status = 0;
  }
}

// In the order of time: of two that want the same mine, the earlier one gets it.
void SettleWhatIsDue(World& world, int64_t now) {
  const auto& all = MarchesOf(world);
  while (!all.empty()) {
    const std::shared_ptr<March> next =
        std::ranges::min(all, {}, [](const auto& each) { return EndOf(*each); });
    const int64_t time = EndOf(*next);
    if (time > now) break;
    ReviveMonsters(world, time);
    if (StageOf(*next) == MST_BACK)
      ComeHome(world, *next, now);
    else if (StageOf(*next) == MST_WORKING)
      Leave(world, *next, time);
    else if (const int64_t stay = Arrive(world, *next, time))
      Begin(*next, MST_WORKING, time, stay);
    else
      Leave(world, *next, time);
  }
  ReviveMonsters(world, now);
}

// ---------------------------------------------------------------- requests

void Start(City& city, Request& request) {
  const auto type = static_cast<ActionType>(request.Number("actiontype"));
  const Tile target = Tile::Of(request.Number<int32_t>("endid"));
  const Land land(request.world);
  const Land::Entry goal = land.At(target);
  Require(target.Id() == request.Number<int32_t>("endid"));
  Require(type == AT_WORLDMAP_BESTATIONED ? land.IsFree(target.Square(1))
                                          : goal && goal != land.CityOf(request.account.Uid()));

  const uint64_t alliance = AllianceOf(request.account.Uid()).id;
  Require(type != AT_WORLDMAP_ATTCK || goal->simpleEntry->leagueId != alliance);

  const auto troops = request.Message<ST_UnitAsset_PB>("asset");
  auto& army = city.Store<ST_UnitAsset_PB>("as_unit").units;
  for (const auto& unit : troops->units) {
    auto& held = Required(army, &ST_Unit_PB::unitid, unit->unitid).unitnum;
    Require(unit->unitnum > 0 && unit->unitnum <= held);
    held -= unit->unitnum;
  }
  std::erase_if(army, [](const auto& each) { return each->unitnum == 0; });
  Require(!troops->units.empty() || type == AT_WORLDMAP_SPY || type == AT_WORLDMAP_SPYINTO ||
          type == AT_WORLDMAP_TRANSPORT);
  const auto metal = request.Number<int64_t>("metal");
  Require((type == AT_WORLDMAP_TRANSPORT) == (metal > 0));
  if (metal > 0) city.Pay({{1, 1, 0, metal}});

  March& march = SetOut(request.world, request.account.Uid(), type, target, request.now);
  march.units = troops;
  if (metal > 0) march.details = {static_cast<uint64_t>(metal), 1};
  city.Store<ST_GlobalActionAsset_PB>("as_globalaction").actionIDList.push_back(march.actionid);
}

// The time that has passed is halved as well, so that the troops stay where they are.
void HalveTime(March& march, uint64_t now) {
  march.starttime = now - SecondsPassed(march, now) / 2;
  march.remaintime = (march.remaintime + 1) / 2;
  ++march.versionid;
}

// Other ids are those of jobs, which can't be recalled.
Status Command(Request& request) {
  const auto march = FindMarch(request.world, request.Number<uint64_t>("actionid"));
  const auto command = static_cast<ActionType>(request.Number("actiontype"));
  if (!march) return command == AT_MISC_RECALL ? Status::Refused : Status::None;
  if (march->uid != request.account.Uid()) return Status::Refused;
  if (command == AT_MISC_SPEEDUP_ITEM)
    HalveTime(*march, static_cast<uint64_t>(request.now));
  else if (command == AT_MISC_RECALL && StageOf(*march) != MST_BACK)
    TurnBack(request.world, march->actionid, request.now);
  else
    return Status::Refused;
  return Status::Done;
}

Status TellMarches(Request& request) {
  const auto asked = request.Message<ST_Uint64List_PB>("actionlist");
  ST_GlobalActionList_PB living;
  for (const uint64_t id : asked->list)
    if (const auto march = FindMarch(request.world, id)) living.actionList.push_back(march);
  request.Reply("outRequestList", *asked);
  request.Reply("outGActionList", living);
  return Status::None;
}

// With every request a client tells which versions of its own marches it has.
Status TellChangedMarches(Request& request) {
  const auto held = request.Message<ST_GlobalActionVersionList_PB>("gactionlist");
  ST_GlobalActionVersionList_PB outdated;
  ST_GlobalActionList_PB living;
  for (const auto& each : held->list) {
    const auto march = FindMarch(request.world, each->actionID);
    if (march && march->versionid == each->versionid) continue;
    outdated.list.push_back(each);
    if (march) living.actionList.push_back(march);
  }
  if (outdated.list.empty()) return Status::None;
  request.Reply("requestList", outdated);
  request.Reply("gActionList", living);
  return Status::None;
}

}  // namespace

std::vector<std::shared_ptr<March>>& MarchesOf(World& world) {
  return world.Shared<ST_GlobalActionList_PB>("marches").actionList;
}

March& SendNeighbour(World& world, uint64_t uid, Tile target, int64_t now) {
  March& march = SetOut(world, uid, AT_WORLDMAP_ATTCK, target, now);
  for (const auto& [id, count] : {std::pair{3101001u, 10u}, {3102001u, 90u}, {3103001u, 6u}})
    AddUnits(*march.units, id, count);
  return march;
}

void SendPatrol(World& world, uint64_t uid, Tile target, int64_t now) {
  SendNeighbour(world, uid, target, now).appenddata = patrolMark;
}

void TurnBack(World& world, uint64_t marchId, int64_t now) {
  const auto march = FindMarch(world, marchId);
  if (!march || StageOf(*march) == MST_BACK) return;
  if (StageOf(*march) == MST_WORKING) return Leave(world, *march, now);
  // As if it had left the target so long ago as it still needed to get there.
  Begin(*march, MST_BACK, now - (EndOf(*march) - now), static_cast<int64_t>(march->remaintime));
}

bool IsGone(const Land::Info& info, int64_t now) {
  return Has(info, WorldDataStatus::WDS_Delete) &&
         now >= static_cast<int64_t>(info.stageEndTime) - goneSeconds;
}

void AddMarchRules(Rules& rules) {
  for (const ActionType type :
       {AT_WORLDMAP_BESTATIONED, AT_WORLDMAP_ATTCK, AT_WORLDMAP_COLLECT, AT_WORLDMAP_SPYINTO,
        AT_WORLDMAP_GARRISON, AT_WORLDMAP_TRANSPORT, AT_WORLDMAP_EXPLORE, AT_WORLDMAP_SPY})
    rules.On("actionstart", City::Transaction(type, Start));
  rules.On("actioncommand", Command);
  rules.On("globalaction", TellMarches);
  rules.OnEveryRequest(TellChangedMarches);
  rules.OnTimePassed(SettleWhatIsDue);
}
