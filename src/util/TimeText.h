#pragma once

#include <string>

// "01:01:01", or "01d 01:01:01" from one day on; empty for no time or less.
std::string DurationText(float seconds);
