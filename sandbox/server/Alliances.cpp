#include "server/Alliances.h"

#include "protocol/Alliance.h"
#include "server/Rules.h"

static void Join(Account& account, World&, int64_t now) {
  Protocol::ST_LeagueAsset_PB membership;
  membership.inLeague = membership.joinedLeague = true;
  membership.leagueID = homeAllianceId;
  membership.leagueName = homeAllianceName;
  membership.memberlevel = 3;
  membership.joinLeagueTime = static_cast<uint64_t>(now);
  account.Set("as_league", membership);
}

// The client says which version it has whenever it asks for news.
static Status TellDetail(Request& request) {
  constexpr uint32_t version = 1, ironport = 401001;
  if (request.Number("versionid") == version) return Status::None;
  Protocol::ST_League_Detail_Info detail;
  detail.simpleInfo = std::make_shared<Protocol::ST_League_Simple_Info>();
  detail.simpleInfo->name = homeAllianceName;
  detail.simpleInfo->leagueID = homeAllianceId;
  detail.simpleInfo->versionid = version;
  detail.simpleInfo->ownCitys = {ironport};
  request.Reply("ST_League_Detail_Info", detail);
  return Status::None;
}

void AddAllianceRules(Rules& rules) {
  rules.On("getdirtydata", TellDetail);
  rules.OnNewAccount(Join);
}
