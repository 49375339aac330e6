#pragma once

#include <cstdint>
#include <vector>

class LC_GlobalAction_Base;

// What the player can do with a march of his own, as ActionTypes in the order of the menu's buttons. The
// lists differ on purpose: only after a tap on its troops does a transport lack details, and is a mass attack
// called off as a whole.
std::vector<int32_t> ActionsAtTroops(const LC_GlobalAction_Base& march);
std::vector<int32_t> ActionsAtRow(const LC_GlobalAction_Base& march);
