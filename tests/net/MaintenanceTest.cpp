#include "engine/codecs/Text.h"
#include "engine/platform/Desktop.h"
#include "engine/ui/widgets/Button.h"
#include "launcher/hotupdate/GS_GameInitialization.h"
#include "net/LoginFixture.h"
#include "net/login/LC_WebManager.h"

namespace {

using engine::Concat;
using testing::ElementsAre;
using testing::HasSubstr;

struct MaintenanceTest : LoginFixture {
  MaintenanceTest() {
    Configure("Notice_Url=" + server.Address("/news/") + "\n");
    server.On("/quicklogin", {.body = Plain({{"status", Number(5)}})});
    server.On("/news/version.txt", {.body = "v12\r\n"});
  }
  // What the panel says of a notice.
  std::string Detail(const std::string& json) {
    server.On("/news/v12/notice.txt", {.body = json});
    const size_t before = server.Requests("/news/v12/notice.txt").size();
    screens.LoadUISystem("UI_SYSTEM_LOGIN");
    EXPECT_TRUE(Play([&] { return server.Requests("/news/v12/notice.txt").size() > before; }));
    const float end = engine::Clock::Real() + 2;
    Play([&] { return engine::Clock::Real() > end; });
    const std::string detail = Shown(text);
    title = Shown("Maintenance/Panel/Title");
    timeLeft = Shown("Maintenance/Panel/TimeLeft");
    screens.UnLoadUISystem("UI_SYSTEM_LOGIN");
    Play([] { return true; });
    return detail;
  }
  static std::string Notice(int64_t begin, int64_t end, const std::string& entries) {
    return Concat(R"({"sendTime": 1, "sendGMT": 0, "beginTime": )", begin, R"(, "endTime": ")", end,
                  R"(", "notice": [)", entries, "]}");
  }
  static std::string Entry(int language, const std::string& content) {
    return Concat(R"({"langId": )", language, R"(, "langName": "", "title": "T)", language,
                  R"(", "content": ")", content, R"("})");
  }

  const char* text = "Maintenance/Panel/Body/Viewport/Detail";
  std::string title, timeLeft;
};

TEST_F(MaintenanceTest, TellsTheEndAsFarAsItNeedsToBe) {
  constexpr int64_t day = 86400, midnight = 1706659200;  // of 31 January 2024, UTC
  const int64_t january31 = midnight - engine::WallClock::OffsetSeconds(midnight) + day / 2;  // local noon
  const struct {
    int64_t begin, end;
    const char* pattern;
  } cases[] = {{january31, january31 + 3600, "HH:mm"},
               {january31, january31 + day, "MM/dd HH:mm"},
               {january31, january31 + 30 * day, "MM/dd HH:mm"},
               {january31 - 31 * day, january31, "yyyy/MM/dd HH:mm"}};
  for (const auto& [begin, end, pattern] : cases) {
    const std::string shown = Detail(Notice(begin, end, Entry(1, "{0} to {1}")));
    EXPECT_THAT(shown,
                HasSubstr(Concat(">", UT_TimeManager::ParseTimeToString(static_cast<double>(end), pattern),
                                 "(", UT_TimeManager::GetLocalGMTOffset(), ")<")));
    EXPECT_THAT(shown,
                HasSubstr(UT_TimeManager::ParseTimeToString(static_cast<double>(begin), "yyyy/MM/dd HH:mm")));
  }
  EXPECT_EQ(timeLeft, "Open in 00:00:00");
}

