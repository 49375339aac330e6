#pragma once

#include <cstdint>

class Rules;
class World;

void AddNewWorldRules(Rules& rules);  // what stands in the world, and a home for each new player
void AddMapRules(Rules& rules);       // looking at the world and at the other server; moving one's city
void AddMarchRules(Rules& rules);

// When the server opened: three days before its first player came.
uint64_t& OpeningTime(World& world);
