/*
 * Takes the item and its count from Y and W of the cost cell, ignoring X and Z.
 */
#include "config/cells/Hero.h"

#include "util/UT_Helper.h"

namespace cells {

ItemCount RecruitCost(const CF_HeroList::DataEntry* hero) {
  if (!hero) return {};
  const auto cost = UT_Helper::ParseVectorInt4Parameter(hero->SyntheticQuantity);
  return {cost->Y, cost->W};
}

}  // namespace cells
