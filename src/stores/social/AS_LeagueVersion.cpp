#include "stores/social/AS_LeagueVersion.h"

#include "protocol/Alliance.h"
#include "stores/StoreValue.h"

bool AS_LeagueVersion::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_League_IndependData_Version_PB>(form, "as_leagueversion");
  if (!value) return false;
  m_uiUnreadLeagueMessageCount = value->UnreadMessgaeCount;
  return true;
}
