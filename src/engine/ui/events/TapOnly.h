#pragma once

#include "engine/scene/Component.h"

namespace engine {

// On a widget that floats over the world: it takes taps, but a drag or pinch that begins on it is the
// world's.
class TapOnly : public Component {};
void Describe(Class<TapOnly>& type);

}  // namespace engine
