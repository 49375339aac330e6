#include "server/Neighbours.h"

#include <algorithm>

#include "engine/codecs/Text.h"
#include "protocol/Lists.h"
#include "protocol/March.h"
#include "protocol/Spy.h"
#include "protocol/World.h"
#include "server/Letters.h"
#include "server/Rules.h"

using namespace Protocol;

namespace {

constexpr const char* names[] = {"Ada",  "Boran", "Mira", "Grim",  "Tilda", "Orm",  "Sunna", "Ketil",
                                 "Runa", "Falk",  "Yrsa", "Hagen", "Liv",   "Arne", "Sigga", "Brand"};
constexpr const char* places[] = {"Birkholm", "Eastmere", "Fellgate", "Greywater", "Highmoor",
                                  "Ironford", "Northby",  "Redcliff", "Stonehill", "Thornwick",
                                  "Vikvale",  "Westfold", "Winterfen"};

constexpr uint32_t commanders = 10000;
uint64_t PowerAt(uint32_t place) {
  return 9'000'000 / (place + 1);
}

}  // namespace

std::string NeighbourName(uint64_t uid) {
  return names[(uid - firstNeighbour) % std::size(names)];
}

ST_LeagueHelpDetail_PB HelpRequests(uint64_t player) {
  static constexpr uint32_t buildings[] = {1080000, 1070000, 1050000, 1020000,
                                           1090000, 1100000, 1180000, 1190000};
  ST_LeagueHelpDetail_PB requests;
  for (uint32_t i = 0; i < 11; ++i) {
    const bool isOwn = i < 3;
    const auto request = std::make_shared<ST_League_Help_Simple_PB>();
    request->basic = std::make_shared<ST_LeagueHelpBaisc_PB>();
    request->basic->uid = isOwn ? player : firstNeighbour + i;
    request->basic->actionID = i + 1;
    request->username = NeighbourName(firstNeighbour + i);
    request->buildingType = buildings[i % std::size(buildings)];
    request->buildingLevel = isOwn ? 2 : 2 + i % 3;
    request->maxCount = 5 + i % 4 * 5;
    request->helpCount = i % 4;
    requests.helpList.push_back(request);
  }
  return requests;
}

// Those of the others also stand in the alliance's store, for the bubble and the badge.
static void SetHelpRequests(Account& account, const ST_LeagueHelpDetail_PB& requests) {
  account.Set("leaguehelplist", requests);
  const auto alliance = account.Get<ST_LeagueExtra_PB>("as_leagueextra");
  alliance->helpList.clear();
  for (const auto& each : requests.helpList)
    if (each->basic->uid != account.Uid()) alliance->helpList.push_back(each->basic);
  account.Set("as_leagueextra", *alliance);
}

void HelpPlayer(Account& account) {
  const auto requests = account.Get<ST_LeagueHelpDetail_PB>("leaguehelplist");
  const auto own = std::ranges::find_if(requests->helpList,
                                        [&](const auto& each) { return each->basic->uid == account.Uid(); });
  if (own == requests->helpList.end()) return SetHelpRequests(account, HelpRequests(account.Uid()));
  if (++(*own)->helpCount >= (*own)->maxCount) requests->helpList.erase(own);
  account.Set("leaguehelplist", *requests);
}

ST_PowerRankingList Ranking(const Account& player, uint32_t from, uint32_t count) {
  const uint64_t power = player.Get<ST_Statistics_PB>("as_sta")->power;
  uint32_t own = 0;
  while (own < commanders - 1 && PowerAt(own) > power) ++own;

  ST_PowerRankingList ranking;
  ranking.myRank = static_cast<int32_t>(own + 1);
  ranking.maxRankingListSize = commanders;
  for (uint32_t i = std::min(from, commanders); i < commanders && i - from < count; ++i) {
    const auto place = std::make_shared<ST_PowerRankingListItem>();
    place->userName =
        i == own ? player.Get<ST_CharBasic_PB>("as_charbasic")->charname
                 : engine::Concat(names[i % std::size(names)], " of ", places[i % std::size(places)]);
    place->powerValue = i == own ? power : PowerAt(i);
    ranking.rankingList.push_back(place);
  }
  return ranking;
}

