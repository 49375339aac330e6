#include "app/BuildVersion.h"
#include "engine/platform/Desktop.h"
#include "launcher/LaunchFixture.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using LauncherState = GS_ProgressController::LauncherState;
using NetworkState = GS_ProgressController::NetworkState;

struct ContentServerTest : LaunchFixture {
  const GS_GameInitialization& settings = *GS_GameInitialization::Instance();
};

TEST_F(ContentServerTest, GivesItsSettingsAtEachStart) {
  EXPECT_EQ(settings.pro_BundleIdentifier(), BuildVersion::pro_PackageName());
  server.On("/initialization.txt",
            Answer{"FAQ_URL=http://faq\r\nRemoteVersion =9\na=b=c\nBundleIdentifier="});
  Launch();
  EXPECT_FALSE(launcher.PauseLauncher());
  EXPECT_EQ(settings.TryGetValue("FAQ_URL"), "http://faq");
  EXPECT_EQ(settings.TryGetValue("RemoteVersion"), "");
  EXPECT_EQ(settings.pro_BundleIdentifier(), "");
  EXPECT_THAT(lines, ElementsAre("[GS_GameInitialization._readCfg]::Config error,line=a=b=c"));

  // Each start has three attempts.
  for (int start = 0; start < 3; ++start) {
    auto failures = std::make_shared<std::atomic<int>>(2);
    server.On("/initialization.txt", [=](const LoopbackServer::Request&) {
      return (*failures)-- > 0 ? Answer::HangUp() : Answer{"RemoteVersion=1"};
    });
    Launch();
    EXPECT_FALSE(launcher.PauseLauncher());
  }
  server.On("/initialization.txt", Answer::Error(404, "Not Found"));
  const size_t before = server.Requests().size();
  Launch();
  EXPECT_TRUE(launcher.PauseLauncher());
  EXPECT_EQ(server.Requests().size(), before + 3);
  EXPECT_TRUE(IsOpen<UI_ConnectErrorPopup>());
  EXPECT_EQ(Shown("Tip"), "1008 {0}");
  server.On("/initialization.txt", Answer{""});
  Launch();
  EXPECT_FALSE(IsOpen<UI_ConnectErrorPopup>());
  EXPECT_EQ(Shown("Tip"), "1007 {0}");
}

TEST_F(ContentServerTest, ReplacesTheClientsSettingsAtEachStart) {
  server.On("/initialization.txt", Answer{"RemoteVersion=1.2.3\nUseRemoteClientConfig=true"});
  server.On("/1.2.3/ClientConfig.txt", Answer{"LoginServerIP=login\nLoginServerPort=1\nPassword=other"});
  for (size_t start = 1; start <= 2; ++start) {
    Launch();
    EXPECT_FALSE(launcher.PauseLauncher());
    EXPECT_EQ(GS_ClientConfigManager::Instance()->pro_LoginServerURL(), "login:1");
    EXPECT_EQ(GS_ClientConfigManager::Instance()->pro_Passowrd(), "");
    EXPECT_EQ(server.Requests("/1.2.3/ClientConfig.txt").size(), start);
  }
}

TEST_F(ContentServerTest, ShowsFailuresInPlaceOfTheQuestion) {
  const struct {
    const char *settings, *file;
    Answer answer;
    size_t requests;
    const char* tip;
  } cases[] = {
      {"RemoteVersion=1.2.4", "/1.2.4/list.txt", Answer::Error(404, "Not Found"), 3, "1008 {0}"},
      {"RemoteVersion=1.2.4", "/1.2.4/list.txt", Answer{""}, 1, "1007 {0}"},
      {"RemoteVersion=1.2.5\nUseRemoteClientConfig=TRUE", "/1.2.5/ClientConfig.txt",
       Answer::Error(500, "Broken"), 3, "1008 {0}"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.tip);
    server.On("/initialization.txt", Answer{each.settings});
    const size_t before = server.Requests(each.file).size();
    server.On(each.file, each.answer);
    Launch();
    EXPECT_EQ(server.Requests(each.file).size(), before + each.requests);
    EXPECT_TRUE(launcher.PauseLauncher());
    EXPECT_EQ(Shown("Tip"), each.tip);
    EXPECT_EQ(IsOpen<UI_ConnectErrorPopup>(), each.tip == std::string("1008 {0}"));
    if (IsOpen<UI_ConnectErrorPopup>()) EXPECT_EQ(Shown("Failure"), each.tip);
    EXPECT_FALSE(IsOpen<UI_HotUpdatePopup>());
  }
  engine::Scenes::FindFirst<UI_ConnectErrorPopup>()->OnButtonQuit();
  EXPECT_TRUE(app.WantsToQuit());
}

