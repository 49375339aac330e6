#pragma once

#include <algorithm>
#include <cstdint>

// A count of a report, which has no limit there.
inline int32_t CappedCount(uint64_t count) {
  return static_cast<int32_t>(std::min<uint64_t>(count, INT32_MAX));
}
