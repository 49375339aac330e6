#pragma once

#include <string>

// The whole seconds of a time in days, hours, minutes and seconds; none for no time or less.
struct Duration {
  explicit Duration(float time);

  int days = 0, hours = 0, minutes = 0, seconds = 0;
};

// "01:01:01", or "01d 01:01:01" from one day on; empty for no time or less.
std::string DurationText(float seconds);

// The local time for the name of a file: "2026-06-01-14-05-09".
std::string FileTimeStamp();
