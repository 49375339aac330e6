#pragma once

#include <cstdint>
#include <iterator>
#include <random>

// Random numbers of its own: the game's generator stays as it is.
class Dice {
 public:
  explicit Dice(uint64_t seed) : engine_(seed) {}

  size_t Below(size_t count) { return engine_() % count; }
  bool OneIn(size_t count) { return Below(count) == 0; }
  float Between(float low, float high) { return std::uniform_real_distribution(low, high)(engine_); }
  const auto& OneOf(const auto& list) { return list[Below(std::size(list))]; }

 private:
  std::mt19937_64 engine_;
};
