#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "protocol/City.h"
#include "protocol/Common.h"
#include "protocol/March.h"
#include "server/Rules.h"

// Lists of kind, id, level and amount, as the tables tell costs and rewards.
using Goods = std::vector<std::vector<int64_t>>;

// Refuses the request that is being answered, unless the condition holds.
void Require(bool condition);

// A player's city while a rule works on it. What the rule changes reaches the account with Commit, so a
// request that is refused halfway leaves nothing behind.
class City {
 public:
  using Building = Protocol::ST_Building_PB;
  using Job = Protocol::ST_LocalActionEntry_PB;
  using Row = GameTables::Row;
  using Rule = void (*)(City&, Request&);

  static constexpr uint32_t mainBaseType = 1010000, wallType = 1080000;

  City(Account& account, World& world, int64_t now) : account_(account), world_(world), now_(now) {}

  // The status is Done, unless something that the rule requires doesn't hold.
  static Rules::Rule Transaction(Rule rule);
  // For one "actiontype" of a request that serves many.
  static Rules::Rule Transaction(Protocol::ActionType type, Rule rule);
  static Rules::WorldRule InEachCity(void (*rule)(City&));

  uint64_t Now() const { return static_cast<uint64_t>(now_); }
  World& TheWorld() const { return world_; }
  uint64_t Owner() const { return account_.Uid(); }
  uint32_t NextId() { return static_cast<uint32_t>(world_.NextId()); }
  const Row& RowOf(const std::string& table, int64_t id) const;  // is required

  // One of the player's stores, to read and to change. A key is always asked for with the same type.
  template <class M>
  M& Store(const std::string& key) {
    OpenStore& open = stores_[key];
    if (!open.message) {
      const auto message = account_.Get<M>(key);
      open = {message, [this, key, message, before = GamePBSerializer::Encode(*message)] {
                if (GamePBSerializer::Encode(*message) != before) account_.Set(key, *message);
              }};
    }
    return *std::static_pointer_cast<M>(open.message);
  }
  void Commit();

  auto& Buildings() { return Store<Protocol::ST_BuildingAsset_PB>("as_building").buildings; }
  auto& Jobs() { return Store<Protocol::ST_LocalActionAsset_PB>("as_localaction").actionList; }
  auto& Events() { return Store<Protocol::ST_MainCityEventAsset_PB>("as_main_city_event"); }
  auto& Statues() { return Store<Protocol::ST_StatueAsset_PB>("as_statue").statueList; }

  // ---- Buildings
  Building& AddBuilding(uint32_t type, uint32_t level, uint32_t x, uint32_t y);
  void RemoveBuilding(uint64_t id);     // with its jobs
  Building& BuildingWith(uint64_t id);  // is required
  const Row& TypeOf(const Building& building) const { return RowOf("BuildingConfig", building.buildingtype); }
  const Row& LevelOf(const Building& building) const;
  uint32_t HighestLevel(int64_t type);

  // ---- What the player owns
  void Pay(const Goods& goods);                             // requires that he has it
  Protocol::ST_Vector4IntList_PB Gain(const Goods& goods);  // as answers tell it
  // What his technologies, statues and equipment add to an attribute, in 1/10000.
  int64_t BonusOf(const std::string& attribute);

 private:
  struct OpenStore {
    std::shared_ptr<void> message;
    std::function<void()> commit;
  };

  void Change(const Goods& goods, int64_t sign);

  Account& account_;
  World& world_;
  const int64_t now_;
  std::map<std::string, OpenStore> stores_;
};

// The amount of a currency; that there is such a one is required.
uint64_t& AmountOf(Protocol::ST_CashAsset_PB& cash, int64_t currency);
void AddUnits(Protocol::ST_UnitAsset_PB& army, uint32_t id, uint64_t count);
void AddUnits(Protocol::ST_UnitAsset_PB& army, const Protocol::ST_UnitAsset_PB& more);
void AddHero(City& city, uint32_t id);
void RenewWall(City& city, const City::Building& wall);       // to the full strength of its level
Protocol::ST_Statue_PB& AddStatue(City& city, uint32_t row);  // that waits to be placed

// The message of a list that has this value in a field; it is required.
template <class M, class K>
M& Required(const std::vector<std::shared_ptr<M>>& list, K M::* field, uint64_t value) {
  const auto found = std::ranges::find_if(list, [&](const auto& each) { return (*each).*field == value; });
  Require(found != list.end());
  return **found;
}

// A new message at the end of a list.
template <class M>
M& Append(std::vector<std::shared_ptr<M>>& list) {
  return *list.emplace_back(std::make_shared<M>());
}
