#pragma once

#include "protocol/March.h"
#include "server/world/Land.h"

using March = Protocol::ST_GlobalActionEntry_PB;

std::vector<std::shared_ptr<March>>& MarchesOf(World& world);

// Troops of a neighbour set out from his city to attack what stands on a tile. They do it no harm.
March& SendNeighbour(World& world, uint64_t uid, Tile target, int64_t now);
// The same, again and again.
void SendPatrol(World& world, uint64_t uid, Tile target, int64_t now);

constexpr uint64_t loadPerLevel = 500;  // of a mine, a monster, or whatever else the troops empty

// What a player's march does where it was sent, unless it stays there. It loads what it wins, and a letter
// tells.
void Conclude(World& world, March& march, int64_t time);

// From wherever it is. Nothing happens to one that is on its way back, or has ended.
void TurnBack(World& world, uint64_t marchId, int64_t now);

// A slain monster lies there for a while; then it is gone, until it comes back.
constexpr int64_t lyingSeconds = 8, goneSeconds = 60;
bool IsGone(const Land::Info& info, int64_t now);
