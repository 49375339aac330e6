#pragma once

#include <string_view>
#include <vector>

#include "config/Tables.h"

namespace cells {

struct ItemCount {
  int32_t item = 0;
  int32_t count = 0;
};
// What recruiting the hero costs.
ItemCount RecruitCost(const CF_HeroList::DataEntry* hero);

// The numbers of a cell of HeroSkillEffects, whether blanks or "|" stand between them.
std::vector<float> Numbers(std::string_view cell);

}  // namespace cells
