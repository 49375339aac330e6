#pragma once

#include <array>
#include <cstdint>
#include <stdexcept>

// The words that all parts of the replayed battle share.

enum class EntityType : int32_t {
  Armor,
  Infantry,
  Plane,
  Tank,
  Wall,
  Trap_Armor,
  Trap_Infantry,
  Trap_Plane,
  Trap_Tank,
  Hero,
  UnKnown
};

inline constexpr EntityType unitKinds[] = {EntityType::Armor, EntityType::Infantry, EntityType::Plane,
                                           EntityType::Tank};
inline constexpr EntityType trapKinds[] = {EntityType::Trap_Armor, EntityType::Trap_Infantry,
                                           EntityType::Trap_Plane, EntityType::Trap_Tank};

constexpr bool IsUnit(EntityType type) {
  return type >= EntityType::Armor && type <= EntityType::Tank;
}
constexpr bool IsTrap(EntityType type) {
  return type >= EntityType::Trap_Armor && type <= EntityType::Trap_Tank;
}
// That of the enumerator.
const char* NameOf(EntityType type);

// Of four figures, the one that belongs to a kind of unit or trap. Throws for any other kind.
template <class T>
T& OfKind(EntityType type, T& armor, T& infantry, T& plane, T& tank) {
  using enum EntityType;
  if (type == Armor || type == Trap_Armor) return armor;
  if (type == Infantry || type == Trap_Infantry) return infantry;
  if (type == Plane || type == Trap_Plane) return plane;
  if (type == Tank || type == Trap_Tank) return tank;
  throw std::invalid_argument("neither a unit nor a trap");
}

// Many operations take the side as a flag `isAtk`.
enum class TeamType : int32_t { Team_Atk, Team_Def };

constexpr TeamType TeamOf(bool isAtk) {
  return isAtk ? TeamType::Team_Atk : TeamType::Team_Def;
}

// Of groups, units, traps and heroes.
enum class State : int32_t { State_Idle, State_Run, State_Attack, State_Death };

// The clips of units and traps, numbered as the states that they show.
enum class AnimationEnum : int32_t { idle, run, attack, die };

// The ground units from front to back; planes come last.
enum class FormationType : int32_t {
  Armor_Infantry_Tank = 1,
  Armor_Tank_InFantry,
  Infantry_Armor_Tank,
  Infantry_Tank_Armor,
  Tank_Armor_Infantry,
  Tank_Infantry_Armor
};

enum class BulletType : int32_t {
  Armor_ToSky,
  Armor_ToLand,  // flies on an arc
  Infantry,
  Plane_ToLand,
  Tank,
  Trap_Armor,
  Trap_Infantry,
  Trap_Plane,
  Trap_Tank,
  Plane_ToSky,
  MAX  // their number
};

inline constexpr size_t heroSlots = 3;  // of each side

// Of three figures, the one that belongs to a hero's slot. Throws for any other slot.
template <class T>
T& OfSlot(size_t slot, T& first, T& second, T& third) {
  return *std::array{&first, &second, &third}.at(slot);
}
