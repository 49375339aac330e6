#pragma once

#include <string>
#include <vector>

#include "engine/core/Asset.h"

// Where the picture of one building's shadow lies on the sheet of all of them.
struct CityShadowUnit {
  std::string name;          // of the building's own shadow texture
  std::vector<float> infos;  // u, v, width, height
};
void Describe(engine::Class<CityShadowUnit>& type);

class CityShadowData : public engine::Asset {
 public:
  std::vector<CityShadowUnit> unitList;
};
void Describe(engine::Class<CityShadowData>& type);
