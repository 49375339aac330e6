#include "util/TimeText.h"

#include <algorithm>
#include <cstdio>

std::string DurationText(float seconds) {
  if (!(seconds > 0)) return {};
  seconds = std::min(seconds, 1e9f);  // 30 years
  const int days = static_cast<int>(seconds / 86400);
  const float ofDay = seconds - static_cast<float>(days * 86400);
  const int hours = static_cast<int>(ofDay / 3600);
  const float ofHour = ofDay - static_cast<float>(hours * 3600);
  const int minutes = static_cast<int>(ofHour / 60);
  char text[64];
  std::snprintf(text, sizeof text, "%02dd %02d:%02d:%02d", days, hours, minutes,
                static_cast<int>(ofHour - static_cast<float>(minutes * 60)));
  return days ? text : text + 4;
}
