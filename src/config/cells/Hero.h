#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "config/Tables.h"
#include "engine/core/Math.h"

namespace cells {

// What a model's light is set to; whatever is absent stays as it is.
struct Light {
  std::optional<engine::Vector3> position;
  std::optional<engine::Vector3> rotation;  // in degrees
  std::optional<engine::Color> color;
  std::optional<float> intensity, indirect, strength, bias, normalBias, nearPlane;
};
// Of LightConfig_H and LightConfig_L of heroes and commanders.
Light ReadLight(std::string_view cell);

struct ItemCount {
  int32_t item = 0;
  int32_t count = 0;
};
// What recruiting the hero costs.
ItemCount RecruitCost(const CF_HeroList::DataEntry* hero);

// The numbers of a cell of HeroSkillEffects, whether blanks or "|" stand between them.
std::vector<float> Numbers(std::string_view cell);

}  // namespace cells
