#pragma once

#include "engine/scene/Behaviour.h"

// A building on the globe, which stands for a city of the world map.
class LC_Earth_Building_Base : public engine::Behaviour {
 public:
  // On the server that the player looks at; a tile near the middle when the map has no such city.
  int32_t GetTileID() const;

  int32_t m_iWorldEntryID = 0, m_iWorldEntryLevel = 0;

 private:
  friend void Describe(engine::Class<LC_Earth_Building_Base>& type);
};
