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

float GatheringSpeed(const ST_GlobalActionEntry_PB& march) {
  constexpr std::string_view key = "collectspeed=";
  for (const std::string_view piece : engine::Split(march.appenddata, '|')) {
    if (!piece.starts_with(key)) continue;
    const auto speed = engine::ReadNumber<float>(piece.substr(key.size()));
    if (speed && std::isfinite(*speed)) return *speed;
  }
  return 0;
}

bool IsAttacking(const ST_GlobalActionEntry_PB& march) {
  return HasArrived(march) &&
         (IsAttack(march.actiontype) || (Settles(march) && IsAttack(march.oriActionType)));
}

bool HidesLine(const ST_GlobalActionEntry_PB& march) {
  return HasArrived(march) && Settles(march) && march.oriActionType == march.actiontype;
}

}  // namespace Protocol
