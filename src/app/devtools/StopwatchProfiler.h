#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <vector>

// Real time spent in a step of the program, with and without what other profilers measured inside it.
class StopwatchProfiler {
 public:
  explicit StopwatchProfiler(std::string name) : stopName(std::move(name)) {}
  virtual ~StopwatchProfiler() = default;

  // May be nested; the outermost span counts.
  void Start();
  void Stop();
  void ForceStop();
  void Reset();
  virtual void Dispose() { Stop(); }

  const std::string& Name() const { return stopName; }
  double ElapsedMilliseconds() const;
  double ElapsedMillisecondsSelf() const { return ElapsedMilliseconds() - childrenElapsedMilliseconds; }
  int NumberOfCalls() const { return numberOfCalls; }

 private:
  using Clock = std::chrono::steady_clock;

  void Halt();

  static inline std::vector<StopwatchProfiler*> ProfilerStack;  // those running, the innermost last

  std::string stopName;
  std::optional<Clock::time_point> runningSince;
  Clock::duration elapsedBefore{};
  int nestingLevel = 0;
  double childrenElapsedMilliseconds = 0;
  double lastElapsedMilliseconds = 0;  // at the last outermost stop
  int numberOfCalls = 0;
};
