#pragma once

#include "engine/core/Math.h"
#include "engine/core/Random.h"

// A point of the disc around the origin; all are equally likely.
inline engine::Vector2 RandomInDisc(float radius) {
  const float angle = engine::Random::Range(0.0f, 360.0f) * engine::degreesToRadians;
  return engine::Vector2{std::cos(angle), std::sin(angle)} * (radius * std::sqrt(engine::Random::Fraction()));
}
