#pragma once

#include <cstdint>

#include "protocol/City.h"
#include "protocol/March.h"
#include "protocol/Task.h"

// How long city jobs, marches and awards last, in whole seconds of server time.
// Nothing here wraps around: a time left is never below 0, an end never before its start.
namespace Protocol {

uint64_t Later(uint64_t time, uint64_t seconds);
uint64_t SecondsUntil(uint64_t time, uint64_t now);

uint64_t EndTime(const ST_LocalActionEntry_PB& job);
int32_t TimeLeft(const ST_LocalActionEntry_PB& job, uint64_t now);
// From 0 to 1; it starts above 0 when speed-ups have cut the job already.
float Progress(const ST_LocalActionEntry_PB& job, uint64_t now);

// A march counts its current stage, and may still show time left when it has finished.
uint64_t EndTime(const ST_GlobalActionEntry_PB& march);
int32_t TimeLeft(const ST_GlobalActionEntry_PB& march, uint64_t now);
float Progress(const ST_GlobalActionEntry_PB& march, uint64_t now);
inline bool HasFinished(const ST_GlobalActionEntry_PB& march, uint64_t now) {
  return now > EndTime(march);
}

// What speed-ups have cut from a job or march.
template <class M>
uint64_t SpeedUpTime(const M& action) {
  return SecondsUntil(action.totaltime, action.remaintime);
}

// The main city's event: its reward can be taken from then on.
inline uint64_t ExecutionEnd(const ST_MainCityEvent_PB& event) {
  return Later(event.eventExecuteStartTime, event.eventExecuteTotalTime);
}

}  // namespace Protocol
