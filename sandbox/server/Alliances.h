#pragma once

#include <cstdint>
#include <vector>

class Rules;

// There are two alliances. Every player begins in the first, beside most of his neighbours, and nobody
// leaves it.
constexpr uint64_t homeAllianceId = 1;
constexpr const char* homeAllianceName = "Valley Watch";

struct Alliance {
  uint64_t id;
  const char *name, *tag;
  uint64_t leader;
  std::vector<uint32_t> cities;  // of the world map's file
};

const Alliance& AllianceOf(uint64_t uid);
const Alliance* HolderOf(uint32_t city);  // null when nobody holds it
// The one that is fought over. All others are under protection.
constexpr uint32_t contestedCity = 401001;

constexpr uint64_t prestigePerHand = 5;  // lent to an ally; nothing else brings any, or takes it away

void AddAllianceRules(Rules& rules);      // who is in them, what they hold, the board and the log
void AddAllianceHelpRules(Rules& rules);  // hands for jobs
void AddAllianceBoxRules(Rules& rules);