void SendRaiders(Account& account, int64_t now) {
  static constexpr uint64_t way = 20;  // seconds
  const auto march = std::make_shared<ST_BaseEarlyWarningReport_PB>();
  march->gActionID = static_cast<uint64_t>(now);
  march->actionType = static_cast<uint32_t>(ActionType::AT_WORLDMAP_ATTCK);
  march->startInfo = std::make_shared<ST_EarlyWarning_StartInfo>();
  march->startInfo->arriveTime = static_cast<uint64_t>(now) + way;
  march->endInfo = std::make_shared<ST_EarlyWarning_EndInfo>();
  march->endInfo->endTileID = account.Get<ST_CharBasic_PB>("as_charbasic")->location;
  march->conmmanderInfo = std::make_shared<ST_EarlyWarning_Commander>();
  march->conmmanderInfo->commanderName = "Grim";
  ST_RadarAsset_PB radar;
  radar.warningType = static_cast<uint32_t>(EarlyWarningType::EWT_RED);
  radar.radarList = {march};
  account.Set("as_radar", radar);

  const auto wall = account.Get<ST_DefenseAsset_PB>("as_defense");
  wall->burningStartTime = march->startInfo->arriveTime;
  wall->burnTime = 60;
  account.Set("as_defense", *wall);
}

void AwaitRaiders(Account& account, int64_t now) {
  static constexpr int64_t peace = 60;
  const auto player = account.Get<ST_CharBasic_PB>("as_charbasic");
  const bool isNew = account.Get<ST_MailAsset_PB>("as_mail")->mailList.size() ==
                     FirstLetters(player->charname, now).mailList.size();
  if (isNew && now - static_cast<int64_t>(player->createTime) > peace &&
      account.Get<ST_RadarAsset_PB>("as_radar")->radarList.empty())
    SendRaiders(account, now);
}

void EndRaid(Account& account, int64_t now) {
  const auto radar = account.Get<ST_RadarAsset_PB>("as_radar");
  if (radar->radarList.empty() ||
      radar->radarList.front()->startInfo->arriveTime > static_cast<uint64_t>(now))
    return;
  account.Set("as_radar", ST_RadarAsset_PB());
  const auto letters = account.Get<ST_MailAsset_PB>("as_mail");
  AddFightLetter(*letters, 20002100, "Ada", account.Get<ST_CharBasic_PB>("as_charbasic")->charname, now);
  account.Set("as_mail", *letters);
}

// One hand is enough for the player's part; he is thanked with prestige.
// Without an id he helps all.
static Status HelpNeighbours(Account& account, std::optional<uint32_t> id) {
  const auto requests = account.Get<ST_LeagueHelpDetail_PB>("leaguehelplist");
  const size_t helped = std::erase_if(requests->helpList, [&](const auto& each) {
    return (!id || each->basic->actionID == *id) && each->basic->uid != account.Uid();
  });
  if (helped == 0) return Status::Refused;
  SetHelpRequests(account, *requests);
  const auto cash = account.Get<ST_CashAsset_PB>("as_resource");
  cash->cash6 += 5 * helped;
  account.Set("as_resource", *cash);
  return Status::Done;
}

void AddNeighbourRules(Rules& rules) {
  rules.OnNewAccount(
      [](Account& account, World&, int64_t) { SetHelpRequests(account, HelpRequests(account.Uid())); });
  rules.On("leaguehelp",
           [](Request& request) { return HelpNeighbours(request.account, request.Number("actionid")); });
  rules.On("actioncommand", [](Request& request) {
    const bool isForAll = request.Number("actiontype") == static_cast<uint32_t>(ActionType::AT_MISC_HELPALL);
    return isForAll ? HelpNeighbours(request.account, {}) : Status::None;
  });
  rules.On("powerranking", [](Request& request) {
    request.Reply("powerranking", Ranking(request.account, request.Number("from"), request.Number("count")));
    return Status::None;
  });
  rules.On("servertime", [](Request& request) {
    HelpPlayer(request.account);
    AwaitRaiders(request.account, request.now);
    return Status::None;
  });
  rules.On("getbattlereport", [](Request& request) {
    EndRaid(request.account, request.now);
    return Status::None;
  });
  rules.OnCommand("raid", [](Request& request) {
    SendRaiders(request.account, request.now);
    return Status::None;
  });
}
