#pragma once

#include <vector>

#include "config/Tables.h"
#include "util/UT_Helper.h"

namespace cells {

// The commander's level for an amount of experience; the present one while there are no levels.
int32_t CommanderLevel(uint64_t experience, int32_t present);

// What making a piece of equipment or a material costs; none when it can't be made.
UT_Helper::Messages<Protocol::ST_Vector4Int_PB> ComposeCost(const CF_Equipment::DataEntry* equipment);
// How many materials of the first tier one piece of this one is worth.
int32_t MaterialWorth(const CF_Equipment::DataEntry* material);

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
