#include "protocol/Alliance.h"
#include "protocol/Amounts.h"
#include "protocol/Hero.h"
#include "protocol/Item.h"
#include "protocol/Task.h"
#include "protocol/World.h"
#include "server/city/City.h"
#include "server/city/CityRules.h"

using namespace Protocol;

namespace {

// One kind at a time: they walk to the square in one file.
void HandOverUnits(City& city, Request& request) {
  const auto waiting = city.BuildingWith(request.Number("buildingid")).units;
  Require(waiting && !waiting->units.empty());
  const ST_UnitAsset_PB first{.units = {waiting->units.front()}};
  waiting->units.erase(waiting->units.begin());
  AddUnits(city.Store<ST_UnitAsset_PB>("as_unit"), first.units[0]->unitid, first.units[0]->unitnum);
  request.Reply("unit", first);
}

void HandOverEquipment(City& city, Request& request) {
  const uint32_t piece = std::exchange(city.BuildingWith(request.Number("buildingid")).equipCSVID, 0);
  Require(piece != 0);
  Append(city.Store<ST_Asset_FactoryPackage>("as_factorypackage").equipList) = {.uid = city.NextId(),
                                                                                .csvid = piece};
  request.answer.AddUint32("equipcsvid", piece);
}

void HandOverDeliveries(City& city, Request&) {
  const auto deliveries = std::exchange(city.Store<ST_MarketAsset_PB>("as_market").needReceive, {});
  Require(!deliveries.empty());
  for (const auto& good : RewardsOf(deliveries)) city.Gain({{good->X, good->Y, good->Z, good->W}});
}

// Each day brings a gift and free supplies. What wasn't taken is gone.
void BeginDay(City& city) {
  constexpr uint64_t day = 86400;
  auto& gift = city.Store<ST_SignInAsset_PB>("as_sign_in");
  if (gift.lastDailyLoginTime / day == city.Now() / day) return;
  gift.lastDailyLoginTime = city.Now();
  gift.dailyLoginId = 1;
  city.Store<ST_Asset_Supply_PB>("as_supply").freeTimes = 1;
}

void GiveDailyGift(City& city, Request& request) {
  Require(std::exchange(city.Store<ST_SignInAsset_PB>("as_sign_in").dailyLoginId, 0) != 0);
  request.Reply("gift", city.Gain({{1, 100, 0, 20}}));
}

void GiveSupplies(City& city, Request& request) {
  Require(std::exchange(city.Store<ST_Asset_Supply_PB>("as_supply").freeTimes, 0) != 0);
  request.Reply("gift", city.Gain({{1, 1, 0, 500}, {1, 2, 0, 500}}));
}

// ---------------------------------------------------------------- the hero hall

bool HasHero(City& city, int64_t id) {
  return std::ranges::count(city.Store<ST_HeroAsset_PB>("as_hero").heroList, id, &ST_HeroEntry_PB::id) > 0;
}

// He costs badges, and joins once.
void Recruit(City& city, Request& request) {
  const auto id = request.Number("id");
  Require(!HasHero(city, id));
  city.Pay(city.RowOf("HeroList", id).Lists("SyntheticQuantity"));
  AddHero(city, id);
}

// Its sign stands there while there are badges enough for somebody.
void ShowRecruits(City& city) {
  const auto canJoin = [&](const auto& badges) {
    const int64_t hero = city.RowOf("ItemList", badges->itemId).Number("HeroID");
    return hero != 0 && !HasHero(city, hero) &&
           badges->itemNum >= city.RowOf("HeroList", hero).Lists("SyntheticQuantity").at(0).at(3);
  };
  auto& pools = city.Store<ST_Client_CardPool>("as_takecard").openCardPoolList;
  if (pools.empty()) Append(pools).cardPoolID = 1;
  pools[0]->freeTimes = static_cast<uint32_t>(
      std::ranges::count_if(city.Store<ST_Asset_ItemPack_PB>("as_itempack").itemList, canJoin));
}

// ---------------------------------------------------------------- the rest

void RepairAllianceCity(City& city, Request&) {
  Require(std::exchange(city.Store<ST_LeagueExtra_PB>("as_leagueextra").canRepairCity, false));
}

void Activate(City& city, Request& request) {
  Require(!std::exchange(city.BuildingWith(request.Number("buildingid")).activated, true));
}

// The player has them all.
void ChangeSkin(City& city, Request& request) {
  const auto skin = request.Number("id");
  city.RowOf("MainCitySkin", skin);
  city.Store<ST_Asset_MainCitySkin_PB>("as_maincityskin").currentSkinId = skin;
}

// A raid tells when the fire begins and how long it lasts.
void Burn(City& city) {
  auto& wall = city.Store<ST_DefenseAsset_PB>("as_defense");
  wall.isBurning = wall.burningStartTime <= city.Now() && city.Now() < wall.burningStartTime + wall.burnTime;
}

}  // namespace

void AddServiceRules(Rules& rules) {
  using enum ActionType;
  rules.On("actioncommand", City::Transaction(AT_MISC_RECEIVE_UNITS, HandOverUnits));
  rules.On("actioncommand", City::Transaction(AT_MISC_FACTORY_RECEIVE, HandOverEquipment));
  rules.On("actioncommand", City::Transaction(AT_MISC_RECEIVEALLRESOURCE, HandOverDeliveries));
  rules.On("dailygift", City::Transaction(GiveDailyGift));
  rules.On("freesupply", City::Transaction(GiveSupplies));
  rules.On("repaircity", City::Transaction(RepairAllianceCity));
  rules.On("handleDiamondMine", City::Transaction(Activate));
  rules.On("recruithero", City::Transaction(Recruit));
  rules.On("changeskin", City::Transaction(ChangeSkin));
  rules.OnTimePassed(City::InEachCity(Burn));
  for (const auto rule : {BeginDay, ShowRecruits}) {
    rules.OnNewAccount([rule](Account& account, World& world, int64_t now) {
      City city(account, world, now);
      rule(city);
      city.Commit();
    });
    rules.OnTimePassed(City::InEachCity(rule));
  }
}
