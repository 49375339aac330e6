#include "launcher/LauncherTest.h"
#include "launcher/hotupdate/GS_ProgressController.h"
#include "support/LoopbackServer.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST_F(LauncherTest, TakesTheContentServersSettingsAtEachLaunch) {
  GS_ClientConfigManager& config = *GS_ClientConfigManager::Instance();
  LoopbackServer server;
  const std::string address = server.Address("/1.2.5/ClientConfig.txt"), path = "/1.2.5/ClientConfig.txt";
  const std::string local = "LoginServerIP=old\nPassword=mine\nPayServerIP=pay";
  const auto read = [&] {
    const engine::TaskHandle task = engine::Tasks::Start(&host, config.ReadRemoteClientConfig(address));
    EXPECT_TRUE(WaitUntil([&] {
      app.Step(0.05f);
      return !task.IsRunning();
    }));
  };
  Configure(local);
  read();
  EXPECT_EQ(server.Requests(path).size(), 3u);
  EXPECT_EQ(config.pro_LoginServerIP(), "old");
  EXPECT_THAT(lines, ElementsAre(HasSubstr("error code=404"), HasSubstr("error code=404"),
                                 HasSubstr("error code=404"), HasSubstr("failure,time out.")));
  GS_ProgressController::Instance()->SetConnectState(GS_ProgressController::NetworkState::NS_CONNECTING);

  server.On(path, LoopbackServer::Answer{"LoginServerIP=new\nUserName=you\nPassword=yours"});
  for (const size_t requests : {4, 5}) {
    Configure(local);
    read();
    read();
    EXPECT_EQ(server.Requests(path).size(), requests) << "once for each launch";
    EXPECT_EQ(config.pro_LoginServerIP(), "new");
    EXPECT_EQ(config.pro_Passowrd(), "mine");
    EXPECT_EQ(config.pro_PayServerIP(), "pay");
  }
}

}  // namespace
