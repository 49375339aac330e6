#include "protocol/Player.h"
#include "protocol/Unit.h"
#include "server/city/CityRules.h"
#include "server/city/Ground.h"

using namespace Protocol;
using enum ActionType;
using enum BuildingType;
using Building = City::Building;
using Job = City::Job;

namespace {

constexpr int64_t builders = 2;
constexpr int64_t healingSeconds = 20;
constexpr int64_t servicePrice = 301;    // in GameConfig: of a statue, or a piece of equipment
constexpr int64_t fillingSeconds = 600;  // until a mine is full
constexpr int64_t gems = 100;
constexpr int64_t trapsBegin = static_cast<int64_t>(UnitType::UT_PITFALL_BEGIN);

ActionType TypeOf(const Job& job) {
  return static_cast<ActionType>(job.actiontype);
}
bool IsConstruction(const Job& job) {
  return TypeOf(job) == AT_BUILD_EMPTY || TypeOf(job) == AT_BUILD_LEVELUP;
}
uint64_t SecondsLeft(const City& city, const Job& job) {
  const uint64_t end = job.starttime + job.remaintime;
  return end - std::min(end, city.Now());
}

// ---------------------------------------------------------------- what jobs cost and bring

struct Terms {
  Goods price;
  int64_t seconds;
  Goods conditions = {};  // buildings, and the levels that they must have
};

Goods Times(int64_t count, Goods price) {
  for (auto& good : price) good.at(3) *= count;
  return price;
}

Terms TermsOf(const City::Row& row, const char* conditions, int64_t count = 1) {
  return {Times(count, row.Lists("AssetsRequire")), row.Number("RequestTime") * count, row.Lists(conditions)};
}

// The repair station's level says "CureSpeed=500".
Terms TermsOfHealing(City& city, const Job& job) {
  const auto speed = engine::Split(city.LevelOf(city.BuildingWith(job.buildingID)).Text("Function"), '=');
  Terms terms{{}, healingSeconds * 10000 / (10000 + engine::ParseNumber<int64_t>(speed.at(1)))};
  for (const auto& unit : job.units->units)
    std::ranges::copy(Times(static_cast<int64_t>(unit->unitnum),
                            city.RowOf("UnitConfig", unit->unitid).Lists("AssetsTreatment")),
                      std::back_inserter(terms.price));
  return terms;
}

Terms TermsOf(City& city, const Job& job) {
  const auto service = [&](const char* table, const char* seconds) -> Terms {
    return {city.RowOf("GameConfig", servicePrice).Lists("ValueString"),
            city.RowOf(table, job.details[0]).Number(seconds)};
  };
  switch (TypeOf(job)) {
    case AT_BUILD_EMPTY:
    case AT_BUILD_LEVELUP: {
      Terms terms = TermsOf(city.LevelOf(city.BuildingWith(job.buildingID)), "LevelUpCondition");
      terms.seconds = terms.seconds * 10000 / (10000 + city.BonusOf("BuildSpeed"));
      return terms;
    }
    case AT_PRODUCTION_UNIT:
    case AT_PRODUCTION_PITFALL:
      return TermsOf(city.RowOf("UnitConfig", job.details[0]), "ProduceCondition", job.details[1]);
    case AT_PRODUCTION_CURE:
      return TermsOfHealing(city, job);
    case AT_RESEARCH_START:
      return TermsOf(city.RowOf("TechnologyLevelUp", job.details[0]), "LevelUpCondition");
    case AT_PRODUCTION_STATUE:
      return service("Statue", "BuildTime");
    case AT_EQUIP_FACTORY_MAKE:
      return service("Equipment", "Equipspeed");
    default:
      return {{}, fillingSeconds};  // a mine
  }
}

// The levels of a technology have the ids 2110101, 2110102 and so on.
uint32_t FamilyOf(uint32_t technology) {
  return technology / 100;
}

// The highest level takes the place of the others.
void Learn(City& city, uint32_t technology) {
  auto& known = city.Store<ST_ResearchEntryList_PB>("as_research").entryList;
  std::erase_if(known, [&](const auto& each) { return FamilyOf(each->rID) == FamilyOf(technology); });
  Append(known) = {technology};
}

void RaiseLevel(City& city, Building& building) {
  ++building.buildinglevel;
  if (building.buildingtype == City::mainBaseType)
    city.Store<ST_CharExp_PB>("as_charexp").level = building.buildinglevel;
  if (building.buildingtype == City::wallType) RenewWall(city, building);
}

void Remove(City& city, uint32_t job) {
  std::erase_if(city.Jobs(), [job](const auto& each) { return each->actionid == job; });
}

void Finish(City& city, const Job& job) {
  Building& building = city.BuildingWith(job.buildingID);
  const auto detail = [&](size_t index) { return static_cast<uint32_t>(job.details.at(index)); };
  switch (TypeOf(job)) {
    case AT_BUILD_EMPTY:
    case AT_BUILD_LEVELUP:
      RaiseLevel(city, building);
      break;
    case AT_PRODUCTION_UNIT:
      if (!building.units) building.units = std::make_shared<ST_UnitAsset_PB>();
      AddUnits(*building.units, detail(0), detail(1));
      break;
    case AT_PRODUCTION_CURE:
      AddUnits(city.Store<ST_UnitAsset_PB>("as_unit"), *job.units);
      break;
    case AT_PRODUCTION_PITFALL:
      AddUnits(city.Store<ST_UnitAsset_PB>("as_trap"), detail(0), detail(1));
      break;
    case AT_RESEARCH_START:
      Learn(city, detail(0));
      break;
    case AT_PRODUCTION_STATUE:
      AddStatue(city, detail(0));
      break;
    case AT_EQUIP_FACTORY_MAKE:
      building.equipCSVID = detail(0);
      break;
    default:
      break;
  }
  Remove(city, job.actionid);
}

// A mine's job stays when the mine is full.
void FinishWhatIsDue(City& city) {
  for (const auto jobs = city.Jobs(); const auto& job : jobs)
    if (TypeOf(*job) != AT_PRODUCTION_RESOURCE && SecondsLeft(city, *job) == 0) Finish(city, *job);
}

// ---------------------------------------------------------------- starting

void Start(City& city, const Building& building, ActionType type, std::vector<int32_t> details,
           std::shared_ptr<ST_UnitAsset_PB> units = nullptr) {
  Job job{.actionid = city.NextId(),
          .actiontype = static_cast<uint32_t>(type),
          .buildingID = building.buildingID,
          .starttime = city.Now(),
          .details = std::move(details),
          .units = std::move(units)};
  const Terms terms = TermsOf(city, job);
  for (const auto& needed : terms.conditions) Require(city.HighestLevel(needed.at(1)) >= needed.at(2));
  city.Pay(terms.price);
  if (terms.seconds == 0) return Finish(city, job);

  int64_t constructions = 0;
  for (const auto& other : city.Jobs()) {
    const bool isAlike = IsConstruction(job) ? IsConstruction(*other) : TypeOf(*other) == type;
    Require(!isAlike || other->buildingID != job.buildingID);
    constructions += IsConstruction(*other);
  }
  Require(!IsConstruction(job) || constructions < builders);
  job.remaintime = job.totaltime = static_cast<uint64_t>(terms.seconds);
  Append(city.Jobs()) = std::move(job);
}

// The building of a request, which must work and be of one of these categories.
Building& Workplace(City& city, const Request& request, std::initializer_list<BuildingType> categories) {
  Building& building = city.BuildingWith(request.Number("buildingid"));
  const auto category = static_cast<BuildingType>(city.TypeOf(building).Number("Type"));
  Require(building.activated && building.buildinglevel > 0 &&
          std::ranges::find(categories, category) != categories.end());
  return building;
}

int64_t MostBuildings(City& city, uint32_t type) {
  for (const auto& limit : city.RowOf("Unlock", city.HighestLevel(City::mainBaseType) + 1).Lists("MaxCount"))
    if (limit.at(1) == type) return limit.at(3);
  return 1;
}

void Build(City& city, Request& request) {
  const uint32_t type = request.Number("buildingtype"), tile = request.Number("tileid");
  Require(std::ranges::count(city.Buildings(), type, &Building::buildingtype) < MostBuildings(city, type));
  const Building& building = city.AddBuilding(type, 0, tile % cityColumns, tile / cityColumns);
  Require(StandsFree(city, request.world, building));
  Start(city, building, AT_BUILD_EMPTY, {static_cast<int32_t>(type)});
}

void Upgrade(City& city, Request& request) {
  const Building& building = city.BuildingWith(request.Number("buildingid"));
  Require(building.activated && building.buildinglevel < city.TypeOf(building).Number("MaxLevel"));
  Start(city, building, AT_BUILD_LEVELUP,
        {static_cast<int32_t>(building.buildingtype), static_cast<int32_t>(building.buildinglevel + 1)});
}

void Produce(City& city, const Request& request, ActionType type, const Building& building) {
  const auto unit = request.Number<int32_t>("unittype"), count = request.Number<int32_t>("unitnum");
  Require(count > 0);
  Start(city, building, type, {unit, count});
}

void Train(City& city, Request& request) {
  const Building& barracks = Workplace(city, request, {BT_MILITARY});
  const City::Row& unit = city.RowOf("UnitConfig", request.Number("unittype"));
  Require(unit.Lists("ProduceCondition").at(0).at(1) == barracks.buildingtype);
  Produce(city, request, AT_PRODUCTION_UNIT, barracks);
}

// In the wall or the defence centre, which has no category of its own.
void MakeTraps(City& city, Request& request) {
  Require(city.RowOf("UnitConfig", request.Number("unittype")).Number("Type") > trapsBegin);
  Produce(city, request, AT_PRODUCTION_PITFALL, Workplace(city, request, {BT_DEFENSE_CENTER, BT_OTHER}));
}

// All who are wounded by now.
void Heal(City& city, Request& request) {
  const auto wounded =
      std::make_shared<ST_UnitAsset_PB>(std::exchange(city.Store<ST_UnitAsset_PB>("as_hospital"), {}));
  Require(!wounded->units.empty());
  Start(city, Workplace(city, request, {BT_HOSPITAL}), AT_PRODUCTION_CURE, {}, wounded);
}

// Level by level.
void Research(City& city, Request& request) {
  const uint32_t id = request.Number("id");
  uint32_t next = FamilyOf(id) * 100 + 1;
  for (const auto& known : city.Store<ST_ResearchEntryList_PB>("as_research").entryList)
    if (FamilyOf(known->rID) == FamilyOf(id)) next = known->rID + 1;
  Require(id == next);
  Start(city, Workplace(city, request, {BT_RESEACH}), AT_RESEARCH_START, {static_cast<int32_t>(id)});
}

void MakeStatue(City& city, Request& request) {
  for (const auto& statue : city.Statues())
    Require(statue->statueStatus == static_cast<uint32_t>(StatueStatus::SS_BUILD_PLACED));
  Start(city, Workplace(city, request, {BT_STATUE}), AT_PRODUCTION_STATUE, {request.Number<int32_t>("id")});
}

void MakeEquipment(City& city, Request& request) {
  const Building& factory = Workplace(city, request, {BT_EQUIP_FACTORY});
  Require(factory.equipCSVID == 0);
  Start(city, factory, AT_EQUIP_FACTORY_MAKE, {request.Number<int32_t>("id")});
}

// ---------------------------------------------------------------- mines

struct Yield {
  int64_t currency;
  int32_t capacity;
};

// In 1/10000, of the best energy tower that feeds the mine. The tower's level says "dir=1 2 3 4;buff=0.05".
int64_t TowerBonus(City& city, const Building& mine) {
  constexpr int64_t reach = 6;
  int64_t best = 0;
  for (const auto& tower : city.Buildings()) {
    const int64_t dx = std::abs(int64_t{tower->x} - mine.x), dy = std::abs(int64_t{tower->y} - mine.y);
    if (dx * dy != 0 || dx + dy != reach || tower->buildinglevel == 0 ||
        city.TypeOf(*tower).Number("Type") != static_cast<int64_t>(BT_POWER_STATION))
      continue;
    const double buff =
        engine::ParseNumber<double>(engine::Split(city.LevelOf(*tower).Text("Function"), '=').back());
    best = std::max(best, std::lround(buff * 10000));
  }
  return best;
}

// "1 2 600$1" is 600 of the currency 2.
Yield YieldOf(City& city, const Building& mine) {
  const std::string& function = city.LevelOf(mine).Text("Function");
  const auto parts = engine::Split(std::string_view(function).substr(0, function.find('$')), ' ');
  const int64_t bonus = 10000 + city.BonusOf(engine::Concat("PSCash", parts.at(1))) + TowerBonus(city, mine);
  return {engine::ParseNumber<int64_t>(parts.at(1)),
          static_cast<int32_t>(engine::ParseNumber<int64_t>(parts.at(2)) * bonus / 10000)};
}

void Mine(City& city, Request& request) {
  const Building& mine = Workplace(city, request, {BT_MINE, BT_DIAMONDMINE});
  Start(city, mine, AT_PRODUCTION_RESOURCE, {YieldOf(city, mine).capacity});
}

// A new level, tower or technology counts for what is being mined, too.
void RenewYields(City& city) {
  for (const auto& job : city.Jobs())
    if (TypeOf(*job) == AT_PRODUCTION_RESOURCE)
      job->details = {YieldOf(city, city.BuildingWith(job->buildingID)).capacity};
}

// All mines of that currency are emptied: the client lets icons fly from each of them.
void Collect(City& city, Request& request) {
  const Job& tapped = Required(city.Jobs(), &Job::actionid, request.Number("actionid"));
  Require(TypeOf(tapped) == AT_PRODUCTION_RESOURCE);
  const int64_t currency = YieldOf(city, city.BuildingWith(tapped.buildingID)).currency;
  for (const auto& job : city.Jobs()) {
    if (TypeOf(*job) != AT_PRODUCTION_RESOURCE) continue;
    const Yield yield = YieldOf(city, city.BuildingWith(job->buildingID));
    if (yield.currency != currency) continue;
    const int64_t worked = fillingSeconds - static_cast<int64_t>(SecondsLeft(city, *job));
    // It is negative when the computer's clock was set back.
    city.Gain({{1, currency, 0, yield.capacity * std::max<int64_t>(worked, 0) / fillingSeconds}});
    job->starttime = city.Now();
  }
  request.answer.AddUint32("actionid", tapped.actionid);
}

// ---------------------------------------------------------------- jobs that run

Job& RunningJob(City& city, const Request& request) {
  Job& job = Required(city.Jobs(), &Job::actionid, request.Number<uint64_t>("actionid"));
  Require(TypeOf(job) != AT_PRODUCTION_RESOURCE);
  return job;
}

void Cancel(City& city, Request& request) {
  const Job job = RunningJob(city, request);
  city.Gain(TermsOf(city, job).price);
  if (job.units) AddUnits(city.Store<ST_UnitAsset_PB>("as_hospital"), *job.units);
  Remove(city, job.actionid);
  if (TypeOf(job) == AT_BUILD_EMPTY) city.RemoveBuilding(job.buildingID);
}

// A gem for each second.
void FinishForGems(City& city, Request& request) {
  const Job& job = RunningJob(city, request);
  city.Pay({{1, gems, 0, static_cast<int64_t>(SecondsLeft(city, job))}});
  Finish(city, job);
}

void FinishForFree(City& city, Request& request) {
  constexpr int64_t grace = 2;  // the client's clock may be ahead
  const Job& job = RunningJob(city, request);
  const int64_t allowed = city.RowOf("VIP", city.Store<ST_Vip_PB>("as_vip").vipID).Number("FreeTime") + grace;
  Require((IsConstruction(job) || TypeOf(job) == AT_RESEARCH_START) &&
          static_cast<int64_t>(SecondsLeft(city, job)) <= allowed);
  Finish(city, job);
}

void Shorten(City& city, Request& request) {
  Job& job = RunningJob(city, request);
  const uint32_t item = request.Number("itemtypeid"), count = request.Number("itemcount");
  const auto seconds = static_cast<uint64_t>(city.RowOf("ItemList", item).Number("ItemFunction")) * count;
  Require(seconds > 0);
  city.Pay({{static_cast<int64_t>(VectorType::VT_ITEM), item, 0, count}});
  job.remaintime -= std::min(job.remaintime, seconds);
  FinishWhatIsDue(city);
}

}  // namespace

