#pragma once

#include "server/Rules.h"

// The tutorials that a player has finished, and his chapter of missions.
void AddTutorialRules(Rules& rules);

// When he finished his first steps; none until then.
std::optional<int64_t> FirstStepsEnd(const Account& account, World& world);

void CountItemUse(Request& request);
