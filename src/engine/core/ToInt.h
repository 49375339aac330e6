#pragma once

#include <algorithm>
#include <cstdint>

namespace engine {

// Without its fraction. What is too large becomes the limit, and what is no number 0, as scripts may give
// both.
inline int32_t ToInt(double number, int32_t limit = INT32_MAX) {
  return number == number ? static_cast<int32_t>(std::clamp<double>(number, -limit, limit)) : 0;
}

}  // namespace engine
