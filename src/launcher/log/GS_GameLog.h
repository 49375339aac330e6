#pragma once

#include <string_view>

// The client's log.
struct GS_GameLog {
  // Notes for developers, which this build leaves out.
  static void Log(std::string_view) {}
  template <class... A>
  static void LogFormat(std::string_view, const A&...) {}
};