TEST_F(MaintenanceTest, ChoosesThePlayersLanguageAndSurvivesBadNotices) {
  game.m_LanguageId = 3;
  const int64_t later = static_cast<int64_t>(engine::WallClock::UtcMilliseconds() / 1000) + 7200;
  const auto notice = [&](const std::string& entries) { return Notice(later - 9000, later, entries); };
  EXPECT_THAT(Detail(notice(Entry(1, "one") + "," + Entry(3, "three") + "," + Entry(3, "last {{}}"))),
              HasSubstr(">last {}<"));
  EXPECT_THAT(title, HasSubstr("T3"));
  EXPECT_THAT(Detail(notice(Entry(1, "one") + "," + Entry(2, "two"))), HasSubstr(">one<"));
  EXPECT_EQ(Detail(notice(Entry(1, "{2}"))), "") << "no such time";
  EXPECT_THAT(title, HasSubstr("T1"));
  log.clear();
  EXPECT_EQ(Detail(notice("")), "");
  EXPECT_EQ(Detail("<html>"), "");
  EXPECT_EQ(std::ranges::count_if(
                log, [](auto& line) { return line.starts_with(" parse maintance data error!!!: "); }),
            1);
}

TEST_F(MaintenanceTest, AsksForNothingOddAndNoMissingNotice) {
  for (const LoopbackServer::Answer& answer : {LoopbackServer::Answer{.body = "a\r\nHost: other"},
                                               LoopbackServer::Answer::Error(404, "Not Found")}) {
    server.On("/news/version.txt", answer);
    screens.LoadUISystem("UI_SYSTEM_LOGIN");
    EXPECT_TRUE(Play([&] { return Shown(text) == "error request !!!"; }));
    screens.UnLoadUISystem("UI_SYSTEM_LOGIN");
    Play([] { return true; });
  }
  for (const auto& request : server.Requests())
    EXPECT_THAT(request.path, testing::Not(HasSubstr("notice.txt")));
}

struct Browser : engine::Desktop {
  explicit Browser(std::vector<std::string>& pages) : pages(pages) {}
  bool Open(const std::string& address) override {
    pages.push_back(address);
    return true;
  }
  std::vector<std::string>& pages;
};

TEST_F(MaintenanceTest, LeavesTheWebPageAndTheWayOut) {
  std::vector<std::string> pages;
  engine::Desktop::Replace(std::make_unique<Browser>(pages));
  server.On("/quicklogin", {.body = Plain({{"status", Number(6)}})});
  screens.LoadUISystem("UI_SYSTEM_LOGIN");
  EXPECT_TRUE(Play([&] { return Shown("Maintenance/Panel/TimeLeft") == "Open soon"; }));
  const auto click = [](const char* button) {
    engine::Scenes::FindObject(button)->Get<engine::Button>()->Click();
  };
  click("Maintenance/Panel/Community");
  EXPECT_THAT(pages, ElementsAre(testing::StartsWith("https://www.facebook.com/")));
  EXPECT_FALSE(app.WantsToQuit());
  click("Maintenance/Panel/Leave");
  EXPECT_TRUE(app.WantsToQuit());
  engine::Desktop::Replace(nullptr);
}

TEST_F(MaintenanceTest, OpensWebPagesOnly) {
  std::vector<std::string> pages;
  engine::Desktop::Replace(std::make_unique<Browser>(pages));
  EXPECT_FALSE(LC_WebManager::Instance());
  engine::SceneObject::New("LC_WebManager").Add<LC_WebManager>();
  for (const char* address : {"x; touch p", "file:///etc/passwd", "", "https://example.org/faq"})
    LC_WebManager::Instance()->OpenURL(address);
  LC_WebManager::Instance()->ShowFAQ("?topic=1");
  EXPECT_THAT(log, testing::Contains("can't find FAQ url config!: FAQ_URL"));
  Configure("CDN_URL=" + server.Address());
  server.On("/initialization.txt", {.body = "FAQ_URL=https://example.org/faq/"});
  GS_GameInitialization& settings = *GS_GameInitialization::Instance();
  tasks.StartCast(settings.ReadConfig(0));
  EXPECT_TRUE(Play([&] { return !settings.TryGetValue("FAQ_URL").empty(); }));
  LC_WebManager::Instance()->ShowFAQ("?topic=1");
  EXPECT_THAT(pages, ElementsAre("https://example.org/faq", "https://example.org/faq/?topic=1"));
  settings = {};
  engine::Desktop::Replace(nullptr);
}

}  // namespace
