#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Object.h"

namespace engine {

class Collider;
class SceneObject;

struct RayHit {
  Vector3 point;
  Vector3 normal;
  float distance = 0;
  Ref<SceneObject> object;
  Ref<Collider> collider;
};
void Describe(Class<RayHit>& type);

// Rays against colliders, where their transforms are at the call. A ray hits front sides only: not the shape
// that it starts in.
class Physics {
 public:
  static constexpr int skippedLayer = 2;
  static constexpr uint32_t defaultLayers = ~(1u << skippedLayer);  // a bit for each layer
  static constexpr float unlimited = std::numeric_limits<float>::infinity();

  static std::optional<RayHit> Cast(const Ray& ray, float length = unlimited,
                                    uint32_t layers = defaultLayers);
  // One hit for each collider, the nearest first.
  static std::vector<RayHit> CastAll(const Ray& ray, float length = unlimited,
                                     uint32_t layers = defaultLayers);
};
void Describe(Class<Physics>& type);

}  // namespace engine
