/*
 * Measures a frame that is given as a callable: its processor time, or the instanced calls and
 * triangles it draws. To mute or count draw calls, libepoxy's global function pointers are
 * exchanged just for the length of the frame.
 */
#pragma once

#include <epoxy/gl.h>
#include <time.h>

#include <algorithm>
#include <tuple>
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
    // Waits for the GL, so that processor time spent on this frame's commands still counts towards
    // it.
    glFinish();
    allThreads.push_back(Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - all);
    mainThread.push_back(Milliseconds(CLOCK_THREAD_CPUTIME_ID) - main);
  }
};

inline double Median(std::vector<double> values) {
  std::ranges::sort(values);
  // Needs at least one value; of an even count it takes the upper middle, index 2 of 4.
  return values[values.size() / 2];
}

void WithoutDrawCalls(const auto& frame) {
  const auto plain = std::exchange(epoxy_glDrawElements, [](auto...) {});
  const auto instanced = std::exchange(epoxy_glDrawElementsInstanced, [](auto...) {});
  frame();
  epoxy_glDrawElements = plain;
  epoxy_glDrawElementsInstanced = instanced;
}

// What a frame draws of meshes.
struct Drawn {
  double calls = 0, triangles = 0;
};
Drawn CountDrawn(const auto& frame) {
  static Drawn drawn;
  // Static, like the sum above, because only a lambda without captures converts to a function
  // pointer.
  static const auto draw = epoxy_glDrawElementsInstanced;
  drawn = {};
  const auto plain = std::exchange(epoxy_glDrawElementsInstanced, [](auto mode, auto count, auto... rest) {
    // The last argument is the instance count: 36 indices drawn 10 times add 12 * 10 = 120
    // triangles.
    const auto times = std::get<sizeof...(rest) - 1>(std::tuple(rest...));
    ++drawn.calls;
    drawn.triangles += double(count) / 3 * times;
    draw(mode, count, rest...);
  });
  frame();
  epoxy_glDrawElementsInstanced = plain;
  return drawn;
}
