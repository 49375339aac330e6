#pragma once

class Rules;

// The player's name and portrait, his items, teams and letters.
void AddPlayerRules(Rules& rules);
