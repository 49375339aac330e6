#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "config/Tables.h"
#include "engine/core/OrderedMap.h"

// Settings of the whole client. Single constants are read by LC_Helper::GetGameConfigIntValue and its
// siblings.
namespace cells {

// How many chunks of terrain are drawn around the middle one, along x and y; none, and a line in the log,
// when the cell can't be read.
std::optional<std::pair<int32_t, int32_t>> TerrainRange();
// Seconds of production before a resource can be collected, by the kind of resource; 3600 for those not
// listed.
engine::OrderedMap<int32_t, float> CollectTimes();
// The constant of that name; 0.00001 without it.
float CollectMinValue();
// Speed, spacing, fire distance and cooldown of a kind of unit (UT_Helper::UnitType) in a classic battle.
std::vector<float> BattleGroup(int32_t unitType);
// Words that chat and names may not hold.
std::vector<std::string> FilterWords();

}  // namespace cells
