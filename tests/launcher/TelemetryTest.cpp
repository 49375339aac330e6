#include "app/GameMain.h"
#include "app/device/UT_SystemInformation.h"
#include "app/time/UT_TimeManager.h"
#include "engine/codecs/Hash.h"
#include "engine/codecs/Text.h"
#include "engine/lua/Lua.h"
#include "engine/scene/Classes.h"
#include "launcher/Classes.h"
#include "launcher/LauncherTest.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "net/NW_NetworkManager.h"
#include "support/LoopbackServer.h"

namespace {

using engine::Concat;
using engine::SceneObject;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::MatchesRegex;

struct TelemetryTest : LauncherTest {
  TelemetryTest() {
    engine::Clock::LetRealTimeFollowFrames(true);
    server.On("/log.php", LoopbackServer::Answer{"ok"});
    server.On("/ip/log.php", LoopbackServer::Answer{"ok"});
    telemetry.m_kDataPostUrl = server.Address("/log.php");
    telemetry.m_kClientIPUrl = server.Address("/ip/log.php");
    telemetry.m_kappkey = "0123456789abcdef0123456789abcdef";
  }
  ~TelemetryTest() override { engine::Clock::LetRealTimeFollowFrames(false); }

  // So many events that have arrived, with these fields of each.
  std::vector<std::string> Events(size_t count, std::initializer_list<const char*> fields) {
    StepUntil([&] { return server.Requests("/log.php").size() >= count; });
    std::vector<std::string> events;
    for (const LoopbackServer::Request& request : server.Requests("/log.php")) {
      std::string event;
      for (const char* field : fields) event += Concat(event.empty() ? "" : "|", *request.Field(field));
      events.push_back(event);
    }
    return events;
  }
  void StartGame() {
    SceneObject::New("time").Add<UT_TimeManager>();
    SceneObject::New("GameAPP").Add<GameMain>().IsForUIView = true;
    app.Step(1);
  }

