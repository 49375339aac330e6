#include "app/devtools/StopwatchProfiler.h"

void StopwatchProfiler::Start() {
  if (ProfilerStack.empty() || ProfilerStack.back() != this) ProfilerStack.push_back(this);
  if (nestingLevel == 0) runningSince = Clock::now();
  ++nestingLevel;
  ++numberOfCalls;
}

void StopwatchProfiler::Stop() {
  if (nestingLevel == 1) {
    Halt();
    if (!ProfilerStack.empty() && ProfilerStack.back() == this) ProfilerStack.pop_back();
    if (!ProfilerStack.empty())
      ProfilerStack.back()->childrenElapsedMilliseconds += ElapsedMilliseconds() - lastElapsedMilliseconds;
    lastElapsedMilliseconds = ElapsedMilliseconds();
  }
  --nestingLevel;
}

void StopwatchProfiler::ForceStop() {
  Halt();
  nestingLevel = 0;
}

void StopwatchProfiler::Reset() {
  runningSince.reset();
  elapsedBefore = {};
  childrenElapsedMilliseconds = lastElapsedMilliseconds = 0;
  numberOfCalls = nestingLevel = 0;
}

double StopwatchProfiler::ElapsedMilliseconds() const {
  const Clock::duration elapsed =
      elapsedBefore + (runningSince ? Clock::now() - *runningSince : Clock::duration());
  return std::chrono::duration<double, std::milli>(elapsed).count();
}

void StopwatchProfiler::Halt() {
  if (runningSince) elapsedBefore += Clock::now() - *runningSince;
  runningSince.reset();
}
