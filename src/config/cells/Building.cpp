/*
 * Turns the packed text of building, unlock and skin cells into numbers, lists and names. Readers
 * that take a row swap a null one for an empty cell or their default before they parse, then split
 * the text by the separators of that cell. The texts they return are views, so they last no longer
 * than the cell they were cut from. Nothing is kept between calls.
 */
#include "config/cells/Building.h"

#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "util/UT_Helper.h"
#include "util/UT_Math.h"

namespace cells {
namespace {

std::string_view FunctionOf(const CF_BuildingLevelUp::DataEntry* level) {
  return level ? level->Function : std::string_view();
}

// The part of a list, counted from 1; nothing when the list holds fewer parts than it needs.
std::string_view PartOf(std::string_view list, int number, int needed = 1) {
  // For "a|b|c", number 2 gives "b" and numbers 0 and 4 give nothing. With needed at 4, the same
  // list gives nothing even for number 1.
  const auto parts = engine::Split(list, '|');
  const int count = static_cast<int>(parts.size());
  return count >= needed && number >= 1 && number <= count ? parts[number - 1] : std::string_view();
}

}  // namespace

std::optional<float> EffectScale(std::string_view cell, std::string_view effect) {
  if (cell.empty()) return std::nullopt;
  for (const auto& [key, values] : UT_Helper::ParseParameterList(cell)) {
    if (key != effect) continue;
    // The key was found without a value, so the search ends and the answer is none, not a scale of
    // 0.
    if (values.empty() || values.front().empty()) break;
    return UT_MathHelper::StringToFloat(values.front());
  }
  return std::nullopt;
}

engine::Vector3 ModelScale(const CF_BuildingLevelUp::DataEntry* level) {
  return level ? UT_Helper::ParseVector3Parameter(level->ModelScale) : engine::Vector3();
}

std::string_view WallModel(const CF_BuildingLevelUp::DataEntry* level, int part) {
  return level ? PartOf(level->ModelResource, part, 4) : std::string_view();
}

int32_t WallDurability(const CF_BuildingLevelUp::DataEntry* level) {
  constexpr std::string_view key = "Durable=";
  // The first entry with the key wins: "dir=1;Durable=500" gives 500.
  for (const std::string_view entry : engine::Split(FunctionOf(level), ';'))
    if (entry.starts_with(key)) return UT_Math::ParseInt(entry.substr(key.size()));
  return 0;
}

std::vector<int32_t> TowerDirections(const CF_BuildingLevelUp::DataEntry* level) {
  for (const std::string_view entry : engine::Split(FunctionOf(level), ';'))
    if (entry.starts_with("dir=")) return UT_Helper::ParseIntList(entry.substr(4), ' ');
  return {};
}

float TowerBonus(const CF_BuildingLevelUp::DataEntry* level) {
  for (const std::string_view entry : engine::Split(FunctionOf(level), ';')) {
    if (!entry.starts_with("buff=")) continue;
    // A value that can't be read doesn't end the loop: "buff=x;buff=0.2" logs once and gives 0.2.
    if (const auto bonus = engine::ReadNumber<float>(entry.substr(5))) return *bonus;
    engine::Log::Error("Error, cant parse energy tower buff value");
  }
  return 0;
}

int32_t ProducedCash(const CF_BuildingLevelUp::DataEntry* level) {
  const std::string_view function = FunctionOf(level);
  // Without a '$', find returns npos and substr keeps the whole text. "Make 3 100$9" is cut to
  // "Make 3 100" and yields 3, while "Make 3" has too few parts and yields 0.
  const auto parts = engine::Split(function.substr(0, function.find('$')), ' ');
  return parts.size() > 2 ? UT_Math::ParseInt(parts[1]) : 0;
}

int32_t MostBuildings(const CF_Unlock::DataEntry* unlock, int32_t buildingType) {
  int32_t most = 1;
  if (unlock)
    for (const auto& limit : UT_Helper::ParseVectorInt4List(unlock->MaxCount))
      if (limit->Y == buildingType) most = limit->W;
  return most;
}

Sprite TitleIcon(std::string_view cell) {
  return {PartOf(cell, 1), PartOf(cell, 2)};
}

std::string_view PillarModel(const CF_MainCitySkin::DataEntry* skin, int part) {
  // The list holds pillars alone, so part 2 is its first entry. Part 1 becomes number 0, which
  // PartOf answers with nothing.
  return skin ? PartOf(skin->CityPillarModel, part - 1) : std::string_view();
}

}  // namespace cells
