#pragma once

#include "protocol/Battle.h"
#include "protocol/Mail.h"

class City;
class Rules;

// The campaign's stages, and the fights that letters tell of.
void AddBattleRules(Rules& rules);

// Lets one of the player's letters tell of his fight against somebody. "getbattleinfo" gives its rounds.
void AddRecord(City& city, Protocol::ST_MailData_PB& letter, const std::string& enemy, bool isPlayerAttacking,
               const Protocol::ST_BattleInfo_PB& fight);