  LoopbackServer server;
  UT_ReportManagerImpl& telemetry = SceneObject::New("UT_ReportManager").Add<UT_ReportManagerImpl>();
};

TEST_F(TelemetryTest, SignsWhatItReports) {
  EXPECT_EQ(UT_ReportManagerImpl::Instance(), &telemetry);
  GS_BuildConfigManager::Instance()->m_kPackageBuildConfig.ReadConfig("ClientVersion=1.2.4");
  telemetry.m_kDeviceID = "d&1";
  telemetry.m_kDeviceType = "Desktop";
  telemetry.m_kDeviceIDFA = "ad";
  telemetry.m_kOSName = "Linux 6";
  telemetry.m_kMobilePhoneSignal = 2;
  telemetry.ReportCommonData(FunnelDataType::FDT_FPS, "a tag", 1.5f, "één", "b=c");
  telemetry.ReportCommonData(FunnelDataType::FDT_FPS, "", 0, "0", "0");
  telemetry.ReportCommonData(FunnelDataType::FDT_FPS, "dropped", 0, "", "0");
  telemetry.ReportCommonDataLua(1010, "dropped", 0, "0", "");
  telemetry.m_bEnableReport = false;
  telemetry.ReportCommonDataLua(1010, "dropped", 0, "0", "0");
  telemetry.m_bEnableReport = true;
  telemetry.ReportCommonDataLua(1010, "second", 0, "0", "0");
  EXPECT_THAT(Events(2, {"event", "tagname", "uid"}),
              testing::UnorderedElementsAre("41|a tag|0", "1010|second|0"));

  for (const LoopbackServer::Request& request : server.Requests("/log.php")) {
    if (request.Field("event") != "41") continue;
    const std::string network = *request.Field("network");
    EXPECT_THAT(request.body,
                MatchesRegex("appid=1006&cid=0&did=d%261&dtype=Desktop&event=41&idfa=ad&network=.*"
                             "&os=Linux%206&other_1=.*&other_2=b%3Dc&plat=2&tagname=a%20tag"
                             "&time=1.5&uid=0&version=1.2.4&sign=[0-9a-f]{32}"));
    EXPECT_EQ(request.Field("sign"),
              engine::Md5Text("appid=1006&cid=0&did=d&1&dtype=Desktop&event=41&idfa=ad&network=" + network +
                              "&os=Linux 6&other_1=één&other_2=b=c&plat=2&tagname=a tag&time=1.5&uid=0"
                              "&version=1.2.4&0123456789abcdef0123456789abcdef"));
  }
}

TEST_F(TelemetryTest, TellsOfTheDeviceAtTheStart) {
  UT_SystemInformation::Instance()->PreInit();
  server.On("/ip/log.php", LoopbackServer::Answer{"busy"});
  telemetry.Init();
  telemetry.OnGameStart();
  EXPECT_TRUE(telemetry.m_bInitialized);
  EXPECT_THAT(Events(1, {"event", "cid", "other_1"}),
              ElementsAre(testing::StartsWith("1|10001| cupType-cupCount:")));
  StepUntil([&] { return server.Requests("/ip/log.php").size() >= 5; });
  for (int i = 0; i < 20; ++i) app.Step(0.1f);
  const auto posts = server.Requests("/ip/log.php");
  ASSERT_EQ(posts.size(), 5u) << "then it gives up";
  const std::string device = *posts[0].Field("did");
  EXPECT_EQ(*posts[0].Field("sign"), engine::Md5Text("appid=1006&channel=10001&did=" + device +
                                                     "&plat=2&0123456789abcdef0123456789abcdef"));
}

TEST_F(TelemetryTest, RecordsTheFrameRateInTheCity) {
  StartGame();
  telemetry.ReportAverageFPS();
  for (int i = 0; i < 8; ++i) app.Step(0.125f);
  EXPECT_EQ(telemetry.m_fFPS, 8);
  EXPECT_THAT(telemetry.m_kAllFPS, IsEmpty());
  telemetry.OnEnterMainCity();
  for (int i = 0; i < 500; ++i) app.Step(0.25f);
  EXPECT_EQ(telemetry.m_kAllFPS.size(), 31u);
  engine::Clock::SetScale(0);
  app.Step(1);
  engine::Clock::SetScale(1);
  for (int i = 0; i < 4; ++i) app.Step(0.25f);
  EXPECT_EQ(telemetry.m_fFPS, 4) << "holding the game does no harm";
  telemetry.m_kAllFPS = {4, 8, 5};
  telemetry.ReportAverageFPS();
  EXPECT_THAT(telemetry.m_kAllFPS, IsEmpty());
  const std::vector<std::string> events = Events(5, {"event", "other_1", "other_2"});
  EXPECT_THAT(events, testing::UnorderedElementsAre(
                          "41|MaxFPS:0MinFPS:0AVGFPS:NaN|SCENE_NAME:NONE",
                          testing::StartsWith("5|Game launch process time:"), testing::StartsWith("42|4|2"),
                          testing::StartsWith("42|4|12"), "41|MaxFPS:8MinFPS:4AVGFPS:5.67|SCENE_NAME:NONE"));
}

TEST_F(TelemetryTest, ServesScripts) {
  engine::RegisterSceneClasses();
  RegisterLauncherClasses();
  engine::Lua lua;
  lua.AddAll();
  lua.RunText(R"(
    local telemetry = UT_ReportManagerImpl.Instance
    telemetry.m_kChannelID = "7"
    telemetry:ReportCommonDataLua(1010, "chat", 0.5, "0", "0")
    telemetry:DownloadJsonConfigFromCDN(0)
    telemetry:ReportInterfaceLatency("plain", {100, 200}, 2))",
              "test");
  EXPECT_THAT(Events(2, {"event", "tagname", "cid", "time"}),
              testing::UnorderedElementsAre("1010|chat|7|0.5", "1001|plain|7|150"));
}

struct LatencyTest : TelemetryTest {
  LatencyTest() { GS_ClientConfigManager::Instance()->Setpro_GameServerURL("game:1"); }

