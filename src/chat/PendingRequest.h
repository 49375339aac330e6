#pragma once

#include "engine/core/Clock.h"

// A flag that says "asked already". The transport doesn't tell of a request that it drops or that fails, so
// the flag clears itself once no answer can come any more.
class PendingRequest {
 public:
  static constexpr float patience = 12;  // seconds; an exchange is given up after 10

  void Begin() { until_ = engine::Clock::Real() + patience; }
  void End() { until_ = 0; }
  explicit operator bool() const { return engine::Clock::Real() < until_; }

 private:
  float until_ = 0;
};
