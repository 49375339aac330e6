#pragma once

#include "engine/ui/UiPart.h"

namespace engine {

// On a widget that floats over the world: it takes taps, but a drag or pinch that begins on it is the
// world's.
class TapOnly : public UiPart {
  void Join(UiNode& node) override;
};
void Describe(Class<TapOnly>& type);

}  // namespace engine
