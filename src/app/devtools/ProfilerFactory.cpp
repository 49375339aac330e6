#include "app/devtools/ProfilerFactory.h"

#include <algorithm>

#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/core/OrderedMap.h"

using engine::Log;

static engine::OrderedMap<std::string, std::unique_ptr<StopwatchProfiler>> profilers;

StopwatchProfiler* ProfilerFactory::GetProfiler(const std::string& name) {
  if (DoNotProfile) return nullptr;
  std::unique_ptr<StopwatchProfiler>& profiler = profilers[name];
  if (!profiler) profiler = std::make_unique<StopwatchProfiler>(name);
  return profiler.get();
}

StopwatchProfiler* ProfilerFactory::GetAndStartProfiler(const std::string& name) {
  StopwatchProfiler* profiler = GetProfiler(name);
  if (profiler) profiler->Start();
  return profiler;
}

void ProfilerFactory::DumpProfilerInfo(float timeThresholdToLog, bool resetProfilers) {
  std::vector<StopwatchProfiler*> all;
  for (auto& [name, profiler] : profilers) {
    profiler->ForceStop();
    all.push_back(profiler.get());
  }
  std::ranges::stable_sort(all, {}, &StopwatchProfiler::ElapsedMilliseconds);
  double sum = 0;
  for (StopwatchProfiler* profiler : all) {
    const double self = profiler->ElapsedMillisecondsSelf();
    if (self < 0) Log::Warning("found negative value, check profiler code " + profiler->Name());
    sum += self;
    if (self > timeThresholdToLog && profiler->NumberOfCalls() > 0)
      Log::Info(engine::Format("Profiler {0} - Total: {1}ms | Self - {2}ms | Number of calls - {3}",
                               profiler->Name(), profiler->ElapsedMilliseconds(), engine::FixedText(self, 2),
                               profiler->NumberOfCalls()));
    if (resetProfilers) profiler->Reset();
  }
  if (sum > timeThresholdToLog) Log::Info(engine::Concat("Full stopwatch measured(ms): ", sum));
}
