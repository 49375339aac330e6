#include "util/TimeText.h"

#include <algorithm>
#include <cstdint>
#include <cstdio>

#include "engine/core/Clock.h"

Duration::Duration(float time) {
  if (!(time > 0)) return;
  const auto whole = static_cast<int64_t>(std::min(time, 1e14f));  // the days fit an int
  days = whole / 86400;
  hours = whole / 3600 % 24;
  minutes = whole / 60 % 60;
  seconds = whole % 60;
}

std::string DurationText(float seconds) {
  if (!(seconds > 0)) return {};
  const Duration left(seconds);
  char text[64];
  std::snprintf(text, sizeof text, "%02dd %02d:%02d:%02d", left.days, left.hours, left.minutes, left.seconds);
  return left.days ? text : text + 4;
}

std::string FileTimeStamp() {
  const engine::LocalTime now = engine::WallClock::At(engine::WallClock::UtcMilliseconds() / 1000);
  char text[32];
  std::snprintf(text, sizeof text, "%04d-%02d-%02d-%02d-%02d-%02d", now.year, now.month, now.day, now.hour,
                now.minute, now.second);
  return text;
}
