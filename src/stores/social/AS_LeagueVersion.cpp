/*
 * Reads the number of unread messages from an answer, and lets an answer without the key pass as a
 * success.
 */
#include "stores/social/AS_LeagueVersion.h"

#include "protocol/Alliance.h"
#include "stores/StoreValue.h"

static constexpr const char* assetKey = "as_leagueversion";

// Without the key the base isn't called and the old count stays.
bool AS_LeagueVersion::ParseResponData(const NW_DataForm& form) {
  return !form.HaveKey(assetKey) || AS_Base::ParseResponData(form);
}

bool AS_LeagueVersion::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_League_IndependData_Version_PB>(form, assetKey);
  if (!value) return false;
  m_uiUnreadLeagueMessageCount = value->UnreadMessgaeCount;
  return true;
}
