#pragma once

#include <cstdint>

// A rectangle of tiles, in a city or in the world.
struct Area {
  int64_t x, y, width, height;

  bool Overlaps(const Area& other) const {
    return x < other.x + other.width && other.x < x + width && y < other.y + other.height &&
           other.y < y + height;
  }
  Area Grown(int64_t margin) const {
    return {x - margin, y - margin, width + 2 * margin, height + 2 * margin};
  }
};
