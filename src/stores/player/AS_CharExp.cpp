/*
 * Takes over the experience and the main city level from an answer, and derives the commander's
 * level.
 */
#include "stores/player/AS_CharExp.h"

#include "config/cells/Player.h"
#include "protocol/Player.h"
#include "stores/StoreValue.h"

bool AS_CharExp::_takeAnswer(const NW_DataForm& form) {
  const auto experience = TakeValue<Protocol::ST_CharExp_PB>(form, "as_charexp");
  if (!experience) return false;
  m_lUserExp = experience->exp;
  m_uiMainCityLevel = experience->level;
  // Needs the new experience, so it comes after that assignment.
  m_iPlayerLevel = cells::CommanderLevel(m_lUserExp, m_iPlayerLevel);
  return true;
}
