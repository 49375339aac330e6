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

void AddAllianceRules(Rules& rules) {
  rules.OnNewAccount(Join);
}
