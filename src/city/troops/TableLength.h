#pragma once

#include <cstdint>

// The table of units counts lengths and scales in ten-thousandths.
constexpr float TableLength(int32_t cell) {
  return static_cast<float>(cell) / 10000;
}
