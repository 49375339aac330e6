#pragma once

#include <cstdint>

namespace engine {

// The one generator of the main thread. Jobs get numbers drawn beforehand.
struct Random {
  static void Seed(uint32_t seed);
  // From low up to, not including, high; equal ends give that value.
  static int Range(int low, int high);
  // Both ends included.
  static float Range(float low, float high);
  static float Fraction() { return Range(0.0f, 1.0f); }
};

}  // namespace engine
