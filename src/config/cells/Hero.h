#pragma once

#include "config/Tables.h"

namespace cells {

struct ItemCount {
  int32_t item = 0;
  int32_t count = 0;
};
// What recruiting the hero costs.
ItemCount RecruitCost(const CF_HeroList::DataEntry* hero);

}  // namespace cells
