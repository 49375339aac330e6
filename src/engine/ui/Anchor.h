#pragma once

namespace engine {

// Where something stands in a wider area.
enum class Anchor {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight
};

// The fraction of the spare room to the left of it, and above it.
inline float FractionLeft(Anchor anchor) {
  return static_cast<float>(static_cast<int>(anchor) % 3) / 2;
}
inline float FractionAbove(Anchor anchor) {
  return static_cast<float>(static_cast<int>(anchor) / 3) / 2;
}

}  // namespace engine
