/*
 * Works out ends, times left and progress from a start and a length. Lengths are first capped to
 * 32 bits and then added by Later, which stops at the largest time. Jobs count down to their
 * EndTime; marches count down remaintime alone.
 */
#include "protocol/Times.h"

#include <algorithm>
#include <limits>

namespace Protocol {

namespace {

// Lengths are shown and counted as signed 32-bit numbers.
int32_t Seconds(uint64_t seconds) {
  return static_cast<int32_t>(std::min<uint64_t>(seconds, std::numeric_limits<int32_t>::max()));
}

template <class M>
uint64_t End(const M& action) {
  // The total limits what remains: a start of 1000 with 90 remaining of 60 in total ends at 1060.
  return Later(action.starttime, std::min<uint64_t>(Seconds(action.remaintime), action.totaltime));
}

}  // namespace

uint64_t Later(uint64_t time, uint64_t seconds) {
  // Compared before adding, because the sum itself would already have wrapped.
  return seconds > std::numeric_limits<uint64_t>::max() - time ? std::numeric_limits<uint64_t>::max()
                                                               : time + seconds;
}

uint64_t SecondsUntil(uint64_t time, uint64_t now) {
  return time > now ? time - now : 0;
}

uint64_t EndTime(const ST_LocalActionEntry_PB& job) {
  return End(job);
}

int32_t TimeLeft(const ST_LocalActionEntry_PB& job, uint64_t now) {
  return Seconds(SecondsUntil(EndTime(job), now));
}

float Progress(const ST_LocalActionEntry_PB& job, uint64_t now) {
  // A job without length counts as finished, which also keeps the division below from meeting 0.
  if (job.totaltime == 0) return 1;
  const auto total = static_cast<double>(job.totaltime);
  return static_cast<float>(std::clamp((total - TimeLeft(job, now)) / total, 0.0, 1.0));
}

uint64_t EndTime(const ST_GlobalActionEntry_PB& march) {
  return End(march);
}

int32_t TimeLeft(const ST_GlobalActionEntry_PB& march, uint64_t now) {
  return Seconds(SecondsUntil(Later(march.starttime, Seconds(march.remaintime)), now));
}

float Progress(const ST_GlobalActionEntry_PB& march, uint64_t now) {
  const int32_t length = Seconds(march.remaintime);
  // Unlike a job, a march without length stays at 0.
  if (length < 1) return 0;
  return static_cast<float>(std::clamp(1 - static_cast<double>(TimeLeft(march, now)) / length, 0.0, 1.0));
}

}  // namespace Protocol
