#pragma once

#include <string>

#include "app/devtools/StopwatchProfiler.h"

// The profilers by name. They are switched off, and null, unless a developer clears the flag.
struct ProfilerFactory {
  static StopwatchProfiler* GetProfiler(const std::string& name);
  static StopwatchProfiler* GetAndStartProfiler(const std::string& name);
  // Writes those above a number of milliseconds to the log, the shortest first.
  static void DumpProfilerInfo(float timeThresholdToLog, bool resetProfilers);

  static void BeginSample(const std::string&) {}
  static void EndSample() {}

  static inline bool DoNotProfile = true;
};

// Times a block, while the developers' profilers are switched on.
class ProfilerScope {
 public:
  explicit ProfilerScope(const std::string& name) : profiler_(ProfilerFactory::GetAndStartProfiler(name)) {}
  ~ProfilerScope() {
    if (profiler_) profiler_->Stop();
  }

 private:
  StopwatchProfiler* profiler_;
};
