#pragma once

#include "engine/scene/Behaviour.h"

// Takes taps on the small map of the world.
class LC_SmallWorldMapController : public engine::Behaviour {
  friend void Describe(engine::Class<LC_SmallWorldMapController>& type);
};
