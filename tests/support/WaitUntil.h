#pragma once

#include <chrono>
#include <thread>

// For what other threads do. False after 10 seconds.
template <class Condition>
bool WaitUntil(const Condition& condition) {
  const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(10);
  while (!condition()) {
    if (std::chrono::steady_clock::now() > limit) return false;
    std::this_thread::yield();
  }
  return true;
}
