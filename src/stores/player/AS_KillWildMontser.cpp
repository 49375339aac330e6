/*
 * Holds a monster's id with the number and time of a combo; an answer replaces all three together,
 * and ReUse sets them to 0.
 */
#include "stores/player/AS_KillWildMontser.h"

#include "protocol/Player.h"
#include "stores/StoreValue.h"

void AS_KillWildMontser::ReUse() {
  monsterID = 0;
  comboNum = 0;
  comboTime = 0;
}

bool AS_KillWildMontser::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_KillWildMonster_PB>(form, "as_killwildmonster");
  if (!value) return false;
  monsterID = value->dataid;
  comboNum = value->number;
  comboTime = value->time;
  return true;
}
