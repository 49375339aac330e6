#include "server/Neighbours.h"

#include <algorithm>

#include "engine/codecs/Text.h"
#include "protocol/Lists.h"
#include "protocol/March.h"
#include "protocol/Spy.h"
#include "protocol/World.h"
#include "server/Letters.h"
#include "server/Rules.h"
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

constexpr uint32_t commanders = 10000;
uint64_t PowerAt(uint32_t place) {
  return 9'000'000 / (place + 1);
}

constexpr std::string_view sayingMark = "\x1Saying ";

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
  wall->burnTime = 60;
  account.Set("as_defense", *wall);
}

void AwaitRaiders(Account& account, World& world, int64_t now) {
  static constexpr int64_t peace = 60;
  const auto player = account.Get<ST_CharBasic_PB>("as_charbasic");
  const bool isNew = account.Get<ST_MailAsset_PB>("as_mail")->mailList.size() ==
                     FirstLetters(player->charname, now).mailList.size();
  const std::optional<int64_t> since = FirstStepsEnd(account, world);
  if (isNew && since && now - *since > peace && account.Get<ST_RadarAsset_PB>("as_radar")->radarList.empty())
    SendRaiders(account, world, now);
}

void EndRaid(Account& account, World& world, int64_t now) {
  const auto radar = account.Get<ST_RadarAsset_PB>("as_radar");
  if (radar->radarList.empty() ||
      radar->radarList.front()->startInfo->arriveTime > static_cast<uint64_t>(now))
    return;
  TurnBack(world, radar->radarList.front()->gActionID, now);
  account.Set("as_radar", ST_RadarAsset_PB());
  const auto letters = account.Get<ST_MailAsset_PB>("as_mail");
  AddFightLetter(*letters, 20002100, "Ada", account.Get<ST_CharBasic_PB>("as_charbasic")->charname, now);
  account.Set("as_mail", *letters);
}

void AddNeighbourRules(Rules& rules) {
  rules.On("powerranking", [](Request& request) {
    request.Reply("powerranking", Ranking(request.account, request.Number("from"), request.Number("count")));
    return Status::None;
  });
  rules.On("servertime", [](Request& request) {
    AwaitRaiders(request.account, request.world, request.now);
    return Status::None;
  });
  rules.On("getbattlereport", [](Request& request) {
    EndRaid(request.account, request.world, request.now);
    return Status::None;
  });
  rules.OnCommand("raid", [](Request& request) {
    SendRaiders(request.account, request.world, request.now);
    return Status::None;
  });
}
