#pragma once

#include "protocol/Player.h"
#include "server/Account.h"

class Rules;
class World;

// The people around the player.
void AddNeighbourRules(Rules& rules);

// Their user ids count up from this one.
constexpr uint64_t firstNeighbour = 100;
constexpr int32_t neighbourCount = 16;
constexpr uint64_t raiderChief = firstNeighbour + 3;  // the only one who is no ally
std::string NeighbourName(uint64_t uid);

// What they say is kept by its id in the table Language, so that each player reads it in his own language.
std::string Saying(int64_t text);
// Leaves alone what players have written.
std::string AsReadBy(const Account& player, World& world, const std::string& words);

// The commanders from a place on, by their power, and the players among them.
Protocol::ST_PowerRankingList Ranking(const Account& player, World& world, uint32_t from, uint32_t count);

// Raiders come once to each new player, and whenever a developer calls them. The radar sees them first; when
// they are there, the wall burns for a minute, and the fight lasts as long, or until the player looks at it.
void SendRaiders(Account& account, World& world, int64_t now);
