#pragma once

#include "engine/core/Math.h"

// The fraction of a job that is done, from 0 to 1. One that takes no time is complete.
inline float JobProgress(float total, float left) {
  return total > 0 ? engine::Clamp01((total - left) / total) : 1;
}
