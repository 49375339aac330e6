#pragma once

#include <optional>
#include <vector>

#include "config/Tables.h"
#include "util/CommonUtil.h"

// Events of the city map and entries of the world map.
namespace cells {

// Its first tile and its size; all zeros when that is malformed.
RectInt EventArea(const CF_Initialization::DataEntry* event);
// The events that can be tapped once this one's land is unlocked, if they lie beside it.
std::vector<int32_t> TapableEvents(const CF_Initialization::DataEntry* event);

struct CameraBounds {
  int32_t lowX = 0, highX = 0, lowY = 0, highY = 0;
};
// None without their row. What isn't a number throws std::invalid_argument.
std::optional<CameraBounds> CityCameraBounds();

struct Mine {
  int32_t stars = 0;   // 0 to 3
  int32_t places = 1;  // 1 to 3
};
Mine MineOf(const CF_WorldEntryConfig::DataEntry* entry);

}  // namespace cells
