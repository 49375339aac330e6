#include "server/city/City.h"

#include "protocol/Hero.h"
#include "protocol/Item.h"
#include "protocol/World.h"

using namespace Protocol;

namespace {

struct Refusal : std::runtime_error {
  Refusal() : std::runtime_error("the city's rules don't allow this") {}
};

}  // namespace

void Require(bool condition) {
  if (!condition) throw Refusal();
}

Rules::Rule City::Transaction(Rule rule) {
  return [rule](Request& request) {
    City city(request.account, request.world, request.now);
    try {
      rule(city, request);
    } catch (const Refusal&) {
      return Status::Refused;
    }
    city.Commit();
    return Status::Done;
  };
}

Rules::Rule City::Transaction(ActionType type, Rule rule) {
  return [type, transaction = Transaction(rule)](Request& request) {
    return request.Number("actiontype") == static_cast<uint32_t>(type) ? transaction(request) : Status::None;
  };
}

Rules::WorldRule City::InEachCity(void (*rule)(City&)) {
  return [rule](World& world, int64_t now) {
    for (auto& [name, account] : world.Accounts()) {
      City city(account, world, now);
      rule(city);
      city.Commit();
    }
  };
}

void City::Commit() {
  for (const auto& [key, store] : stores_) store.commit();
}

const City::Row& City::RowOf(const std::string& table, int64_t id) const {
  const Row* row = world_.Tables().Find(table, id);
  Require(row);
  return *row;
}

// ---------------------------------------------------------------- buildings

City::Building& City::AddBuilding(uint32_t type, uint32_t level, uint32_t x, uint32_t y) {
  auto& all = Store<ST_BuildingAsset_PB>("as_building");
  all.nextBuildingId = std::max(all.nextBuildingId, 1u);
  return Append(all.buildings) = {.buildingID = all.nextBuildingId++,
                                  .activated = true,
                                  .x = x,
                                  .y = y,
                                  .buildingtype = type,
                                  .buildinglevel = level};
}

void City::RemoveBuilding(uint64_t id) {
  const auto isOfIt = [id](const auto& each) { return each->buildingID == id; };
  for (const auto& job : Jobs())
    if (isOfIt(job) && job->units) AddUnits(Store<ST_UnitAsset_PB>("as_hospital"), *job->units);
  std::erase_if(Jobs(), isOfIt);
  std::erase_if(Buildings(), isOfIt);
}

City::Building& City::BuildingWith(uint64_t id) {
  return Required(Buildings(), &Building::buildingID, id);
}

const City::Row& City::LevelOf(const Building& building) const {
  return RowOf("BuildingLevelUp", building.buildingtype + building.buildinglevel);
}

uint32_t City::HighestLevel(int64_t type) {
  uint32_t highest = 0;
  for (const auto& building : Buildings())
    if (building->buildingtype == type) highest = std::max(highest, building->buildinglevel);
  return highest;
}

// Its level says "Durable=10000".
void RenewWall(City& city, const City::Building& wall) {
  auto& defence = city.Store<ST_DefenseAsset_PB>("as_defense");
  defence.durable = defence.maxDurable =
      engine::ParseNumber<uint32_t>(engine::Split(city.LevelOf(wall).Text("Function"), '=').at(1));
}

ST_Statue_PB& AddStatue(City& city, uint32_t row) {
  const City::Row& kind = city.RowOf("Statue", row);
  return Append(city.Statues()) = {.actionID = city.NextId(),
                                   .statueStatus = static_cast<uint32_t>(StatueStatus::SS_BUILD_FINISHED),
                                   .statueID = row,
                                   .funcKeyArr = {kind.Text("EffectType")},
                                   .funcValueArr = {static_cast<uint32_t>(kind.Number("ParameterRange"))}};
}

// ---------------------------------------------------------------- what the player owns

uint64_t& AmountOf(ST_CashAsset_PB& cash, int64_t currency) {
  using C = ST_CashAsset_PB;
  static const std::map<int64_t, uint64_t C::*> fields = {{1, &C::cash1},    {2, &C::cash2}, {3, &C::cash3},
                                                          {4, &C::cash4},    {5, &C::cash5}, {6, &C::cash6},
                                                          {100, &C::cash100}};
  Require(fields.contains(currency));
  return cash.*fields.at(currency);
}

void AddUnits(ST_UnitAsset_PB& army, uint32_t id, uint64_t count) {
  const auto held = std::ranges::find(army.units, id, &ST_Unit_PB::unitid);
  (held == army.units.end() ? Append(army.units) = {.unitid = id} : **held).unitnum += count;
}

void AddUnits(ST_UnitAsset_PB& army, const ST_UnitAsset_PB& more) {
  for (const auto& unit : more.units) AddUnits(army, unit->unitid, unit->unitnum);
}

void AddHero(City& city, uint32_t id) {
  const auto power = static_cast<uint64_t>(city.RowOf("HeroList", id).Number("Power"));
  Append(city.Store<ST_HeroAsset_PB>("as_hero").heroList) = {
      .id = id, .level = 1, .star = 1, .rank = 1, .equipments = {0, 0, 0}, .power = power};
}

template <class T>
static void Add(T& amount, int64_t change) {
  const int64_t sum = static_cast<int64_t>(amount) + change;
  Require(sum >= 0);
  amount = static_cast<T>(sum);
}

// Goods are currencies or items.
void City::Change(const Goods& goods, int64_t sign) {
  for (const auto& good : goods) {
    const int64_t id = good.at(1), change = sign * good.at(3);
    if (good[0] == static_cast<int64_t>(VectorType::VT_CASH)) {
      Add(AmountOf(Store<ST_CashAsset_PB>("as_resource"), id), change);
      continue;
    }
    auto& items = Store<ST_Asset_ItemPack_PB>("as_itempack").itemList;
    const auto held = std::ranges::find(items, id, &ST_ItemEntry_PB::itemId);
    Add((held == items.end() ? Append(items) = {.itemId = static_cast<uint32_t>(id)} : **held).itemNum,
        change);
    std::erase_if(items, [](const auto& each) { return each->itemNum == 0; });
  }
}

void City::Pay(const Goods& goods) {
  Change(goods, -1);
}
ST_Vector4IntList_PB City::Gain(const Goods& goods) {
  Change(goods, 1);
  ST_Vector4IntList_PB gained;
  for (const auto& good : goods)
    Append(gained.reward) = {static_cast<int32_t>(good.at(0)), static_cast<int32_t>(good.at(1)),
                             static_cast<int32_t>(good.at(2)), static_cast<int32_t>(good.at(3))};
  return gained;
}

// The tables say "AttackTank=200".
int64_t City::BonusOf(const std::string& attribute) {
  int64_t bonus = 0;
  const auto add = [&](const std::string& effect) {
    if (const auto parts = engine::Split(effect, '='); parts.size() == 2 && parts[0] == attribute)
      bonus += engine::ParseNumber<int64_t>(parts[1]);
  };
  for (const auto& known : Store<ST_ResearchEntryList_PB>("as_research").entryList)
    add(RowOf("TechnologyLevelUp", known->rID).Text("Function"));
  for (const auto& piece : Store<ST_Asset_FactoryPackage>("as_factorypackage").equipList)
    add(RowOf("Equipment", piece->csvid).Text("FuncEffect"));
  for (const auto& statue : Statues())
    if (statue->statueStatus == static_cast<uint32_t>(StatueStatus::SS_BUILD_PLACED))
      add(engine::Concat(statue->funcKeyArr.at(0), '=',
                         statue->funcValueArr.at(0) * (statue->EnhanceStartTime != 0 ? 2 : 1)));
  return bonus;
}
