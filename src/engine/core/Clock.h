#pragma once

#include <cstdint>
#include <optional>

#include "engine/core/ClassFwd.h"

namespace engine {

// The time of the game. Everything but Real() stands still within a frame.
class Clock {
 public:
  // Scaled seconds since the start, and those of the last frame.
  static double Now();
  static float Delta();
  static float UnscaledDelta();
  // Frames begun since the start.
  static int Frame();

  // 0 pauses waits, timed calls, tweens, fixed steps, animators and particles.
  static float Scale();
  static void SetScale(float scale);

  // Frames a second that the program aims at; 0 = the display's refresh rate.
  static int TargetRate();
  static void SetTargetRate(int framesPerSecond);

  // Unscaled seconds since the start, current at every read.
  static double Real();
  // For tests: real time moves with the frames alone.
  static void LetRealTimeFollowFrames(bool follow);

 private:
  friend class App;
  static void Begin();
  static void Advance(float unscaledDelta);
};
void Describe(Class<Clock>& type);

// Measures real milliseconds.
class Stopwatch {
 public:
  Stopwatch();
  int64_t Milliseconds() const;

 private:
  int64_t start_;
};

// Calendar time, from the system's time zone.
struct LocalTime {
  int year = 0, month = 0, day = 0;  // 1 to 12, 1 to 31
  int hour = 0, minute = 0, second = 0;
  int weekday = 0;  // 0 = Sunday
};
void Describe(Class<LocalTime>& type);

struct WallClock {
  static int64_t UtcMilliseconds();
  // For tests: it is that time now, and only frames move it on. None gives the system's time back.
  static void Simulate(std::optional<int64_t> utcMilliseconds);
  // With the daylight saving of that instant.
  static LocalTime At(int64_t utcSeconds);
  static int OffsetSeconds(int64_t utcSeconds);
};

}  // namespace engine
