/*
 * Keeps the game's running time and an estimate of the server's time, and turns seconds into dates
 * and texts. OnStep adds up process time once the game is initialised and regularly asks the
 * server for its time. SetServerTime stores an answer together with the process time of that
 * moment, and GetServerTime counts on from there. The date functions limit their input through
 * Instant and write it through Written, while the functions for durations do their own arithmetic.
 */
#include "app/time/UT_TimeManager.h"

#include <chrono>
#include <cmath>
#include <cstdio>

#include "app/GameMain.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "net/NW_NetworkManager.h"
#include "util/UT_Math.h"

using engine::Clock;
using engine::LocalTime;
using engine::WallClock;

namespace {

constexpr uint64_t minute = 60, hour = 60 * minute, day = 24 * hour;

// The width is a minimum: 5 with two digits gives "05", while 123 stays "123".
std::string Padded(int64_t number, int digits) {
  char text[32];
  std::snprintf(text, sizeof text, "%0*lld", digits, static_cast<long long>(number));
  return text;
}

// Whole seconds within the years 1 to 9999.
int64_t Instant(double seconds) {
  // Rounds down, so -0.5 becomes -1. fmax passes over a NaN, which thus ends up at the lower
  // bound; without the limits the cast would be undefined for NaN and huge values.
  return static_cast<int64_t>(std::floor(std::fmin(std::fmax(seconds, -62135596800.0), 253402300799.0)));
}

LocalTime UtcDate(int64_t utcSeconds) {
  using namespace std::chrono;
  const sys_seconds time{seconds(utcSeconds)};
  // Rounding down to the day keeps the time of day positive before 1970: -1 gives 1969-12-31
  // 23:59:59.
  const sys_days date = floor<days>(time);
  const year_month_day calendar(date);
  const hh_mm_ss clock(time - date);
  // The last value is the weekday, with Sunday as 0. The result holds UTC here, in spite of the
  // type's name.
  return {int(calendar.year()),           int(unsigned(calendar.month())), int(unsigned(calendar.day())),
          int(clock.hours().count()),     int(clock.minutes().count()),    int(clock.seconds().count()),
          int(weekday(date).c_encoding())};
}

std::string Written(const LocalTime& time, std::string_view pattern) {
  const struct {
    std::string_view sign;
    // The first match wins, so longer signs must stand before shorter ones; with "yy" in front,
    // "yyyy" would write a two-digit year twice. Case matters: "MM" is the month, "mm" the minute.
    int value;
  } parts[] = {{"yyyy", time.year}, {"yyy", time.year}, {"yy", time.year % 100}, {"MM", time.month},
               {"dd", time.day},    {"HH", time.hour},  {"mm", time.minute},     {"ss", time.second}};
  std::string text;
  while (!pattern.empty()) {
    const auto* part =
        std::ranges::find_if(parts, [&](auto& each) { return pattern.starts_with(each.sign); });
    if (part == std::end(parts)) {
      // Whatever is no sign is copied one character at a time, including a single "d" or "H".
      text += pattern[0];
      pattern.remove_prefix(1);
    } else {
      // The sign's length is also the width: "MM" writes March as "03".
      text += Padded(part->value, static_cast<int>(part->sign.size()));
      pattern.remove_prefix(part->sign.size());
    }
  }
  return text;
}

int64_t UtcNow() {
  return WallClock::UtcMilliseconds() / 1000;
}

}  // namespace

void UT_TimeManager::OnStep() {
  const engine::Ref<GameMain> game = GameMain::Instance();
  if (!game || !game->InitFinish()) return;
  const double passed = Clock::Now() - m_fLastRealTime;
  m_fLastRealTime = Clock::Now();
  // Without progress nothing below may change; written this way, the test also catches NaN.
  if (!(passed > 0)) return;
  m_fProcessTime += passed;
  // Compares process time, so a request goes out after more than 5 seconds of it.
  if (m_fProcessTime <= m_fLastReqSyncServerTime + 5) return;
  m_fLastReqSyncServerTime = m_fProcessTime;
  if (const auto network = NW_NetworkManager::Instance()) network->SendMessageToGameServer("servertime", {});
}

void UT_TimeManager::SetServerTime(uint64_t ullServerTime) {
  // Both values belong together: setting one without the other would shift GetServerTime.
  m_ullServerTime = ullServerTime;
  m_fLastRltSyncServerTime = m_fProcessTime;
}

uint64_t UT_TimeManager::GetServerTime() const {
  // Whole seconds are added: a server time of 1000 set at process time 20.0 reads 1003 at 23.7.
  return m_ullServerTime + static_cast<uint64_t>(m_fProcessTime - m_fLastRltSyncServerTime);
}

uint64_t UT_TimeManager::GetLocalTotalSeconds() {
  const int64_t now = WallClock::UtcMilliseconds();
  const int64_t local = now + int64_t{WallClock::OffsetSeconds(now / 1000)} * 1000;
  // Rounds to the nearest second: 1499 milliseconds give 1, 1500 give 2. A negative local time
  // becomes 0 instead of wrapping round.
  return local < 0 ? 0 : static_cast<uint64_t>((local + 500) / 1000);
}

double UT_TimeManager::ParseGMTTimeToLocalTime(double dSeconds) {
  // The limited whole second serves just to look up the offset; the input keeps its fraction, so
  // 10.5 with an offset of 3600 gives 3610.5.
  return dSeconds + WallClock::OffsetSeconds(Instant(dSeconds));
}

