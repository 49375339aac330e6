#include "server/Neighbours.h"

#include <algorithm>

#include "engine/codecs/Text.h"
#include "protocol/Lists.h"
#include "protocol/March.h"
#include "protocol/Spy.h"
#include "protocol/World.h"
#include "server/Armies.h"
#include "server/Battles.h"
#include "server/Letters.h"
#include "server/Tutorials.h"
#include "server/world/Marches.h"

using namespace Protocol;

namespace {

constexpr const char* names[neighbourCount] = {"Ada",   "Boran", "Mira",  "Grim", "Tilda", "Orm",
                                               "Sunna", "Ketil", "Runa",  "Falk", "Yrsa",  "Hagen",
                                               "Liv",   "Arne",  "Sigga", "Brand"};
constexpr const char* places[] = {"Birkholm", "Eastmere", "Fellgate", "Greywater", "Highmoor",
                                  "Ironford", "Northby",  "Redcliff", "Stonehill", "Thornwick",
                                  "Vikvale",  "Westfold", "Winterfen"};

constexpr uint32_t commanders = 10000;  // besides the players
constexpr int64_t raidSeconds = 60;

constexpr std::string_view sayingMark = "\x1Saying ";

// None when nobody comes.
std::optional<int64_t> RaidersArrival(City& city) {
  const auto& raid = city.Store<ST_RadarAsset_PB>("as_radar").radarList;
  if (raid.empty()) return {};
  return static_cast<int64_t>(raid.front()->startInfo->arriveTime);
}

}  // namespace

std::string NeighbourName(uint64_t uid) {
  return names[(uid - firstNeighbour) % std::size(names)];
}

std::string Saying(int64_t text) {
  return engine::Concat(sayingMark, text);
}

std::string AsReadBy(const Account& player, World& world, const std::string& words) {
  constexpr uint32_t chinese = 1;
  if (!words.starts_with(sayingMark)) return words;
  const auto id = engine::ReadNumber<int64_t>(std::string_view(words).substr(sayingMark.size()));
  const GameTables::Row* text = world.Tables().Find("Language", id.value_or(0));
  if (!text) return words;
  return text->Text(player.Get<ST_CharBasic_PB>("as_charbasic")->language == chinese ? "Text" : "EnText");
}

ST_PowerRankingList Ranking(const Account& player, World& world, uint32_t from, uint32_t count) {
  std::vector<ST_PowerRankingListItem> all;
  for (uint32_t i = 0; i < commanders; ++i)
    all.push_back(
        {.userName = engine::Concat(names[i % std::size(names)], " of ", places[i % std::size(places)]),
         .powerValue = 9'000'000 / (i + 1)});
  for (const auto& [name, account] : world.Accounts())
    all.push_back({.userId = account.Uid(),
                   .userName = account.Get<ST_CharBasic_PB>("as_charbasic")->charname,
                   .powerValue = account.Get<ST_Statistics_PB>("as_sta")->power});
  std::ranges::stable_sort(all, std::greater(), &ST_PowerRankingListItem::powerValue);

  ST_PowerRankingList ranking;
  const auto own = std::ranges::find(all, player.Uid(), &ST_PowerRankingListItem::userId);
  ranking.myRank = static_cast<int32_t>(own - all.begin() + 1);
  ranking.maxRankingListSize = static_cast<int32_t>(all.size());
  for (size_t i = from; i < all.size() && i - from < count; ++i) Append(ranking.rankingList) = all[i];
  return ranking;
}

void SendRaiders(Account& account, World& world, int64_t now) {
  for (const auto before = account.Get<ST_RadarAsset_PB>("as_radar"); const auto& earlier : before->radarList)
    TurnBack(world, earlier->gActionID, now);
  March& raiders = SendNeighbour(world, raiderChief,
                                 Tile::Of(account.Get<ST_CharBasic_PB>("as_charbasic")->location), now);
  raiders.remaintime = raiders.totaltime = 20;  // seconds, however far it is

  const auto march = std::make_shared<ST_BaseEarlyWarningReport_PB>();
  march->gActionID = raiders.actionid;
  march->actionType = raiders.actiontype;
  march->startInfo = std::make_shared<ST_EarlyWarning_StartInfo>();
  march->startInfo->arriveTime = raiders.starttime + raiders.remaintime;
  march->endInfo = std::make_shared<ST_EarlyWarning_EndInfo>();
  march->endInfo->endTileID = raiders.endTileID;
  march->conmmanderInfo = std::make_shared<ST_EarlyWarning_Commander>();
  march->conmmanderInfo->commanderName = NeighbourName(raiderChief);
  ST_RadarAsset_PB radar;
  radar.warningType = static_cast<uint32_t>(EarlyWarningType::EWT_RED);
  radar.radarList = {march};
  account.Set("as_radar", radar);

  const auto wall = account.Get<ST_DefenseAsset_PB>("as_defense");
  wall->burningStartTime = march->startInfo->arriveTime;
  wall->burnTime = raidSeconds;
  account.Set("as_defense", *wall);
}

namespace {

void AwaitRaiders(Account& account, World& world, int64_t now) {
  constexpr int64_t peace = 60;
  const bool isNew = account.Get<ST_DefenseAsset_PB>("as_defense")->burningStartTime == 0;
  const std::optional<int64_t> since = FirstStepsEnd(account, world);
  if (isNew && since && now - *since > peace) SendRaiders(account, world, now);
}

void EndRaid(City& city, int64_t time) {
  const auto raid = std::exchange(city.Store<ST_RadarAsset_PB>("as_radar"), {});
  TurnBack(city.TheWorld(), raid.radarList.at(0)->gActionID, time);
  const std::string& player = city.Store<ST_CharBasic_PB>("as_charbasic").charname;
  AddRecord(city, AddLetter(city.Store<ST_MailAsset_PB>("as_mail"), 20002100, "Ada", time, {player}),
            NeighbourName(raiderChief), false, Fight(RaidersFor(city), GarrisonOf(city)));
}

}  // namespace

void AddNeighbourRules(Rules& rules) {
  rules.On("powerranking", [](Request& request) {
    request.Reply("powerranking",
                  Ranking(request.account, request.world, request.Number("from"), request.Number("count")));
    return Status::None;
  });
  rules.On("servertime", [](Request& request) {
    AwaitRaiders(request.account, request.world, request.now);
    return Status::None;
  });
  rules.On("getbattlereport", [](Request& request) {  // the player looks how it goes
    City city(request.account, request.world, request.now);
    if (const auto arrival = RaidersArrival(city); arrival && *arrival <= request.now)
      EndRaid(city, request.now);
    city.Commit();
    return Status::None;
  });
  rules.OnTimePassed(City::InEachCity([](City& city) {
    const auto arrival = RaidersArrival(city);
    if (arrival && *arrival + raidSeconds <= static_cast<int64_t>(city.Now()))
      EndRaid(city, *arrival + raidSeconds);
  }));
  rules.OnNewAccount([](Account& account, World& world, int64_t now) {
    City city(account, world, now);
    AddFirstLetters(city);
    city.Commit();
  });
  rules.OnCommand("raid", [](Request& request) {
    SendRaiders(request.account, request.world, request.now);
    return Status::None;
  });
}
