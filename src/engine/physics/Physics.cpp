#include "engine/physics/Physics.h"

#include <algorithm>

#include "engine/physics/Collider.h"

namespace engine {
namespace {

// Passes on the hit of each collider within the length, which `take` may shorten.
template <class Take>
void Visit(Ray ray, const float& length, uint32_t layers, Take take) {
  ray.direction = ray.direction.Normalized();
  for (Collider* collider : Collider::Active()) {
    if (!(layers >> collider->Owner()->Layer() & 1)) continue;
    if (const auto hit = collider->Cast(ray, length))
      take(RayHit{ray.At(hit->distance), hit->normal, hit->distance, collider->Owner(), collider});
  }
}

}  // namespace

std::optional<RayHit> Physics::Cast(const Ray& ray, float length, uint32_t layers) {
  std::optional<RayHit> nearest;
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

}  // namespace engine
