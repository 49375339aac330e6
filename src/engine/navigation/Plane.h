#pragma once

#include "engine/core/Math.h"

// Geometry in the plane.
namespace engine {

inline float Dot(Vector2 a, Vector2 b) {
  return a.x * b.x + a.y * b.y;
}
// Positive where b points to the left of a.
inline float Cross(Vector2 a, Vector2 b) {
  return a.x * b.y - a.y * b.x;
}
// A quarter turn to the left.
inline Vector2 Perpendicular(Vector2 vector) {
  return {-vector.y, vector.x};
}
// To the left, by the angle of this sine and cosine.
inline Vector2 Turned(Vector2 vector, float sine, float cosine) {
  return vector * cosine + Perpendicular(vector) * sine;
}
inline Vector2 NearestOnSegment(Vector2 point, Vector2 from, Vector2 to) {
  const Vector2 along = to - from;
  const float squared = Dot(along, along);
  return squared > 0 ? from + along * Clamp01(Dot(point - from, along) / squared) : from;
}

}  // namespace engine
