#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Marks what stands in the way of units while it is enabled.
class Obstacle : public Component {};
void Describe(Class<Obstacle>& type);

}  // namespace engine