std::string UT_TimeManager::GetLocalGMTOffset() {
  // Whole hours, rounded down: an offset of 19800 seconds gives "GMT+5".
  const int hours = static_cast<int>(std::floor(WallClock::OffsetSeconds(UtcNow()) / 3600.0));
  return engine::Concat(hours < 0 ? "GMT-" : "GMT+", std::abs(hours));
}

std::string UT_TimeManager::ParseTimeToString(double dSeconds, std::string_view kPattern) {
  return Written(WallClock::At(Instant(dSeconds)), kPattern);
}

std::string UT_TimeManager::ParseTimeToString(uint64_t ulSeconds, std::string_view kPattern) {
  return ParseTimeToString(static_cast<double>(ulSeconds), kPattern);
}

std::string UT_TimeManager::ParseTimeToString(std::string_view kSeconds, std::string_view kPattern) {
  return ParseTimeToString(UT_Math::ParseDouble(kSeconds), kPattern);
}

std::string UT_TimeManager::GetLocalTimeString(std::string_view kPattern) {
  return Written(WallClock::At(UtcNow()), kPattern);
}

// The unnamed flag has no effect; bToLocal alone picks between local time and UTC.
LocalTime UT_TimeManager::GetDateBySeconds(double dSeconds, bool, bool bToLocal) {
  const int64_t instant = Instant(dSeconds);
  return bToLocal ? WallClock::At(instant) : UtcDate(instant);
}

std::string UT_TimeManager::SecondsToString(double dSeconds) {
  if (std::isnan(dSeconds)) dSeconds = 0;  // a script's 0 / 0
  // The limits keep the milliseconds well inside 64 bits. The sign is split off, so that the
  // divisions below work on a positive number.
  const int64_t signedMilliseconds = std::llround(std::clamp(dSeconds, -9e11, 9e11) * 1000);
  const uint64_t milliseconds = std::abs(signedMilliseconds), seconds = milliseconds / 1000;
  std::string text = signedMilliseconds < 0 ? "-" : "";
  if (seconds >= day) text += engine::Concat(seconds / day, ".");
  text += engine::Concat(Padded(seconds % day / hour, 2), ":", Padded(seconds % hour / minute, 2), ":",
                         Padded(seconds % minute, 2));
  // Milliseconds are written as seven decimals, and left out when 0: 93784.5 gives
  // "1.02:03:04.5000000".
  if (milliseconds % 1000) text += engine::Concat(".", Padded(milliseconds % 1000 * 10000, 7));
  return text;
}

std::string UT_TimeManager::ParseTimeOffset(uint64_t ulSeconds) {
  std::string text;
  if (ulSeconds >= day) text += Padded(ulSeconds / day, 2) + "D ";
  // Tests the whole amount, not the rest of the day, so hours of 0 still appear after days: 86405
  // gives "01D 00:00:05", while 59 gives just "00:59".
  if (ulSeconds >= hour) text += Padded(ulSeconds % day / hour, 2) + ":";
  return text + Padded(ulSeconds % hour / minute, 2) + ":" + Padded(ulSeconds % minute, 2);
}

std::string UT_TimeManager::ParseTimeOffset(std::string_view kSeconds) {
  return ParseTimeOffset(UT_Math::ParseULong(kSeconds));
}

std::string UT_TimeManager::ParseTimeDeltaWithState(uint64_t ulSeconds) {
  if (ulSeconds == 0) return LC_DBHelper::GetString(20000962);
  // Uses one unit, rounded down: 7199 seconds are passed to the text for hours as 1.
  const auto text = [&](int32_t id, uint64_t unit) {
    return LC_DBHelper::GetString(id, {engine::ToText(ulSeconds / unit)});
  };
  if (ulSeconds < minute) return text(20000954, 1);
  if (ulSeconds < hour) return text(20000955, minute);
  if (ulSeconds < day) return text(20000956, hour);
  return text(20000957, day);
}

std::string UT_TimeManager::ParseTimeOffsetWithState(uint64_t ulTime) const {
  const uint64_t now = GetServerTime();
  // Times are unsigned, so one that is still ahead must be caught before subtracting; it counts as
  // 0 seconds ago.
  return ParseTimeDeltaWithState(now > ulTime ? now - ulTime : 0);
}

void Describe(engine::Class<UT_TimeManager>& type) {
  using engine::Overload;
  using T = UT_TimeManager;
  // Overload names the parameter types, since the address of an overloaded function is ambiguous
  // by itself. A further variant needs its own entry here.
  type.Base<engine::Behaviour>()
      .Scriptable()
      .StaticProperty<&T::Instance>()
      .Method<&T::GetProcessTime>()
      .Method<&T::GetRealTimeSinceStartUp>()
      .Method<&T::AddProcessDebugTime>()
      .Method<&T::SetServerTime>()
      .Method<&T::GetServerTime>()
      .Method<&T::GetServerTimeLua>()
      .Static<&T::GetLocalTotalSeconds>()
      .Static<&T::ParseGMTTimeToLocalTime>()
      .Static<&T::GetLocalGMTOffset>()
      .Static<Overload<double, std::string_view>(&T::ParseTimeToString)>()
      .Static<Overload<uint64_t, std::string_view>(&T::ParseTimeToString)>()
      .Static<Overload<std::string_view, std::string_view>(&T::ParseTimeToString)>()
      .Static<&T::GetLocalTimeString>()
      .Static<&T::GetDateBySeconds>()
      .Static<&T::SecondsToString>()
      .Static<Overload<uint64_t>(&T::ParseTimeOffset)>()
      .Static<Overload<std::string_view>(&T::ParseTimeOffset)>()
      .Static<&T::ParseTimeDeltaWithState>()
      .Method<&T::ParseTimeOffsetWithState>();
}
