#include <stdlib.h>
#include <time.h>

#include "app/GameMain.h"
#include "app/time/UT_TextTimer.h"
#include "app/time/UT_TimeManager.h"
#include "app/time/UT_Timer.h"
#include "config/TableFixture.h"
#include "engine/scene/App.h"
#include "engine/ui/text/Text.h"

namespace {

using engine::SceneObject;

class Zone {
 public:
  explicit Zone(const char* name) {
    setenv("TZ", name, 1);
    tzset();
  }
  ~Zone() {
    unsetenv("TZ");
    tzset();
  }
};

struct TimeTest : TableFixture {
  TimeTest() {
    Load(
        "CREATE TABLE Language_en(ID, EnText);"
        "INSERT INTO Language_en VALUES (20000954, '$1$ s'), (20000955, '$1$ min'), (20000956, '$1$ h'),"
        "(20000957, '$1$ d'), (20000962, 'now'), (7, 'Done in $1$');");
  }
  void Start() {
    SceneObject::New("GameAPP").Add<GameMain>().IsForUIView = true;
    app.Step(0);
  }

  engine::App app;
  UT_TimeManager& time = SceneObject::New("time").Add<UT_TimeManager>();
};

TEST_F(TimeTest, CountsOnceTheGameHasStarted) {
  app.Step(2);
  app.Step(1);
  EXPECT_EQ(time.GetProcessTime(), 0);
  Start();
  EXPECT_EQ(time.GetProcessTime(), 3) << "it catches up with the engine";
  EXPECT_EQ(time.GetServerTime(), 3u) << "before the server has told any";

  time.SetServerTime(1000);
  app.Step(0.75f);
  EXPECT_EQ(time.GetServerTime(), 1000u);
  app.Step(0.25f);
  EXPECT_EQ(time.GetServerTime(), 1001u);
  app.Step(0);
  EXPECT_EQ(time.GetProcessTime(), 4);
  time.SetServerTime(990);
  EXPECT_EQ(time.GetServerTime(), 990u) << "it may go back";
}

TEST_F(TimeTest, CountsEveryFrameAfterWeeksWithoutARestart) {
  Start();
  constexpr float weeks = 2e6f;
  app.SetFixedInterval(weeks);
  app.Step(weeks);
  const double before = time.GetProcessTime();
  app.Step(1 / 64.0f);
  EXPECT_EQ(time.GetProcessTime() - before, 1 / 64.0);
}

TEST_F(TimeTest, WritesDatesAndDurations) {
  const Zone zone("<+0530>-5:30");
  EXPECT_EQ(UT_TimeManager::ParseTimeToString(0.0, "yyyy.MM.dd HH:mm:ss"), "1970.01.01 05:30:00");
  EXPECT_EQ(UT_TimeManager::ParseTimeToString(uint64_t{1709251199}, "MM/dd/yy yyy"), "03/01/24 2024");
  EXPECT_EQ(UT_TimeManager::ParseTimeToString("never", "HH"), "05");
  EXPECT_EQ(UT_TimeManager::ParseTimeToString(1e300, "yyyy"), "10000")
      << "the last instant, by the local clock";
  EXPECT_EQ(UT_TimeManager::GetDateBySeconds(1709251199, false, false).day, 29);
  EXPECT_EQ(UT_TimeManager::GetDateBySeconds(1709251199, false, true).day, 1);
  EXPECT_EQ(UT_TimeManager::ParseGMTTimeToLocalTime(100.5), 19900.5);
  EXPECT_EQ(UT_TimeManager::GetLocalGMTOffset(), "GMT+5");
  {
    const Zone west("<-0330>3:30");
    EXPECT_EQ(UT_TimeManager::GetLocalGMTOffset(), "GMT-4");
  }

  for (const auto& [seconds, text] : std::initializer_list<std::pair<double, const char*>>{
           {0, "00:00:00"}, {3661.5, "01:01:01.5000000"}, {-90061, "-1.01:01:01"}, {0.0004, "00:00:00"}})
    EXPECT_EQ(UT_TimeManager::SecondsToString(seconds), text);
  EXPECT_EQ(UT_TimeManager::SecondsToString(NAN), "00:00:00");
  for (const auto& [seconds, text] :
       std::initializer_list<std::pair<uint64_t, const char*>>{{0, "00:00"},
                                                               {59, "00:59"},
                                                               {3599, "59:59"},
                                                               {3600, "01:00:00"},
                                                               {90061, "01D 01:01:01"},
                                                               {8640000, "100D 00:00:00"}})
    EXPECT_EQ(UT_TimeManager::ParseTimeOffset(seconds), text);
  EXPECT_EQ(UT_TimeManager::ParseTimeOffset("61"), "01:01");
}

TEST_F(TimeTest, TellsHowLongAgoInThePlayersLanguage) {
  for (const auto& [seconds, text] : std::initializer_list<std::pair<uint64_t, const char*>>{
           {0, "now"}, {59, "59 s"}, {60, "1 min"}, {7199, "1 h"}, {86399, "23 h"}, {86400, "1 d"}})
    EXPECT_EQ(UT_TimeManager::ParseTimeDeltaWithState(seconds), text);
  time.SetServerTime(1000);
  EXPECT_EQ(time.ParseTimeOffsetWithState(880), "2 min");
  EXPECT_EQ(time.ParseTimeOffsetWithState(2000), "now");
}

TEST_F(TimeTest, CountsDownOnAText) {
  Start();
  SceneObject& label = SceneObject::NewRect("label");
  UT_TextTimer& timer = label.Add<UT_TextTimer>();
  std::string calls;
  const auto call = [&](const char* name) {
    return UT_TextTimer::Callback(&timer, [&calls, name] { calls += name; });
  };
  timer.SetReminingTime(5, 0, call("never"), nullptr);
  app.Step(10);
  EXPECT_EQ(calls, "") << "there is no text";

  const auto& text = label.Add<engine::Text>();
  timer.SetReminingTime(65, 0, call("a"), call("b"));
  EXPECT_EQ(text.Content(), "01:05");
  app.Step(0.5f);
  EXPECT_EQ(text.Content(), "01:05");
  app.Step(0.5f);
  EXPECT_EQ(text.Content(), "01:04");
  app.Step(64);
  EXPECT_EQ(text.Content(), "00:00");
  app.Step(5);
  EXPECT_EQ(calls, "ab");

  timer.SetReminingTime(60, 7, call("c"), nullptr);
  EXPECT_EQ(text.Content(), "Done in 01:00");
  timer.Reset();
  app.Step(100);
  EXPECT_EQ(text.Content(), "");
  EXPECT_EQ(calls, "ab");

  timer.SetReminingTime(0, 0, {&timer, [&] { timer.SetReminingTime(9, 0, call("late"), call("late")); }},
                        call("d"));
  app.Step(1);
  EXPECT_EQ(text.Content(), "00:09") << "its callback began another countdown";
  EXPECT_EQ(calls, "abd");
}

TEST_F(TimeTest, ShowsTheServersTime) {
  const Zone zone("UTC0");
  Start();
  SceneObject& label = SceneObject::NewRect("label");
  const auto& text = label.Add<engine::Text>();
  label.Add<UT_TextTimer>().m_bDefalutServerTime = true;
  time.SetServerTime(86400);
  app.Step(0.5f);
  EXPECT_EQ(text.Content(), "ServerTime:1970.01.02 00:00:00");
  app.Step(1);
  EXPECT_EQ(text.Content(), "ServerTime:1970.01.02 00:00:01");
}

TEST_F(TimeTest, IntervalsExpireOnce) {
  Start();
  UT_Timer timer;
  app.Step(0.125f);
  EXPECT_FALSE(timer.IsExpire());
  app.Step(0.125f);
  EXPECT_TRUE(timer.IsExpire());
  EXPECT_FALSE(timer.IsExpire());
  timer.Init(1);
  app.Step(0.75f);
  EXPECT_FALSE(timer.IsExpire());
  app.Step(0.25f);
  EXPECT_TRUE(timer.IsExpire());
}

}  // namespace
