#pragma once

#include <span>

#include "engine/core/Math.h"

namespace engine {

// A half-plane of velocities: those with Dot(velocity, normal) >= offset. The normal has length 1.
struct VelocityLimit {
  Vector2 normal;
  float offset = 0;
};

// The velocity nearest to the preferred one that is no faster than `maxSpeed` and keeps all limits. Where
// none does, the limits from `firmCount` on give way, all by the same least amount; the first ones must allow
// standing still.
Vector2 NearestAllowedVelocity(Vector2 preferred, float maxSpeed, std::span<const VelocityLimit> limits,
                               size_t firmCount);

}  // namespace engine
