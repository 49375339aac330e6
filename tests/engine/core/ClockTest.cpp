/*
 * Checks local time on both sides of a daylight saving change, and the ranges and repeatability of
 * random numbers.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <ctime>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"

namespace engine {
namespace {

TEST(WallClock, HasTheDaylightSavingOfEachInstant) {
  // The rule is written out in POSIX form, where the minus means east of Greenwich, so the test
  // needs no time zone files. The C library takes it over at tzset.
  setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  tzset();
  const int64_t winter = 1735732800, summer = 1751371200;  // noon in Greenwich
  EXPECT_EQ(WallClock::OffsetSeconds(winter), 3600);
  EXPECT_EQ(WallClock::OffsetSeconds(summer), 7200);
  const LocalTime first = WallClock::At(winter), second = WallClock::At(summer);
  EXPECT_EQ(first.hour, 13);
  EXPECT_EQ(second.hour, 14);
  EXPECT_EQ((std::array{first.year, first.month, first.day, first.weekday}), (std::array{2025, 1, 1, 3}));
  unsetenv("TZ");
  tzset();
}

TEST(Random, IntegersExcludeTheUpperEndAndASeedRepeatsThem) {
  Random::Seed(5);
  std::array<int, 3> seen{};
  // The checked access throws if a number falls outside 7 to 9.
  for (int i = 0; i < 1000; ++i) ++seen.at(Random::Range(7, 10) - 7);
  EXPECT_GT(std::min({seen[0], seen[1], seen[2]}), 200);
  EXPECT_EQ(Random::Range(4, 4), 4);
  EXPECT_EQ(Random::Range(2.5f, 2.5f), 2.5f);
  Random::Seed(5);
  const int first = Random::Range(0, 1 << 30);
  Random::Seed(5);
  EXPECT_EQ(Random::Range(0, 1 << 30), first);
}

}  // namespace
}  // namespace engine
