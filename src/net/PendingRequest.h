#pragma once

#include <algorithm>
#include <memory>

#include "engine/core/Clock.h"

// A flag that says "asked, and not answered yet". Nobody tells of a request that is dropped or fails, so it
// clears itself once no answer is to be expected any more. A copy stands for the same request, whatever the
// original begins later.
class PendingRequest {
 public:
  static constexpr float patience = 12;  // seconds; NW_NetworkManager gives an exchange up after 10
  // Seconds after which the news tell whether the server has done something although its answer was lost.
  static constexpr float untilNews = 3;

  void Begin() { until_ = std::make_shared<double>(engine::Clock::Real() + patience); }
  // The same for a request whose callback keeps the result. That callback is dropped when the exchange fails,
  // and the flag clears then, or that many seconds later.
  std::shared_ptr<void> Watch(float delay = 0) {
    Begin();
    const auto onDropped = [until = until_, delay](void*) {
      *until = std::min(*until, engine::Clock::Real() + delay);
    };
    return {until_.get(), onDropped};
  }
  void End() { *until_ = 0; }
  explicit operator bool() const { return engine::Clock::Real() < *until_; }
  // No answer has come in time. True until Begin or End.
  bool HasFailed() const { return *until_ != 0 && !*this; }

 private:
  std::shared_ptr<double> until_ = std::make_shared<double>(0);
};
