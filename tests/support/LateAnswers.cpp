#include "support/LateAnswers.h"

#include "engine/core/BackgroundWork.h"
#include "engine/core/Clock.h"

using engine::BackgroundWork;

void LateAnswers::SendDue() {
  SendUpTo(engine::WallClock::UtcMilliseconds());
}

void LateAnswers::SendUpTo(int64_t time) {
  for (std::unique_lock lock(mutex_); !held_.empty() && held_.begin()->first <= time; lock.lock()) {
    BackgroundWork::Begin();
    held_.extract(held_.begin()).mapped().set_value();
    lock.unlock();
    BackgroundWork::WaitUntilIdle();
  }
}

// Frames wait for all requests, so this one doesn't count meanwhile.
bool LateAnswers::Hold(int64_t until) {
  constexpr size_t most = 4;  // the server needs threads for the other requests
  std::unique_lock lock(mutex_);
  if (held_.size() == most) return false;
  const std::future<void> sent = held_.emplace(until, std::promise<void>())->second.get_future();
  BackgroundWork::End();
  lock.unlock();
  sent.wait();
  return true;
}
