#pragma once

#include "protocol/Alliance.h"
#include "protocol/Player.h"
#include "server/Account.h"

// The people around the player.

// What he and his neighbours need help with.
Protocol::ST_LeagueHelpDetail_PB HelpRequests(uint64_t player);
// They lend him a hand from time to time.
void HelpPlayer(Account& account);

// The commanders from a place on, by their power, with the player among them.
Protocol::ST_PowerRankingList Ranking(const Account& player, uint32_t from, uint32_t count);
