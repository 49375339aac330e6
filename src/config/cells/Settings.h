#pragma once

#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"

// Settings of the whole client. Single constants are read by LC_Helper::GetGameConfigIntValue and its
// siblings.
namespace cells {

// Seconds of production before a resource can be collected, by the kind of resource; 3600 for those not
// listed.
engine::OrderedMap<int32_t, float> CollectTimes();
// The constant of that name; 0.00001 without it.
float CollectMinValue();
// Words that chat and names may not hold.
std::vector<std::string> FilterWords();

}  // namespace cells
