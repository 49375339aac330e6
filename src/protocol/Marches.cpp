/*
 * Judges marches by their plain numbers: the stage tells whether one has arrived, actiontype what
 * it does now, and oriActionType is compared with it. AppendedNumber stands apart and only
 * searches text.
 */
#include "protocol/Marches.h"

#include <cmath>

#include "engine/codecs/Text.h"

namespace Protocol {

namespace {

constexpr auto kStation = static_cast<uint32_t>(ActionType::AT_WORLDMAP_BESTATIONED);
constexpr auto kGarrison = static_cast<uint32_t>(ActionType::AT_WORLDMAP_GARRISON);

bool IsAttack(uint32_t type) {
  return type == static_cast<uint32_t>(ActionType::AT_WORLDMAP_ATTCK) ||
         type == static_cast<uint32_t>(ActionType::AT_WORLDMAP_MASS);
}

bool HasArrived(const ST_GlobalActionEntry_PB& march) {
  return march.stage == static_cast<uint32_t>(MapStageType::MST_WORKING);
}

bool Settles(const ST_GlobalActionEntry_PB& march) {
  return march.actiontype == kStation || march.actiontype == kGarrison;
}

}  // namespace

float AppendedNumber(std::string_view values, std::string_view key) {
  for (const std::string_view item : engine::Split(values, '|')) {
    const std::vector<std::string_view> parts = engine::Split(item, '=');
    // An unfit piece doesn't end the search: for the key "b", "b=1=2|b=3" gives 3, since the first
    // piece splits into three parts.
    if (parts.size() != 2 || parts[0] != key) continue;
    const auto number = engine::ReadNumber<float>(parts[1]);
    if (number && std::isfinite(*number)) return *number;
  }
  return 0;
}

bool IsAttacking(const ST_GlobalActionEntry_PB& march) {
  // A garrison whose oriActionType is AT_WORLDMAP_MASS still counts as attacking.
  return HasArrived(march) &&
         (IsAttack(march.actiontype) || (Settles(march) && IsAttack(march.oriActionType)));
}

bool HidesLine(const ST_GlobalActionEntry_PB& march) {
  // With differing types, as after an attack, the line stays.
  return HasArrived(march) && Settles(march) && march.oriActionType == march.actiontype;
}

}  // namespace Protocol
