#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "config/Tables.h"
#include "engine/core/Math.h"

// What the cells of the game tables say. Every reader takes an absent row: it then answers as for an empty
// cell.
namespace cells {

// By how much an effect of a building or statue, such as "MoveEffect", is scaled along x and z, by the cell
// SpecialEffectsName; none when that has no value for it.
std::optional<float> EffectScale(std::string_view cell, std::string_view effect);
engine::Vector3 ModelScale(const CF_BuildingLevelUp::DataEntry* level);

// Of the row of the wall's highest level. Part 1 is a segment, 2 to 4 are pillars.
std::string_view WallModel(const CF_BuildingLevelUp::DataEntry* level, int part);
int32_t WallDurability(const CF_BuildingLevelUp::DataEntry* level);

// The directions, 1 to 4, in which an energy tower links, and what it gives to a mine that is linked.
std::vector<int32_t> TowerDirections(const CF_BuildingLevelUp::DataEntry* level);
float TowerBonus(const CF_BuildingLevelUp::DataEntry* level);

// The kind of cash that a producing building yields, or 0.
int32_t ProducedCash(const CF_BuildingLevelUp::DataEntry* level);

// How many buildings of a type the main-city level of the row allows.
int32_t MostBuildings(const CF_Unlock::DataEntry* unlock, int32_t buildingType);

struct Sprite {
  std::string_view atlas;
  std::string_view name;  // "_1" makes it the icon's, "_2" the level plate's
};
// Of MyWorldTitleIcon or OtherWorldTitleIcon.
Sprite TitleIcon(std::string_view cell);
// For the parts 2 to 4; empty for the normal model.
std::string_view PillarModel(const CF_MainCitySkin::DataEntry* skin, int part);

}  // namespace cells
