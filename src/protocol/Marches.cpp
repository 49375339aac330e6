#include "protocol/Marches.h"

#include <algorithm>

#include "protocol/KeyedNumber.h"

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

std::array<uint32_t, 3> Heroes(const ST_GlobalActionEntry_PB& march) {
  std::array<uint32_t, 3> heroes{};
  std::copy_n(march.heroIDList.begin(), std::min(march.heroIDList.size(), heroes.size()), heroes.begin());
  return heroes;
}

float ToMiddle(const std::shared_ptr<ST_Vector2Int_PB>& scope) {
  return scope && scope->X != 0 ? static_cast<float>(scope->X) / 2 : 0.5f;
}

float GatheringSpeed(const ST_GlobalActionEntry_PB& march) {
  return KeyedNumber<float>(march.appenddata, '|', "collectspeed").value_or(0);
}

bool IsAttacking(const ST_GlobalActionEntry_PB& march) {
  return HasArrived(march) &&
         (IsAttack(march.actiontype) || (Settles(march) && IsAttack(march.oriActionType)));
}

bool HidesLine(const ST_GlobalActionEntry_PB& march) {
  return HasArrived(march) && Settles(march) && march.oriActionType == march.actiontype;
}

}  // namespace Protocol
