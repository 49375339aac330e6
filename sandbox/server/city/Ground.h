#pragma once

#include "server/city/City.h"

// Requests name a tile by one number: its column plus so many for each row.
constexpr uint32_t cityColumns = 200;

// Whether the building lies within the yard, and shares no tile with another, a statue or an event.
bool StandsFree(City& city, World& world, const City::Building& building);
