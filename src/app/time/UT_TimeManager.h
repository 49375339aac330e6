#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Clock.h"
#include "engine/scene/Scene.h"

// The clocks of the game: its own, which stands still until everything has started, and the server's, which
// is asked for again and again. Also the texts of dates and durations. Unix times are in seconds.
class UT_TimeManager : public engine::Behaviour {
 public:
  static engine::Ref<UT_TimeManager> Instance() { return engine::Single<UT_TimeManager>(); }

  // In seconds. All per-frame work goes by it.
  double GetProcessTime() const { return m_fProcessTime; }
  double GetRealTimeSinceStartUp() const { return engine::Clock::Real(); }
  // Only for previews in an editor, so it does nothing here.
  void AddProcessDebugTime(float) {}

  // What the server has just sent; from there the time goes on by itself.
  void SetServerTime(uint64_t ullServerTime);
  uint64_t GetServerTime() const;
  double GetServerTimeLua() const { return static_cast<double>(GetServerTime()); }

  // Seconds since 1970 in local time.
  static uint64_t GetLocalTotalSeconds();
  static double ParseGMTTimeToLocalTime(double dSeconds);
  // Of the time zone, in whole hours: "GMT+5".
  static std::string GetLocalGMTOffset();

  // Local dates in a pattern such as "yyyy.MM.dd HH:mm:ss".
  static std::string ParseTimeToString(double dSeconds, std::string_view kPattern);
  static std::string ParseTimeToString(uint64_t ulSeconds, std::string_view kPattern);
  static std::string ParseTimeToString(std::string_view kSeconds, std::string_view kPattern);
  static std::string GetLocalTimeString(std::string_view kPattern);
  static engine::LocalTime GetDateBySeconds(double dSeconds, bool bUnused, bool bToLocal);

  // "1.02:03:04.5000000"
  static std::string SecondsToString(double dSeconds);
  // Of a countdown: "00:59", "01:00:00", "01D 01:01:01".
  static std::string ParseTimeOffset(uint64_t ulSeconds);
  static std::string ParseTimeOffset(std::string_view kSeconds);
  // In the player's language: how much time went by, and how long ago a time is.
  static std::string ParseTimeDeltaWithState(uint64_t ulSeconds);
  std::string ParseTimeOffsetWithState(uint64_t ulTime) const;

 private:
  friend void Describe(engine::Class<UT_TimeManager>& type);

  void OnStep() override;

  double m_fProcessTime = 0;
  double m_fLastRealTime = 0;
  uint64_t m_ullServerTime = 0;
  double m_fLastReqSyncServerTime = 0;
  double m_fLastRltSyncServerTime = 0;
};
