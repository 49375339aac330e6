/*
 * Casts rays against the active colliders. Cast() and CastAll() both go through Visit(), which
 * normalizes the direction, filters by layer and hands on the hits; one keeps the nearest, the
 * other sorts them all. The script versions fill in omitted arguments with the same defaults as in
 * C++.
 */
#include "engine/physics/Physics.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/physics/Collider.h"

namespace engine {
namespace {

// Passes on the hit of each collider within the length, which `take` may shorten.
template <class Take>
void Visit(Ray ray, const float& length, uint32_t layers, Take take) {
  ray.direction = ray.direction.Normalized();
  for (Collider* collider : Collider::Active()) {
    // Masking with 31 keeps the shift within the 32 bits. With the default layers, layer 2 finds
    // its bit clear and is skipped.
    if (!(layers >> (collider->Owner()->Layer() & 31) & 1)) continue;
    if (const auto hit = collider->Cast(ray, length))
      take(RayHit{ray.At(hit->distance), hit->normal, hit->distance, collider->Owner(), collider});
  }
}

}  // namespace

std::optional<RayHit> Physics::Cast(const Ray& ray, float length, uint32_t layers) {
  std::optional<RayHit> nearest;
  // Visit() holds `length` by reference, so a hit at 8 limits the colliders after it to 8. At
  // equal distance the later one wins.
  Visit(ray, length, layers, [&](const RayHit& hit) {
    length = hit.distance;
    nearest = hit;
  });
  return nearest;
}

std::vector<RayHit> Physics::CastAll(const Ray& ray, float length, uint32_t layers) {
  std::vector<RayHit> hits;
  Visit(ray, length, layers, [&](const RayHit& hit) { hits.push_back(hit); });
  std::ranges::sort(hits, {}, &RayHit::distance);
  return hits;
}

void Describe(Class<RayHit>& type) {
  type.Scriptable()
      .Field<&RayHit::point>()
      .Field<&RayHit::normal>()
      .Field<&RayHit::distance>()
      .Field<&RayHit::object>()
      .Field<&RayHit::collider>();
}

void Describe(Class<Physics>& type) {
  using Length = std::optional<float>;
  using Layers = std::optional<uint32_t>;
  type.Scriptable()
      .Static<[](const Ray& ray, Length length, Layers layers) {
        return Physics::Cast(ray, length.value_or(Physics::unlimited),
                             layers.value_or(Physics::defaultLayers));
      }>("Cast")
      .Static<[](const Ray& ray, Length length, Layers layers) {
        return Physics::CastAll(ray, length.value_or(Physics::unlimited),
                                layers.value_or(Physics::defaultLayers));
      }>("CastAll");
}

}  // namespace engine
