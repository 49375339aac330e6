#pragma once

#include <array>

#include "engine/graphics/Frustum.h"

namespace engine {

class Camera;
class Light;

// The lights and the fog of one camera's picture, laid out like the shaders' uniform block of this name.
struct Lighting {
  static constexpr size_t maxPointLights = 4;

  // The brightest of the directional lights that reach most of the camera's layers, or null.
  static const Light* SunOf(const Camera& camera);
  // Without shadows.
  static Lighting Of(const Camera& camera, const Frustum& frustum);

  // Shaders read it from now on.
  void Bind() const;
  static bool ArePointLightsBound();

  Matrix4 toShadow;
  Vector4 view;
  Vector4 sunDirection;
  Vector4 sunColor;
  Vector4 ambientAbove;
  Vector4 ambientBelow;
  Vector4 fogColor;
  Vector4 fogRange{1, 0, 0, 0};
  std::array<Vector4, maxPointLights> pointPosition;
  std::array<Vector4, maxPointLights> pointColor;
};

}  // namespace engine
