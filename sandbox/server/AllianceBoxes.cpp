// Boxes stand in the player's city. He opens one and asks for help, which comes at once; when its time is up
// he claims it. One that he asks no help for closes again after a day.
#include "protocol/Alliance.h"
#include "server/Alliances.h"
#include "server/city/City.h"

using namespace Protocol;
using Box = ST_LeagueBox_Item_PB;

namespace {

constexpr int64_t boxRow = 1, priceRow = 164, gems = 100;
constexpr uint64_t day = 86400;
const Goods content = {{1, 1, 0, 1000}, {1, gems, 0, 30}};

ST_Asset_LeagueBox_PB& Boxes(City& city) {
  return city.Store<ST_Asset_LeagueBox_PB>("as_leaguebox");
}

Box& BoxOf(City& city, const Request& request) {
  return Required(Boxes(city).ownerBoxes, &Box::id, request.Number<uint64_t>("boxid"));
}

// A closed one takes its place.
void Renew(City& city, Box& box) {
  box = {.id = city.NextId(), .typeId = boxRow, .posX = box.posX, .posY = box.posY, .uid = box.uid};
}

// Beside the storehouse.
void GiveBoxes(Account& account, World& world, int64_t now) {
  City city(account, world, now);
  for (const auto& [x, y] : {std::pair{82u, 36u}, {76u, 40u}})
    Renew(city, Append(Boxes(city).ownerBoxes) = {.posX = x, .posY = y, .uid = account.Uid()});
  city.Commit();
}

void Open(City& city, Request& request) {
  Box& box = BoxOf(city, request);
  Require(box.endTime == 0);
  if (std::ranges::any_of(Boxes(city).ownerBoxes, [](const auto& each) { return each->endTime != 0; }))
    city.Pay({{1, gems, 0, city.RowOf("GameConfig", priceRow).Number("ValueInt")}});
  box.endTime = city.Now() + day;
}

void AskForHelp(City& city, Request& request) {
  Box& box = BoxOf(city, request);
  Require(box.endTime != 0 && !box.isSendMsg);
  box.isSendMsg = box.isHelped = true;
  box.endTime = city.Now() + static_cast<uint64_t>(city.RowOf("LeagueBox", box.typeId).Number("CostTime"));
}

// Also his share of a box that he has helped with.
void Claim(City& city, Request& request) {
  const auto isIt = [&](const auto& each) { return each->id == request.Number<uint64_t>("boxid"); };
  if (!std::erase_if(Boxes(city).helpedBoxes, isIt)) {
    Box& box = BoxOf(city, request);
    Require(box.isHelped && box.endTime <= city.Now());
    Renew(city, box);
  }
  request.Reply("gift", city.Gain(content));
}

void CloseUnhelped(City& city) {
  for (const auto& box : Boxes(city).ownerBoxes)
    if (box->endTime != 0 && box->endTime <= city.Now() && !box->isHelped) Renew(city, *box);
}

}  // namespace

void AddAllianceBoxRules(Rules& rules) {
  rules.OnNewAccount(GiveBoxes);
  rules.On("openleaguebox", City::Transaction(Open));
  rules.On("leagueboxhelp", City::Transaction(AskForHelp));
  rules.On("leagueboxreward", City::Transaction(Claim));
  rules.OnTimePassed(City::InEachCity(CloseUnhelped));
}
