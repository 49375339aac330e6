#pragma once

#include <memory>
#include <vector>

#include "protocol/Battle.h"

// Battle reports as a server writes them, with ids of the sandbox's tables.

using Report = std::shared_ptr<Protocol::ST_BattleInfo_PB>;

struct Army {
  int32_t armor = 0, infantry = 0, planes = 0, tanks = 0;
};

struct Armies {
  Army attacker, defender;
};

namespace reports {

constexpr uint32_t tankID = 3101001, infantryID = 3102001;
constexpr uint32_t captainID = 4500001, pilotID = 4500002;
constexpr uint32_t captainSkillID = 4600001, pilotSkillID = 4600011;
constexpr uint64_t powerOfUnit = 4;  // of those two in the table, and of any in these reports

// The armies at the start and after each round, without heroes or a wall. The stronger one at the end wins.
Report Between(const Armies& start, const std::vector<Armies>& rounds);

// The hit points at the start and after each round. Traps of all kinds have 10 while it stands.
void AddWall(const Report& report, uint32_t start, const std::vector<uint32_t>& rounds);

// After the round's other casts, the captain or the pilot kills so many of the enemy's infantry.
Protocol::ST_HeroBattleInfo_PB& AddCast(const Report& report, size_t round, bool isAtk, uint32_t heroID,
                                        uint64_t kills);

// Three rounds with all kinds of units. The attacker's captain casts in round 0 and the defender's pilot in
// round 1, when the wall falls. The attacker wins.
Report Siege();

}  // namespace reports
