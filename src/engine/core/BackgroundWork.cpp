/*
 * Keeps one atomic count of unfinished work; whoever brings it to zero wakes the threads that
 * wait.
 */
#include "engine/core/BackgroundWork.h"

#include <atomic>

namespace engine {

static std::atomic<int> running = 0;

void BackgroundWork::Begin() {
  ++running;
}

void BackgroundWork::End() {
  if (--running == 0) running.notify_all();
}

void BackgroundWork::WaitUntilIdle() {
  for (int count; (count = running) > 0;) running.wait(count);
}

}  // namespace engine
