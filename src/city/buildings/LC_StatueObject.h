#pragma once

#include "city/buildings/LC_Building_Base.h"

// A statue that the player has put up in the city.
class LC_StatueObject : public LC_Building_Base {
  friend void Describe(engine::Class<LC_StatueObject>& type);
};
