#pragma once

#include <memory>

#include "engine/core/Clock.h"

// A flag that says "asked, and not answered yet". Nobody tells of a request that is dropped or fails, so it
// clears itself once no answer is to be expected any more.
class PendingRequest {
 public:
  static constexpr float patience = 12;  // seconds; NW_NetworkManager gives an exchange up after 10

  void Begin() {
    until_ = engine::Clock::Real() + patience;
    isWatched_ = false;
  }
  // The same for a request whose callback keeps the result. That callback is dropped when the exchange fails,
  // and the flag clears at once.
  std::shared_ptr<void> Watch() {
    Begin();
    isWatched_ = true;
    const auto callback = std::make_shared<char>();
    callback_ = callback;
    return callback;
  }
  void End() { until_ = 0; }
  explicit operator bool() const {
    return engine::Clock::Real() < until_ && !(isWatched_ && callback_.expired());
  }
  // No answer has come in time. True until Begin or End.
  bool HasFailed() const { return until_ != 0 && !*this; }

 private:
  double until_ = 0;
  bool isWatched_ = false;
  std::weak_ptr<void> callback_;
};
