#include "config/cells/Hero.h"

#include "engine/codecs/Text.h"
#include "util/UT_Helper.h"

namespace cells {

ItemCount RecruitCost(const CF_HeroList::DataEntry* hero) {
  if (!hero) return {};
  const auto cost = UT_Helper::ParseVectorInt4Parameter(hero->SyntheticQuantity);
  return {cost->Y, cost->W};
}

std::vector<float> Numbers(std::string_view cell) {
  return cell.empty() ? std::vector<float>()
                      : UT_Helper::ParseFloatList(engine::ReplaceAll(cell, "|", " "), ' ');
}

}  // namespace cells
