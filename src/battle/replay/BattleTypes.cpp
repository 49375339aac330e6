#include "battle/replay/BattleTypes.h"

#include <iterator>

const char* NameOf(EntityType type) {
  static constexpr const char* names[] = {"Armor",      "Infantry",      "Plane",      "Tank",      "Wall",
                                          "Trap_Armor", "Trap_Infantry", "Trap_Plane", "Trap_Tank", "Hero"};
  const auto index = static_cast<size_t>(type);
  return index < std::size(names) ? names[index] : "UnKnown";
}
