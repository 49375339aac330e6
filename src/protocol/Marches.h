#pragma once

#include "protocol/March.h"

// What the client takes from marches and city jobs beside their times.
namespace Protocol {

// A parameter by its place; 0 where the list is too short.
template <class T>
T Detail(const std::vector<T>& details, size_t place) {
  return place < details.size() ? details[place] : 0;
}

// The side of the footprint at either end of a march, in tiles; 0 for none.
inline int32_t Side(const std::shared_ptr<ST_Vector2Int_PB>& scope) {
  return scope ? scope->X : 0;
}
// The number under a key in a march's appended values, "a=1|b=2"; 0 without one.
float AppendedNumber(std::string_view values, std::string_view key);

bool IsAttacking(const ST_GlobalActionEntry_PB& march);
// Troops that have settled where they went show no line.
bool HidesLine(const ST_GlobalActionEntry_PB& march);

}  // namespace Protocol
