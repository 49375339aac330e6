/*
 * Keeps one list of named operations to call on behaviours at a set clock time, once or
 * repeatedly. Add appends an entry, Cancel and a finished single call empty its behaviour
 * reference, and RunDue makes the due calls before it sweeps out the emptied entries.
 */
#include "engine/scene/TimedCalls.h"

#include <algorithm>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Behaviour.h"

namespace engine {
namespace {

struct TimedCall {
  Ref<Behaviour> behaviour;  // none: it is over
  std::string operation;
  double due;
  float period;  // 0: once

  // An empty name matches every operation of the behaviour.
  bool Is(const Behaviour& of, std::string_view name) const {
    return behaviour == &of && (name.empty() || operation == name);
  }
};
std::vector<TimedCall> calls;  // in the order in which they were asked for

const ClassInfo::Method* Find(const Behaviour& behaviour, std::string_view operation) {
  const ClassInfo* type = ClassInfo::Of(behaviour);
  return type ? type->FindMethod(operation) : nullptr;
}

}  // namespace

void TimedCalls::Add(Behaviour& behaviour, std::string operation, float seconds, float period) {
  if (!Find(behaviour, operation)) return Log::Error(behaviour.Label() + " has no operation " + operation);
  calls.push_back({&behaviour, std::move(operation), Clock::Now() + seconds, period});
}

void TimedCalls::Cancel(const Behaviour& behaviour, std::string_view operation) {
  for (TimedCall& call : calls)
    if (call.Is(behaviour, operation)) call.behaviour = nullptr;
}

bool TimedCalls::IsPending(const Behaviour& behaviour, std::string_view operation) {
  return std::ranges::any_of(calls, [&](const TimedCall& call) { return call.Is(behaviour, operation); });
}

void TimedCalls::RunDue() {
  for (size_t i = 0, count = calls.size(); i < count; ++i) {  // those asked for meanwhile wait
    // A copy, since the operation may add calls and so move the vector's storage.
    const TimedCall call = calls[i];
    if (!call.behaviour || Clock::Now() < call.due) continue;
    // Updated before the call, so that a Cancel from within it holds. The period counts from the
    // due time: due at 1.0 every 0.5 but run at 2.2, it is next due at 1.5 and catches up by one
    // call per pass.
    if (call.period > 0)
      calls[i].due += call.period;
    else
      calls[i].behaviour = nullptr;
    Guarded(*call.behaviour, [&] { Find(*call.behaviour, call.operation)->call(call.behaviour.Get(), {}); });
  }
  std::erase_if(calls, [](const TimedCall& call) { return !call.behaviour; });
}

}  // namespace engine