TEST_F(ContentServerTest, ReplacesClientsThatAreTooOld) {
  struct Browser : engine::Desktop {
    explicit Browser(std::string& page) : page(page) {}
    bool Open(const std::string& address) override {
      page = address;
      return true;
    }
    std::string& page;
  };
  std::string page;
  engine::Desktop::Replace(std::make_unique<Browser>(page));

  for (const char* oldest : {"", "1.2.3", "1.2.2.9"}) {
    server.On("/initialization.txt", Answer{std::string("ForeUpdateVersion=") + oldest});
    Launch();
    EXPECT_FALSE(launcher.PauseLauncher()) << oldest;
  }
  server.On("/initialization.txt",
            Answer{"ForeUpdateVersion=1.2.3.1\nRemoteVersion=1.2.4\nUseRemoteClientConfig=true\n"
                   "BundleIdentifier=org.example&x"});
  const size_t before = server.Requests().size();
  Launch();
  EXPECT_EQ(server.Requests().size(), before + 1) << "nothing else matters any more";
  ASSERT_TRUE(IsOpen<UI_ForceUpdatePopup>());
  EXPECT_EQ(Shown("Content"), "1010 {0}");
  engine::Scenes::FindFirst<UI_ForceUpdatePopup>()->OnButtonUpdate();
  EXPECT_THAT(page, HasSubstr("details?id=org.example%26x"));
  EXPECT_FALSE(IsOpen<UI_ForceUpdatePopup>());
  EXPECT_TRUE(launcher.PauseLauncher());
  engine::Desktop::Replace(nullptr);
}

TEST_F(ContentServerTest, TellsThePlayerHowFarItIs) {
  launcher.SetState(LauncherState::LS_GAME_START, 0, 0.5f);
  EXPECT_EQ(launcher.m_eCurrentState, LauncherState::LS_NONE) << "there is no screen yet";
  launcher.m_kGameStartUI = screen;
  const struct {
    LauncherState state;
    const char* tip;
    bool waits;
    std::vector<std::string> arguments;
  } cases[] = {
      {LauncherState::LS_GAME_START, "1001 {0}", false, {}},
      {LauncherState::LS_DOWNLOAD_CDN_HOT_UPDATE_LIST, "1002 {0}", false, {}},
      {LauncherState::LS_CONFIRM_HOTUPDATE, "", true, {}},
      {LauncherState::LS_START_DOWNLOAD_HOT_UPDATE, "1002 {0}", true, {}},
      {LauncherState::LS_DOWNLOADING_HOT_UPDATE, "1003 {0}1MB/10MB", true, {"1048576", "10485760"}},
      {LauncherState::LS_DOWNLOADING_HOT_UPDATE, "", true, {"1048576"}},
      {LauncherState::LS_DOWNLOAD_HOT_UPDATE_FINISHED, "1004 {0}", true, {}},
      {LauncherState::LS_WRITE_BUILD_CONFIG_TO_LOCAL, "1004 {0}", false, {}},
      {LauncherState::LS_INIT_GAME_STEP_2, "1005 {0}", false, {}},
      {LauncherState::LS_LAUNCHER_FINISHED, "1006 {0}", false, {}},
  };
  for (const auto& each : cases) {
    launcher.SetState(each.state, 0, 0.08f, false, each.arguments);
    EXPECT_EQ(Shown("Tip"), each.tip);
    EXPECT_EQ(launcher.PauseLauncher(), each.waits) << each.tip;
    EXPECT_EQ(Shown("Percent"), "8%");
  }
  launcher.SetState(LauncherState::LS_CDN_FINISHED, 1, 0.919f, true);
  EXPECT_EQ(Shown("Percent"), "99%");

  app.Step(1);
  bool isConfirmed = false;
  launcher.ShowConfirm(LauncherState::LS_CONFIRM_HOTUPDATE, {[&](bool yes) { isConfirmed = yes; }}, {"1MB"});
  engine::Scenes::FindFirst<UI_HotUpdatePopup>()->OnButtonUpdate();
  for (int i = 0; i < 4; ++i) app.Step(0.05f);
  EXPECT_FALSE(isConfirmed) << "the popup goes first";
  for (int i = 0; i < 3; ++i) app.Step(0.05f);
  EXPECT_TRUE(isConfirmed);

  launcher.ShowConfirm(LauncherState::LS_CONFIRM_HOTUPDATE, {}, {"1MB"});
  launcher.SetConnectState(NetworkState::NS_CONNECT_ERROR);
  EXPECT_TRUE(IsOpen<UI_ConnectErrorPopup>());
  EXPECT_FALSE(IsOpen<UI_HotUpdatePopup>());
  launcher.SetState(LauncherState::LS_GAME_START, 0, 0);
  EXPECT_EQ(Shown("Tip"), "1008 {0}");
  EXPECT_EQ(Shown("Percent"), "99%");
  EXPECT_TRUE(launcher.PauseLauncher());
}

}  // namespace
