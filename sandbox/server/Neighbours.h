#pragma once

#include "protocol/Alliance.h"
#include "protocol/Player.h"
#include "server/Account.h"

class Rules;

// The people around the player.
void AddNeighbourRules(Rules& rules);

// Their user ids count up from this one.
constexpr uint64_t firstNeighbour = 100;
std::string NeighbourName(uint64_t uid);

// What he and his neighbours need help with.
Protocol::ST_LeagueHelpDetail_PB HelpRequests(uint64_t player);
// They lend him a hand from time to time.
void HelpPlayer(Account& account);

// The commanders from a place on, by their power, with the player among them.
Protocol::ST_PowerRankingList Ranking(const Account& player, uint32_t from, uint32_t count);

// Raiders come once to each new player, and whenever a developer calls them. The radar sees them first; when
// they are there, the wall burns for a minute, and the fight lasts until the player asks how it goes.
void SendRaiders(Account& account, int64_t now);
void AwaitRaiders(Account& account, int64_t now);  // those that come by themselves
void EndRaid(Account& account, int64_t now);
