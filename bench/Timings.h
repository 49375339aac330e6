#pragma once

#include <epoxy/gl.h>
#include <time.h>

#include <algorithm>
#include <utility>
#include <vector>

inline double Milliseconds(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

// The processor time of frames, in milliseconds.
struct Timings {
  std::vector<double> allThreads, mainThread;

  void Take(const auto& frame) {
    const double all = Milliseconds(CLOCK_PROCESS_CPUTIME_ID), main = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    frame();
    glFinish();
    allThreads.push_back(Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - all);
    mainThread.push_back(Milliseconds(CLOCK_THREAD_CPUTIME_ID) - main);
  }
};

inline double Median(std::vector<double> values) {
  std::ranges::sort(values);
  return values[values.size() / 2];
}

void WithoutDrawCalls(const auto& frame) {
  const auto plain = std::exchange(epoxy_glDrawElements, [](auto...) {});
  const auto instanced = std::exchange(epoxy_glDrawElementsInstanced, [](auto...) {});
  frame();
  epoxy_glDrawElements = plain;
  epoxy_glDrawElementsInstanced = instanced;
}
