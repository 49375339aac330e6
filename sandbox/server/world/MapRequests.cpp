#include "protocol/Account.h"
#include "protocol/Player.h"
#include "protocol/Spy.h"
#include "protocol/WorldEntries.h"
#include "server/Alliances.h"
#include "server/Neighbours.h"
#include "server/chat/Chat.h"
#include "server/city/City.h"
#include "server/world/Marches.h"
#include "server/world/WorldRules.h"

using namespace Protocol;

namespace {

// The second server shows the same land without players and marches. Its ids are so much higher.
constexpr uint64_t guestIds = uint64_t{1} << 32;
constexpr int64_t hour = 3600, day = 24 * hour;

// The title of a monster counts down to the full hour. Then the client must fetch the next one.
auto Version(const Land::Entry& entry, int64_t now) {
  auto version = entry->versionEntry->version;
  if (entry->simpleEntry->hp > 0) version += static_cast<decltype(version)>(now / hour);
  return version;
}

// Null if there is none.
Land::Entry Shown(const Request& request, uint64_t id) {
  const Land::Entry entry = Land(request.world).Find(id % guestIds);
  if (!entry) return nullptr;
  const auto shown = GamePBSerializer::Decode<ST_WorldDataEntry_PB>(GamePBSerializer::Encode(*entry));
  Land::Info& info = *shown->simpleEntry;
  shown->versionEntry->id = id;
  info.tileId = Tile::Of(info.tileId).Id(id < guestIds ? 1 : 2);
  shown->versionEntry->version = Version(entry, request.now);
  if (info.hp > 0) info.stageEndTime = static_cast<uint64_t>(request.now / hour * hour + hour);
  return shown;
}

void ReplyWarCities(const Request& request, uint64_t firstId) {
  ST_WorldDataVersionList_PB cities;
  for (const auto& entry : Land(request.world).Kept())
    if (request.world.Tables().Find("WarCity", EntryID(*entry->simpleEntry)))
      Append(cities.list) = {.id = firstId + entry->versionEntry->id,
                             .version = entry->versionEntry->version};
  request.Reply("citylist", cities);
}

bool Crosses(const March& march, const Area& window) {
  const Tile from = Tile::Of(march.startTileID), to = Tile::Of(march.endTileID);
  return window.Overlaps({std::min(from.x, to.x), std::min(from.y, to.y), std::abs(to.x - from.x) + 1,
                          std::abs(to.y - from.y) + 1});
}

Status ListWindow(const Request& request, bool isGuest) {
  constexpr int64_t widest = 50;
  const Tile middle = Tile::Of(request.Number<int32_t>("tileid"));
  const int64_t width = std::min<int64_t>(request.Number("width"), widest);
  const int64_t height = std::min<int64_t>(request.Number("height"), widest);
  const Area window{middle.x - width, middle.y - height, 2 * width, 2 * height};
  const uint64_t firstId = isGuest ? guestIds : 0;

  ST_WorldDataVersionList_PB entries;
  for (const Land::Entry& entry : Land(request.world).Within(window)) {
    const Land::Info& info = *entry->simpleEntry;
    if (IsGone(info, request.now) || (isGuest && request.world.FindAccount(info.uid))) continue;
    Append(entries.list) = {.id = firstId + entry->versionEntry->id, .version = Version(entry, request.now)};
  }
  ST_Uint64List_PB marches;
  for (const auto& march : MarchesOf(request.world))
    if (!isGuest && Crosses(*march, window)) marches.list.push_back(march->actionid);
  request.Reply("dataidlist", entries);
  request.Reply("gactionidlist", marches);
  ReplyWarCities(request, firstId);
  return Status::None;
}

Status TellSummaries(Request& request) {
  ST_WorldDataBasicList_PB entries;
  ST_WorldCharSimpleList_PB holders;
  for (const auto asked = request.Message<ST_Uint64List_PB>("dataidlist"); const uint64_t id : asked->list) {
    const Land::Entry entry = Shown(request, id);
    if (!entry) continue;
    Append(entries.list) = {.id = entry->versionEntry, .simple = entry->simpleEntry};
    if (entry->simpleEntry->uid == 0) continue;
    const ST_CharSimpleInfo holder = Sender(request.world, entry->simpleEntry->uid).info;
    Append(holders.dataList) = {.userID = holder.userId,
                                .userName = holder.charName,
                                .leagueName = holder.leagueName,
                                .signature = AsReadBy(request.account, request.world, holder.signature),
                                .titleID = holder.kingwartitle};
  }
  request.Reply("simplelist", entries);
  request.Reply("userdatalist", holders);
  return Status::None;
}

Status TellSnapshots(Request& request) {
  ST_WorldDataEntryList_PB entries;
  const auto asked = request.Message<ST_Uint64List_PB>("dataidlist");
  for (const uint64_t id : asked->list)
    if (const Land::Entry entry = Shown(request, id)) Append(entries.dataList) = *entry;
  request.Reply("datasnap", entries);
  ReplyWarCities(request, asked->list.empty() ? 0 : asked->list.front() / guestIds * guestIds);
  return Status::None;
}

// The nearest to the player's city.
Status FindMonster(Request& request) {
  constexpr int64_t far = 30;
  const auto home = Tile::Of(request.account.Get<ST_CharBasic_PB>("as_charbasic")->location);
  const Land land(request.world);
  std::optional<std::pair<int32_t, int32_t>> nearest;  // its squared distance and its tile
  for (const Land::Entry& entry : land.Within(home.Square(1).Grown(far))) {
    const Land::Info& info = *entry->simpleEntry;
    if (info.dataEntry->Y != Land::monsterKind || info.hp == 0) continue;
    const Tile tile = Tile::Of(info.tileId);
    const int32_t x = tile.x - home.x, y = tile.y - home.y;
    const std::pair found(x * x + y * y, info.tileId);
    nearest = nearest ? std::min(*nearest, found) : found;
  }
  if (!nearest) return Status::Refused;
  request.answer.AddUint32("tileid", static_cast<uint32_t>(nearest->second));
  return Status::Done;
}

// ---------------------------------------------------------------- servers

Status ListServers(Request& request) {
  ST_ServerList_PB servers;
  for (const auto& [id, realm] : {std::pair{1u, "Greenvale"}, {2u, "Farshore"}})
    Append(servers.serverList) = {.sid = id,
                                  .sName = engine::Concat("#", id),
                                  .serverInitTime = OpeningTime(request.world),
                                  .sAddr = request.world.host,
                                  .kingServerName = realm};
  request.Reply("serverList", servers);
  return Status::None;
}

// ---------------------------------------------------------------- the players' cities

void MoveCity(City& city, Request& request) {
  const Tile tile{request.Number<uint16_t>("x"), request.Number<uint16_t>("y")};
  auto& player = city.Store<ST_CharBasic_PB>("as_charbasic");
  Land land(request.world);
  Require(!request.Text("x").empty() && land.IsFree(tile.Square(2)));
  Land::Info& info = land.Change(player.worlddataid);
  info.tileId = player.location = tile.Id();
  info.locationChangeTime = city.Now();
  for (const auto& raid : city.Store<ST_RadarAsset_PB>("as_radar").radarList)
    raid->endInfo->endTileID = info.tileId;
  // His troops come home to the new place, and his guests' go or stay there.
  for (const auto& march : MarchesOf(request.world)) {
    const bool isOwn = march->uid == request.account.Uid();
    const bool isGuest = march->worldDataID == player.worlddataid &&
                         march->stage != static_cast<uint32_t>(MapStageType::MST_BACK);
    if (!isOwn && !isGuest) continue;
    (isOwn ? march->startTileID : march->endTileID) = info.tileId;
    ++march->versionid;
  }
}

// The world shows each city's level, its skin, and whether it burns.
void ShowCities(World& world, int64_t) {
  Land land(world);
  for (const auto& [name, account] : world.Accounts()) {
    const Land::Entry entry = land.CityOf(account.Uid());
    const bool burns = account.Get<ST_DefenseAsset_PB>("as_defense")->isBurning;
    const std::tuple now{static_cast<int32_t>(account.Get<ST_CharExp_PB>("as_charexp")->level),
                         account.Get<ST_Asset_MainCitySkin_PB>("as_maincityskin")->currentSkinId,
                         burns ? static_cast<uint32_t>(WorldDataStatus::WDS_Burning) : 0};
    const auto looks = [](auto& info) { return std::tie(info.dataEntry->Z, info.skinId, info.status); };
    if (looks(*entry->simpleEntry) != now) looks(land.Change(entry->versionEntry->id)) = now;
  }
}

}  // namespace

uint64_t& OpeningTime(World& world) {
  return world.Shared<ST_Server_PB>("server").serverInitTime;
}

void AddMapRules(Rules& rules) {
  for (const bool isGuest : {false, true}) {
    const std::string prefix = isGuest ? "guest" : "";
    rules.On(prefix + "getworldinfo", [isGuest](Request& request) { return ListWindow(request, isGuest); });
    rules.On(prefix + "getworldsimple", TellSummaries);
    rules.On(prefix + "getworlddatasnap", TellSnapshots);
  }
  rules.On("findmonster", FindMonster);
  rules.On("getserverlist", ListServers);
  rules.OnNewWorld(
      [](World& world, int64_t now) { OpeningTime(world) = static_cast<uint64_t>(now - 3 * day); });
  rules.On("getdata", [](Request& request) {
    request.answer.AddUint64("serverinittime", OpeningTime(request.world));
    return Status::None;
  });
  rules.On("movecity", City::Transaction(MoveCity));
  rules.On("leaguemovecity", City::Transaction(MoveCity));
  rules.OnTimePassed(ShowCities);
}
