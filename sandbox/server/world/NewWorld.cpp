// What stands in the world before anybody comes. Kinds are those of tables/WorldEntryConfig.csv.
#include "protocol/Player.h"
#include "server/Alliances.h"
#include "server/Neighbours.h"
#include "server/Rules.h"
#include "server/world/Marches.h"
#include "server/world/WorldRules.h"

using namespace Protocol;

namespace {

constexpr int32_t sharedMine = 200007, rallyMonster = 301001, fortress = 400001, lesserWonder = 404002,
                  flag = 501001, manor = 502001, palace = 701001;
constexpr uint64_t ada = firstNeighbour, boran = firstNeighbour + 1;

// One of each kind, near the first home. The screen's top lies towards greater x and y.
constexpr struct {
  int32_t kind, level;
  Tile tile;
  uint64_t holder = 0;
} sites[] = {
    {Land::cityKind, 4, {313, 306}, ada},
    {Land::cityKind, 3, {321, 310}, boran},
    {Land::cityKind, 5, {304, 297}, raiderChief},
    {Land::monsterKind, 1, {320, 299}},
    {Land::monsterKind, 2, {302, 309}},
    {Land::firstMineKind, 3, {310, 297}},
    {Land::firstMineKind + 1, 2, {317, 306}},
    {Land::firstMineKind + 5, 1, {302, 301}},
    {sharedMine, 1, {319, 302}},
    {rallyMonster, 3, {303, 305}},
    {fortress, 1, {316, 312}},
    {palace, 1, {317, 295}},
    {lesserWonder, 1, {296, 289}, ada},
    {manor, 1, {309, 310}, ada},
    {flag, 1, {312, 312}, ada},
    {Land::stationKind, 1, {307, 307}, boran},
};

void Hold(Land::Info& info, uint64_t uid) {
  info.uid = uid;
  info.leagueId = AllianceOf(uid).id;
}

void BeginStage(Land::Info& wonder, MiracleWarStage stage, int64_t now) {
  const int64_t days = stage == MiracleWarStage::MWS_ProtectStage ? 30 : 10;
  wonder.miracleStage = static_cast<int32_t>(stage);
  wonder.stageEndTime = static_cast<uint64_t>(now + days * 86400);
}

void AddCitiesOfMap(Land& land, int64_t now) {
  for (const auto& city : land.Map().Cities()) {
    Land::Info& info =
        land.Change(land.Add(static_cast<int32_t>(city->cityID), static_cast<int32_t>(city->cityLevel),
                             {static_cast<int32_t>(city->px), static_cast<int32_t>(city->py)}));
    if (const Alliance* holder = HolderOf(city->cityID)) Hold(info, holder->leader);
    if (land.TypeOf(info) == WorldEntryType::WET_BIG_MIRACLE)
      BeginStage(info, MiracleWarStage::MWS_ProtectStage, now);
    else if (city->cityID != contestedCity)
      info.status = static_cast<uint32_t>(WorldDataStatus::WDS_Bootcap);
  }
}

void Populate(World& world, int64_t now) {
  Land land(world);
  AddCitiesOfMap(land, now);
  std::map<int32_t, Tile> places;
  for (const auto& [kind, level, wanted, holder] : sites) {
    const Tile tile = places[kind] = land.FreeNear(wanted, land.RowOf(kind, level).Number("Width"));
    Land::Info& info = land.Change(land.Add(kind, level, tile));
    if (holder) Hold(info, holder);
    if (kind == lesserWonder) BeginStage(info, MiracleWarStage::MWS_PrepareStage, now);
  }
  // The other neighbours live all over the world.
  for (int32_t i = 0; i < neighbourCount; ++i)
    if (const uint64_t uid = firstNeighbour + static_cast<uint64_t>(i); !land.CityOf(uid)) {
      const Tile tile = land.FreeNear({150 + i * 277 % 700, 150 + i * i * 53 % 700}, 2, 1);
      Hold(land.Change(land.Add(Land::cityKind, 1 + i % 5, tile)), uid);
    }

  const auto cityOf = [&](uint64_t uid) -> Land::Info& {
    return land.Change(land.CityOf(uid)->versionEntry->id);
  };
  cityOf(raiderChief).skinId = 3;  // the gilded one in red, which only he wears
  cityOf(boran).status = static_cast<uint32_t>(WorldDataStatus::WDS_Bootcap);
  cityOf(raiderChief).prisonCount = 1;
  SendPatrol(world, ada, places[fortress], now);
  SendPatrol(world, raiderChief, places[rallyMonster], now);
}

// Nobody fights for the wonders, so each stage is followed by another of its kind.
void RenewStages(World& world, int64_t now) {
  Land land(world);
  for (const auto& entry : land.Kept())
    if (const Land::Info& info = *entry->simpleEntry;
        info.miracleStage != 0 && static_cast<int64_t>(info.stageEndTime) <= now)
      BeginStage(land.Change(entry->versionEntry->id), MiracleWarStage{info.miracleStage}, now);
}

void GiveHome(Account& account, World& world, int64_t) {
  Land land(world);
  const Tile home = land.FreeNear(Land::firstHome, 2, 1);
  const auto player = account.Get<ST_CharBasic_PB>("as_charbasic");
  player->location = home.Id();
  player->worlddataid = land.Add(Land::cityKind, 1, home);
  Hold(land.Change(player->worlddataid), account.Uid());
  account.Set("as_charbasic", *player);
  account.Set("as_globalaction", ST_GlobalActionAsset_PB());
}

}  // namespace

void AddNewWorldRules(Rules& rules) {
  rules.OnNewWorld(Populate);
  rules.OnTimePassed(RenewStages);
  rules.OnNewAccount(GiveHome);
}
