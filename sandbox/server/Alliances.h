#pragma once

#include <cstdint>

class Rules;

// There is one alliance, and every player begins in it, beside his neighbours.
constexpr uint64_t homeAllianceId = 1;
constexpr const char* homeAllianceName = "Valley Watch";

void AddAllianceRules(Rules& rules);
