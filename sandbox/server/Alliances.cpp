#include "server/Alliances.h"

#include "protocol/Alliance.h"
#include "protocol/War.h"
#include "server/Neighbours.h"
#include "server/city/City.h"
#include "server/world/Land.h"
#include "server/world/WorldRules.h"

using namespace Protocol;

namespace {

constexpr int32_t memberRank = 3, leaderRank = 4;
constexpr int64_t hour = 3600;

const std::vector<Alliance>& Alliances() {
  static const std::vector<Alliance> all = {
      {homeAllianceId, homeAllianceName, "VAL", firstNeighbour, {401001, 404001}},
      {2, "Iron Wolves", "IRW", raiderChief, {402001}}};
  return all;
}

std::vector<uint64_t> MembersOf(World& world, const Alliance& alliance) {
  std::vector<uint64_t> members;
  for (uint64_t uid = firstNeighbour; uid < firstNeighbour + neighbourCount; ++uid) members.push_back(uid);
  for (const auto& [name, account] : world.Accounts()) members.push_back(account.Uid());
  std::erase_if(members, [&](uint64_t uid) { return AllianceOf(uid).id != alliance.id; });
  return members;
}

// Only new members change an alliance.
ST_League_Simple_Info Summary(World& world, const Alliance& alliance) {
  const auto members = static_cast<uint32_t>(MembersOf(world, alliance).size());
  return {.name = alliance.name,
          .ownerID = alliance.leader,
          .ownerName = NeighbourName(alliance.leader),
          .shortName = alliance.tag,
          .memberCount = members,
          .leagueID = alliance.id,
          .versionid = members,
          .needReview = alliance.id != homeAllianceId,
          .ownCitys = alliance.cities,
          .sid = 1};
}

void Join(Account& account, World&, int64_t now) {
  ST_LeagueAsset_PB membership;
  membership.inLeague = membership.joinedLeague = true;
  membership.leagueID = homeAllianceId;
  membership.leagueName = homeAllianceName;
  membership.memberlevel = memberRank;
  membership.joinLeagueTime = static_cast<uint64_t>(now);
  account.Set("as_league", membership);
  account.Set("as_leagueversion", ST_League_IndependData_Version_PB());
  account.Set("as_miraclewar",
              ST_Asset_MiracleWar_PB{.stage = static_cast<int32_t>(MiracleWarStage::MWS_ProtectStage)});
}

// With every request a client says which version it has.
Status TellDetail(Request& request) {
  const Alliance& alliance = AllianceOf(request.account.Uid());
  ST_League_Detail_Info detail;
  detail.simpleInfo = std::make_shared<ST_League_Simple_Info>(Summary(request.world, alliance));
  if (request.Number("versionid") == detail.simpleInfo->versionid) return Status::None;
  for (const uint64_t uid : MembersOf(request.world, alliance))
    Append(detail.memberList) = {.id = uid, .level = uid == alliance.leader ? leaderRank : memberRank};
  request.Reply("ST_League_Detail_Info", detail);
  return Status::None;
}

// Of all, unless some are asked for. An id that is nobody's gets a summary without a name.
Status TellSummaries(Request& request) {
  ST_League_Simple_Info_List summaries;
  const auto asked = request.Message<ST_Uint64List_PB>("league_id_list");
  if (asked->list.empty())
    for (const Alliance& each : Alliances()) asked->list.push_back(each.id);
  for (const uint64_t id : asked->list) {
    const auto known = std::ranges::find(Alliances(), id, &Alliance::id);
    Append(summaries.simpleInfoList) =
        known == Alliances().end() ? ST_League_Simple_Info{.leagueID = id} : Summary(request.world, *known);
  }
  request.Reply("league_simple_info_list", summaries);
  return Status::None;
}

Status TakeMember(Request& request) {
  if (request.Number<uint64_t>("leagueid") != homeAllianceId) return Status::Refused;
  Join(request.account, request.world, request.now);
  return Status::Done;
}

Status TellWarCities(Request& request) {
  ST_SC_CityWarList_PB cities;
  for (const auto& city : Land(request.world).Map().Cities()) {
    const Alliance* holder = HolderOf(city->cityID);
    const auto stage =
        city->cityID == contestedCity ? CityWarStage::CWS_FightStage : CityWarStage::CWS_ProtectStage;
    Append(cities.list) = {
        .cid = city->cityID, .stage = static_cast<int32_t>(stage), .LeagueName = holder ? holder->tag : ""};
  }
  request.Reply("data", cities);
  return Status::None;
}

// The oldest first.
Status TellBoard(Request& request) {
  static constexpr int64_t messages[] = {20030003, 20030004, 20030005};
  ST_League_Message_List_PB board;
  for (uint64_t i = 0; i < std::size(messages); ++i)
    Append(board.messageList) = {.senderUID = firstNeighbour + i,
                                 .sendTime = OpeningTime(request.world) + (57 + 5 * i) * hour,
                                 .message = AsReadBy(request.account, request.world, Saying(messages[i]))};
  request.Reply("leaguemessage", board);
  return Status::None;
}

Status TellLog(Request& request) {
  constexpr uint32_t joined = 1, promoted = 2;
  ST_LeagueStatus_PB log;
  uint64_t time = OpeningTime(request.world) + 72 * hour;
  for (const auto& [type, uid] :
       {std::pair{promoted, firstNeighbour + 1}, {joined, firstNeighbour + 2}, {joined, firstNeighbour + 1}})
    Append(log.statusList) = {.type = type,
                              .time = time -= 20 * hour,
                              .playerID = uid,
                              .managerName = NeighbourName(firstNeighbour),
                              .managerID = firstNeighbour};
  request.Reply("leaguestatus", log);
  return Status::None;
}

}  // namespace

const Alliance& AllianceOf(uint64_t uid) {
  return Alliances()[uid == raiderChief];
}

const Alliance* HolderOf(uint32_t city) {
  for (const Alliance& alliance : Alliances())
    if (std::ranges::count(alliance.cities, city)) return &alliance;
  return nullptr;
}

void AddAllianceRules(Rules& rules) {
  rules.OnNewAccount(Join);
  rules.OnEveryRequest(TellDetail);
  rules.On("getLeagueSimpleInfoList", TellSummaries);
  rules.On("joinleague", TakeMember);
  rules.On("getwarcity", TellWarCities);
  rules.On("getleaguemessage", TellBoard);
  rules.On("getleaguestatus", TellLog);
}
