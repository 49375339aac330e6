#pragma once

#include <cstdint>

#include "protocol/March.h"
#include "protocol/Unit.h"
#include "protocol/World.h"

// Groups within the enumerations. Messages and tables carry their values as plain numbers.
namespace Protocol {

// Whether a value lies between the two markers of a group; the markers themselves don't belong to it.
template <class E>
constexpr bool IsBetween(int64_t value, E begin, E end) {
  return value > static_cast<int64_t>(begin) && value < static_cast<int64_t>(end);
}

constexpr bool IsBuilding(int64_t type) {
  return IsBetween(type, ActionType::AT_BUILD_BEGIN, ActionType::AT_BUILD_END);
}

constexpr bool IsTroop(int64_t type) {
  return IsBetween(type, UnitType::UT_NORMAL_BEGIN, UnitType::UT_NORMAL_END);
}
constexpr bool IsTrap(int64_t type) {
  return IsBetween(type, UnitType::UT_PITFALL_BEGIN, UnitType::UT_PITFALL_END);
}

constexpr bool IsMine(int64_t type) {
  return IsBetween(type, WorldEntryType::WET_MINE_START, WorldEntryType::WET_MINE_END);
}
constexpr bool IsMonster(int64_t type) {
  return type == static_cast<int64_t>(WorldEntryType::WET_WILDMONSTER) ||
         type == static_cast<int64_t>(WorldEntryType::WET_MUTIWILDMONSTER);
}
constexpr bool IsWarCity(int64_t type) {
  return IsBetween(type, WorldEntryType::WET_FORT, WorldEntryType::WET_BIG_MIRACLE);
}

}  // namespace Protocol
