#pragma once

#include "engine/scene/Component.h"

namespace engine {

// While it is enabled, drags and pinches reach the touch camera on its object.
class TouchInput : public Component {
 public:
  // How far a finger moves before the camera is dragged, as a fraction of the screen's shorter side. The
  // recogniser's own threshold holds where it is larger.
  float dragThreshold = 0.01f;
};
void Describe(Class<TouchInput>& type);

}  // namespace engine
