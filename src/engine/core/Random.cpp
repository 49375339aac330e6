/*
 * Draws from one Mersenne Twister, seeded at random until Seed is called.
 */
#include "engine/core/Random.h"

#include <random>
#include <utility>

namespace engine {

static std::mt19937& Generator() {
  static std::mt19937 generator{std::random_device()()};
  return generator;
}

void Random::Seed(uint32_t seed) {
  Generator().seed(seed);
}

int Random::Range(int low, int high) {
  if (low == high) return low;
  if (low > high) std::swap(low, high);
  // The distribution includes both ends, hence the 1: Range(3, 5) and Range(5, 3) both give 3 or
  // 4.
  return std::uniform_int_distribution(low, high - 1)(Generator());
}

float Random::Range(float low, float high) {
  const float fraction = static_cast<float>(Generator()()) / static_cast<float>(std::mt19937::max());
  return low + (high - low) * fraction;
}

}  // namespace engine
