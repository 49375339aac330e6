#pragma once

#include "engine/core/Clock.h"

// A flag that says "asked, and not answered yet". Nobody tells of a request that is dropped or fails, so it
// clears itself once no answer is to be expected any more.
class PendingRequest {
 public:
  static constexpr float patience = 12;  // seconds; NW_NetworkManager gives an exchange up after 10

  void Begin() { until_ = engine::Clock::Real() + patience; }
  void End() { until_ = 0; }
  explicit operator bool() const { return engine::Clock::Real() < until_; }
  // No answer has come in time. True until Begin or End.
  bool HasFailed() const { return until_ != 0 && !*this; }

 private:
  float until_ = 0;
};
