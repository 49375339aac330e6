#pragma once

#include "engine/graphics/Camera.h"
#include "engine/graphics/Light.h"

namespace engine {

// What the sun sees, so that surfaces behind it lie in shadow.
struct ShadowMap {
  Matrix4 toMap;   // from the world: across from 0 to 1, and the depth likewise
  float step = 0;  // between its points, in the world

  // Draws it anew for what a camera sees within these bounds, and binds it for the shaders.
  static ShadowMap Draw(const Light& sun, const Camera& camera, const Bounds& seen, int resolution);
};

}  // namespace engine