  void Measure(const std::string& request, std::vector<int32_t> times) {
    const std::string address = "http://game:1/" + request;
    network.m_kInterfaceCallCount[address] += static_cast<int32_t>(times.size());
    auto& all = network.m_kInterfaceLatency[address];
    all.insert(all.end(), times.begin(), times.end());
  }
  void Pass() {
    app.Step(31);
    app.Step(0);
  }

  UT_TimeManager& time = SceneObject::New("time").Add<UT_TimeManager>();
  NW_NetworkManager& network = SceneObject::New("network").Add<NW_NetworkManager>();
};

TEST_F(LatencyTest, ReportsTheRequestsThatTheSettingsName) {
  Install("InterfaceReportConfig.json", R"({"config": [
    {"interfaceName": "getdata", "reportSetting": [{"timeSpan": "9", "countSpan": "9"},
                                                   {"timeSpan": "40", "countSpan": "2"}]},
    {"interfaceName": "getdata", "reportSetting": []},
    {"interfaceName": "never", "reportSetting": [{"timeSpan": "0.5", "countSpan": "1"}]},
    {"interfaceName": "bad", "reportSetting": [{"timeSpan": "x", "countSpan": "1"}]}]})");
  telemetry.Init();
  ASSERT_TRUE(StepUntil([&] { return telemetry.CheckInterfaceConfig("getdata", 0, 0); }));
  for (const char* request : {"getdata", "never", "bad", "unknown"}) Measure(request, {100, 200, 300});
  Pass();
  EXPECT_THAT(
      Events(1, {"event", "tagname", "time", "other_1", "other_2"}),
      ElementsAre("1001|http://game:1/getdata|200|3|min:100.0--max:300.0--mean:200.00--variance:6666.667"));
  EXPECT_THAT(network.m_kInterfaceLatency["http://game:1/getdata"], IsEmpty());

  Measure("getdata", {50, 50});
  Pass();
  EXPECT_EQ(network.m_kInterfaceLatency["http://game:1/getdata"].size(), 2u) << "too early";
  Pass();
  EXPECT_THAT(Events(2, {"other_1"}), ElementsAre("3", "2"));
  Measure("getdata", {7});
  Pass();
  Pass();
  EXPECT_EQ(network.m_kInterfaceLatency["http://game:1/getdata"].size(), 1u) << "too few calls";
}

TEST_F(LatencyTest, TakesNewSettingsFromTheContentServer) {
  const auto setting = [](const char* name, const char* span) {
    return Concat(R"({"interfaceName": ")", name, R"(", "reportSetting": [{"timeSpan": )", span,
                  R"(, "countSpan": "1"}]})");
  };
  Install("InterfaceReportConfig.json", R"({"config": [)" + setting("packaged", R"("1")") + "]}");
  Configure("CDN_URL=" + server.Address());
  const auto known = [&] {
    std::string names;
    for (const char* name : {"packaged", "new", "later"})
      if (telemetry.CheckInterfaceConfig(name, 0, 0)) names += Concat(name, " ");
    return names;
  };
  const std::string path = "/InterfaceReportConfig.json";
  Run(telemetry.DownloadJsonConfigFromCDN(0));
  EXPECT_EQ(known(), "packaged ") << "the server has none";
  server.On(path,
            LoopbackServer::Answer{Concat(R"({"config": [)", setting("new", R"("1")"), ",",
                                          setting("wrong", "1"), ",", setting("later", R"("1")"), "]}")});
  Run(telemetry.DownloadJsonConfigFromCDN(0));
  EXPECT_EQ(known(), "new ") << "up to the fault";
  EXPECT_THAT(lines, IsEmpty());
  server.On(path, LoopbackServer::Answer{""});
  Run(telemetry.DownloadJsonConfigFromCDN(0));
  EXPECT_EQ(known(), "packaged ");
  EXPECT_THAT(lines, ElementsAre(HasSubstr("download failure because content is null or empty.")));
}

}  // namespace
