#include "protocol/Alliance.h"
#include "protocol/Amounts.h"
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

void GiveDailyGift(City& city, Request&) {
  Require(std::exchange(city.Store<ST_SignInAsset_PB>("as_sign_in").dailyLoginId, 0) != 0);
  city.Gain({{1, 100, 0, 20}});
}

void RepairAllianceCity(City& city, Request&) {
  Require(std::exchange(city.Store<ST_LeagueExtra_PB>("as_leagueextra").canRepairCity, false));
}

void Activate(City& city, Request& request) {
  Require(!std::exchange(city.BuildingWith(request.Number("buildingid")).activated, true));
}

void SwapSkin(City& city, Request&) {
  uint32_t& skin = city.Store<ST_Asset_MainCitySkin_PB>("as_maincityskin").currentSkinId;
  skin = skin == 1 ? 2 : 1;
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
  rules.On("repaircity", City::Transaction(RepairAllianceCity));
  rules.On("handleDiamondMine", City::Transaction(Activate));
  rules.OnCommand("skin", City::Transaction(SwapSkin));
  rules.OnTimePassed(City::InEachCity(Burn));
}