void AddJobRules(Rules& rules) {
  using Actions = std::initializer_list<std::pair<ActionType, City::Rule>>;
  for (const auto& [type, rule] : Actions{{AT_BUILD_EMPTY, Build},
                                          {AT_BUILD_LEVELUP, Upgrade},
                                          {AT_PRODUCTION_UNIT, Train},
                                          {AT_PRODUCTION_CURE, Heal},
                                          {AT_PRODUCTION_PITFALL, MakeTraps},
                                          {AT_PRODUCTION_STATUE, MakeStatue},
                                          {AT_PRODUCTION_RESOURCE, Mine},
                                          {AT_RESEARCH_START, Research},
                                          {AT_EQUIP_FACTORY_MAKE, MakeEquipment}})
    rules.On("actionstart", City::Transaction(type, rule));
  for (const auto& [type, rule] : Actions{{AT_MISC_BUILD_CANCEL, Cancel},
                                          {AT_MISC_PRODUCTION_UNIT_CANCEL, Cancel},
                                          {AT_MISC_SPEEDUP_CASH, FinishForGems},
                                          {AT_MISC_SPEEDUP_FREE, FinishForFree},
                                          {AT_MISC_SPEEDUP_ITEM, Shorten}})
    rules.On("actioncommand", City::Transaction(type, rule));
  rules.On("collectresource", City::Transaction(Collect));
  rules.OnTimePassed(City::InEachCity(FinishWhatIsDue));
  rules.OnTimePassed(City::InEachCity(RenewYields));
}
