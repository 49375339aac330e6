// A player's store "as_leagueextra" lists the requests that he can still lend a hand to: other players' jobs,
// and a few that his neighbours have when he comes.
#include "protocol/Alliance.h"
#include "protocol/Player.h"
#include "server/Alliances.h"
#include "server/Neighbours.h"
#include "server/Tutorials.h"
#include "server/city/City.h"

using namespace Protocol;

namespace {

constexpr uint64_t secondsPerHand = 10;
constexpr uint32_t mostHands = 5;

// Their ids count from 1.
constexpr struct {
  uint64_t neighbour;
  uint32_t building, level, hands;
} neighboursJobs[] = {{0, 1080000, 3, 2}, {1, 1070000, 2, 0}, {2, 1050000, 4, 3}, {4, 1090000, 2, 1}};

auto& OpenRequests(City& city) {
  return city.Store<ST_LeagueExtra_PB>("as_leagueextra").helpList;
}

// A job counts them in its appended data.
uint32_t HandsOf(const City::Job& job) {
  return engine::ReadNumber<uint32_t>(engine::Split(job.appenddata, '=').back()).value_or(0);
}

void AddHand(City::Job& job) {
  job.remaintime -= std::min(job.remaintime, secondsPerHand);
  job.appenddata = engine::Concat("hands=", HandsOf(job) + 1);
}

// Null once the job has ended, or has all the hands it can take.
std::shared_ptr<ST_League_Help_Simple_PB> Describe(World& world, int64_t now, ST_LeagueHelpBaisc_PB which) {
  const auto help = std::make_shared<ST_League_Help_Simple_PB>();
  help->basic = std::make_shared<ST_LeagueHelpBaisc_PB>(which);
  help->maxCount = mostHands;
  Account* owner = world.FindAccount(which.uid);
  if (!owner) {
    const auto& job = neighboursJobs[which.actionID - 1];
    help->username = NeighbourName(which.uid);
    help->buildingType = job.building;
    help->buildingLevel = job.level;
    help->helpCount = job.hands;
    return help;
  }
  City city(*owner, world, now);
  const auto job = std::ranges::find(city.Jobs(), which.actionID, &City::Job::actionid);
  if (job == city.Jobs().end() || HandsOf(**job) == mostHands) return nullptr;
  const City::Building& building = city.BuildingWith((*job)->buildingID);
  help->username = city.Store<ST_CharBasic_PB>("as_charbasic").charname;
  help->actionType = (*job)->actiontype;
  help->buildingType = building.buildingtype;
  const auto type = static_cast<ActionType>(help->actionType);
  const bool isBuilt = type == ActionType::AT_BUILD_EMPTY || type == ActionType::AT_BUILD_LEVELUP;
  help->buildingLevel = building.buildinglevel + isBuilt;
  help->helpCount = HandsOf(**job);
  return help;
}

void MeetNeighbours(Account& account, World& world, int64_t now) {
  City city(account, world, now);
  uint32_t id = 0;
  for (const auto& job : neighboursJobs)
    Append(OpenRequests(city)) = {.uid = firstNeighbour + job.neighbour, .actionID = ++id};
  city.Commit();
}

void DropEndedRequests(World& world, int64_t now) {
  for (auto& [name, account] : world.Accounts()) {
    City city(account, world, now);
    std::erase_if(OpenRequests(city), [&](const auto& each) { return !Describe(world, now, *each); });
    city.Commit();
  }
}

void AskForHelp(City& city, Request& request) {
  City::Job& job = Required(city.Jobs(), &City::Job::actionid, request.Number<uint64_t>("actionid"));
  Require(job.actiontype != static_cast<uint32_t>(ActionType::AT_PRODUCTION_RESOURCE) &&
          !std::exchange(job.isHelped, true));
  AddHand(job);  // a neighbour's, at once
  for (auto& [name, account] : request.world.Accounts()) {
    if (&account == &request.account) continue;
    City other(account, request.world, request.now);
    Append(OpenRequests(other)) = {.uid = request.account.Uid(), .actionID = job.actionid};
    other.Commit();
  }
}

// The player's own come first.
Status ListRequests(Request& request) {
  City city(request.account, request.world, request.now);
  ST_LeagueHelpDetail_PB all;
  const auto add = [&](const ST_LeagueHelpBaisc_PB& which) {
    if (const auto help = Describe(request.world, request.now, which)) all.helpList.push_back(help);
  };
  for (const auto& job : city.Jobs())
    if (job->isHelped) add({.uid = request.account.Uid(), .actionID = job->actionid});
  for (const auto& each : OpenRequests(city)) add(*each);
  request.Reply("leaguehelp", all);
  return Status::None;
}

void Lend(City& city, const Request& request, ST_LeagueHelpBaisc_PB which) {
  std::erase_if(OpenRequests(city), [&](const auto& each) { return each->actionID == which.actionID; });
  city.Gain({{1, 6, 0, prestigePerHand}});
  CountForMissions(request.account, request.world, request.now, MissionKind::Hands);
  Account* owner = request.world.FindAccount(which.uid);
  if (!owner) return;
  City helped(*owner, request.world, request.now);
  AddHand(Required(helped.Jobs(), &City::Job::actionid, which.actionID));
  helped.Commit();
}

void HelpOne(City& city, Request& request) {
  Lend(city, request,
       Required(OpenRequests(city), &ST_LeagueHelpBaisc_PB::actionID, request.Number("actionid")));
}

void HelpAll(City& city, Request& request) {
  Require(!OpenRequests(city).empty());
  while (!OpenRequests(city).empty()) Lend(city, request, *OpenRequests(city).front());
}

}  // namespace

void AddAllianceHelpRules(Rules& rules) {
  rules.OnNewAccount(MeetNeighbours);
  rules.OnTimePassed(DropEndedRequests);
  rules.On("actioncommand", City::Transaction(ActionType::AT_MISC_REQUEST_HELP, AskForHelp));
  rules.On("actioncommand", City::Transaction(ActionType::AT_MISC_HELPALL, HelpAll));
  rules.On("leaguehelp", City::Transaction(HelpOne));
  rules.On("leaguehelpdetail", ListRequests);
}
