/*
 * Keeps the game's time in a single state that Advance moves on once per call and the getters
 * merely read, so scaled time, deltas and frame count hold still in between. Begin starts that
 * state anew. The simulated UTC time lies outside it: it survives Begin, yet moves with the same
 * Advance. Calendar fields and zone offsets both come from one conversion to local time.
 */
#include "engine/core/Clock.h"

#include <atomic>
#include <chrono>
#include <cmath>
#include <ctime>

#include "engine/core/Class.h"

namespace engine {
namespace {

using Steady = std::chrono::steady_clock;

struct State {
  double now = 0;
  double real = 0;  // as far as the frames tell
  float delta = 0, unscaledDelta = 0, scale = 1;
  int frame = 0, targetRate = 0;
  Steady::time_point start = Steady::now();
  bool followFrames = false;
};
State state;

std::atomic<int64_t> simulatedUtcMilliseconds = 0;  // 0: the system tells the time

std::tm Broken(int64_t utcSeconds) {
  const std::time_t time = utcSeconds;
  std::tm broken{};
  localtime_r(&time, &broken);
  return broken;
}

}  // namespace

double Clock::Now() {
  return state.now;
}
float Clock::Delta() {
  return state.delta;
}
float Clock::UnscaledDelta() {
  return state.unscaledDelta;
}
int Clock::Frame() {
  return state.frame;
}
float Clock::Scale() {
  return state.scale;
}
void Clock::SetScale(float scale) {
  // Written as a negation so that NaN, for which every comparison is false, throws as well.
  // Negative scales become 0.
  if (!(scale <= 100)) throw ValueError("time can pass 100 times as fast at most");
  state.scale = scale < 0 ? 0 : scale;
}
int Clock::TargetRate() {
  return state.targetRate;
}
void Clock::SetTargetRate(int framesPerSecond) {
  state.targetRate = framesPerSecond;
}

double Clock::Real() {
  if (state.followFrames) return state.real;
  return std::chrono::duration<double>(Steady::now() - state.start).count();
}

void Clock::LetRealTimeFollowFrames(bool follow) {
  state.followFrames = follow;
}

void Clock::Begin() {
  const bool followFrames = state.followFrames;
  // The member initializers run again, so the scale returns to 1, the target rate to 0, and the
  // start to the present moment. Only the choice of real time is carried over.
  state = {};
  state.followFrames = followFrames;
}

void Clock::Advance(float unscaledDelta) {
  ++state.frame;
  state.unscaledDelta = unscaledDelta;
  // The scale is applied here alone: a SetScale during a frame changes Delta() from the next
  // Advance on.
  state.delta = unscaledDelta * state.scale;
  state.now += state.delta;
  state.real += unscaledDelta;
  // Each step is rounded to whole milliseconds: a frame of 1/60 s adds 17, so 60 of them add 1020.
  if (simulatedUtcMilliseconds) simulatedUtcMilliseconds += std::llround(unscaledDelta * 1000.0);
}

Stopwatch::Stopwatch() : start_(Steady::now().time_since_epoch().count()) {}

int64_t Stopwatch::Milliseconds() const {
  const Steady::duration passed(Steady::now().time_since_epoch().count() - start_);
  // Cuts off fractions: 1.9 ms count as 1.
  return std::chrono::duration_cast<std::chrono::milliseconds>(passed).count();
}

void WallClock::Simulate(std::optional<int64_t> utcMilliseconds) {
  simulatedUtcMilliseconds = utcMilliseconds.value_or(0);
}

int64_t WallClock::UtcMilliseconds() {
  // Read once, so that the value tested is the value returned.
  if (const int64_t simulated = simulatedUtcMilliseconds) return simulated;
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}

LocalTime WallClock::At(int64_t utcSeconds) {
  const std::tm time = Broken(utcSeconds);
  // tm counts years from 1900 and months from 0: 124 and 0 become 2024 and 1.
  return {time.tm_year + 1900, time.tm_mon + 1, time.tm_mday, time.tm_hour,
          time.tm_min,         time.tm_sec,     time.tm_wday};
}

int WallClock::OffsetSeconds(int64_t utcSeconds) {
  return static_cast<int>(Broken(utcSeconds).tm_gmtoff);
}

void Describe(Class<LocalTime>& type) {
  using T = LocalTime;
  type.Field<&T::year>()
      .Field<&T::month>()
      .Field<&T::day>()
      .Field<&T::hour>()
      .Field<&T::minute>()
      .Field<&T::second>()
      .Field<&T::weekday>();
}

void Describe(Class<Clock>& type) {
  type.Scriptable()
      .StaticProperty<&Clock::Now>()
      .StaticProperty<&Clock::Delta>()
      .StaticProperty<&Clock::UnscaledDelta>()
      .StaticProperty<&Clock::Frame>()
      .StaticProperty<&Clock::Real>()
      .StaticProperty<&Clock::Scale, &Clock::SetScale>()
      .StaticProperty<&Clock::TargetRate, &Clock::SetTargetRate>();
}

}  // namespace engine
