#pragma once

#include <vector>

#include "config/Tables.h"

namespace cells {

// The commander's level for an amount of experience; the present one while there are no levels.
int32_t CommanderLevel(uint64_t experience, int32_t present);

struct EquipmentCost {
  int32_t kind = 0;  // a VectorType
  int32_t id = 0;    // within the kind
  double count = 0;
};
// What making a piece of equipment or a material costs; none when it can't be made. A malformed cost is all
// zeros.
std::vector<EquipmentCost> ComposeCost(const CF_Equipment::DataEntry* equipment);
// The same for making it of materials of the first tier.
std::vector<EquipmentCost> ConvertCost(const CF_Equipment::DataEntry* equipment);
// How many materials of the first tier one piece of this one is worth.
double MaterialWorth(const CF_Equipment::DataEntry* material);

// The rights of a member of that level in its alliance, or null.
const CF_LeagueRight::DataEntry* LeagueRight(int32_t memberLevel);
bool MayShowAllies(int32_t memberLevel);
bool HandlesApplications(int32_t memberLevel);

// The chapter of a stage, counted from 1, and its difficulty; zeros for no stage.
struct Chapter {
  int32_t index = 0;
  int32_t difficulty = 0;
};
Chapter ChapterOf(const CF_MapList::DataEntry* stage);
// The stars or points that open the boxes of a chapter or of the activity tasks.
std::vector<int32_t> BoxThresholds(std::string_view cell);

}  // namespace cells
