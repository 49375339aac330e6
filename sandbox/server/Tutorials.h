#pragma once

#include "server/Rules.h"

// The tutorials that a player has finished, and his chapters of missions.
void AddTutorialRules(Rules& rules);

// When he finished his first steps; none until then.
std::optional<int64_t> FirstStepsEnd(const Account& account, World& world);

// What a mission asks for: the first number of its goal (tables/BeginnerMissionTutorialTask.csv).
enum class MissionKind : int64_t {
  Buildings = 1,
  Monsters = 2,
  Stages = 3,
  Hands = 10,
  Heroes = 15,
  ItemUses = 25,
  Messages = 31,
  Statues = 32
};

// The player has done that once more. What his stores tell is also found without it, with his next request.
void CountForMissions(Account& account, World& world, int64_t now, MissionKind kind);
