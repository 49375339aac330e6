#pragma once

#include "protocol/Mail.h"

class Rules;

// The campaign's stages, and the reports that the client replays.
void AddBattleRules(Rules& rules);

// What a letter tells of the raiders' attack on the player's wall. "getbattleinfo" gives its rounds.
std::shared_ptr<Protocol::ST_BattleReport_PB> RaidSummary(const std::string& playerName);
