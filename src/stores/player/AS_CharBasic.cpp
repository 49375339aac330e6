/*
 * Keeps the latest data on the player and tells from it whether the commander is available.
 */
#include "stores/player/AS_CharBasic.h"

#include "protocol/Player.h"
#include "stores/StoreValue.h"

bool AS_CharBasic::IsCommanderAvailable() const {
  const auto& commander = m_kPB->commanderInfo;
  return commander && commander->status != 2 && commander->status != 3;
}

void AS_CharBasic::ReUse() {
  // An empty object rather than null, because IsCommanderAvailable reads through m_kPB without
  // checking it.
  m_kPB = std::make_shared<Protocol::ST_CharBasic_PB>();
}

bool AS_CharBasic::_takeAnswer(const NW_DataForm& form) {
  const auto player = TakeValue<Protocol::ST_CharBasic_PB>(form, "as_charbasic");
  if (!player) return false;
  m_kPB = player;
  return true;
}
