#include "engine/platform/Device.h"
#include "engine/platform/Preferences.h"
#include "launcher/LauncherTest.h"
#include "util/LC_Helper.h"

namespace {

using engine::Files;
using engine::Preferences;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char* warning = "[GS_BuildConfigManager.ReadConfig]::Config error,line=";

TEST_F(LauncherTest, ReadsLinesOfAKeyAndAValue) {
  const struct {
    const char *text, *time, *version;
    std::vector<std::string> skipped;
  } cases[] = {
      {"BuildTime=7\r\nClientVersion=1.2.4", "7", "1.2.4", {}},
      {"  ClientVersion=1.2.4 \n", "", "1.2.4", {""}},
      {"BuildTime=a=b\nClientVersion =1\nclientversion=2\nOther=3", "", "", {"BuildTime=a=b"}},
      {"BuildTime=1\nBuildTime=2\nClientVersion=", "2", "", {}},
      {"", "", "", {""}},
      {"nothing\nPassword=open=sesame", "", "", {"nothing", "Password"}},
  };
  for (const auto& each : cases) {
    lines.clear();
    GS_BuildConfig config;
    config.ReadConfig(each.text);
    EXPECT_TRUE(config.m_bInit);
    EXPECT_EQ(config.m_kBuildTime, each.time) << each.text;
    EXPECT_EQ(config.m_kClientVersion, each.version) << each.text;
    std::vector<std::string> expected;
    for (const std::string& line : each.skipped) expected.push_back(warning + line);
    EXPECT_EQ(lines, expected) << each.text;
  }
}

TEST_F(LauncherTest, KnowsWhichBuildIsInstalled) {
  GS_BuildConfigManager& builds = *GS_BuildConfigManager::Instance();
  const std::string path = GS_BuildConfigManager::pro_PersistBuildConfigPath();
  EXPECT_EQ(path, folder / "data/files/PackageAssets/Android/Assets/BuildConfig.txt");
  EXPECT_EQ(builds.pro_LocalVersion(), "");
  Install("BuildConfig.txt", "BuildTime=10\nClientVersion=1.2.4");
  Run(builds.ReadPackgeBuildConfig());
  Run(builds.ReadPersistBuildConfig());
  EXPECT_FALSE(builds.m_kPersistBuildConfig.m_bInit) << "there is none yet";
  EXPECT_EQ(builds.pro_LocalVersion(), "1.2.4");
  EXPECT_FALSE(builds.CheckBuildTime());
  EXPECT_THAT(std::exchange(lines, {}),
              ElementsAre("[GS_BuildConfigManager.CheckBuildTime]::BuildConfig not init.persist=False"
                          "|package=True"));
  builds.CopyPackageConfigToPersist();
  EXPECT_TRUE(builds.CheckBuildTime());
  EXPECT_THAT(lines, IsEmpty());

  Files::CreateFolder(folder / "data/files/PackageAssets/Android/Assets");
  GS_BuildConfigManager::WriteBuidConfig(path, "9", "1.2.5");
  EXPECT_EQ(Files::Read(path), "BuildTime=9\nClientVersion=1.2.5");
  Run(builds.ReadPersistBuildConfig());
  EXPECT_EQ(builds.pro_LocalVersion(), "1.2.5");
  EXPECT_EQ(builds.pro_PackageVersion(), "1.2.4");
  EXPECT_FALSE(builds.CheckBuildTime()) << "an older package wrote it";
  EXPECT_THAT(lines, IsEmpty());
}

struct ClientConfigTest : LauncherTest {
  GS_ClientConfigManager& config = *GS_ClientConfigManager::Instance();
};

TEST_F(ClientConfigTest, ReadsThePackagedCopyOrTheDevices) {
  Configure(
      "CDN_URL=http://content\nNotice_Url=http://notice\nPassword=secret\nForceCloseDebug=true\n"
      "ForceCloseMiniInfo=True\nDirectConnectGameServer=no\nUserName=me");
  EXPECT_EQ(config.por_CDN_URL(), "http://content");
  EXPECT_EQ(config.pro_Notice_Url(), "http://notice");
  EXPECT_EQ(config.pro_Passowrd(), "secret");
  EXPECT_TRUE(config.pro_ForceCloseDebug());
  EXPECT_FALSE(config.pro_ForceCloseMiniInfo()) << "only \"true\" switches it on";
  EXPECT_FALSE(config.pro_DirectConnectGameServer());
  EXPECT_EQ(config.pro_UserName(), "me") << "that the key is there is enough";

  const std::string path = GS_ClientConfigManager::pro_PersistClientConfigPath();
  Files::CreateFolder(folder / "data/files/PackageAssets/Android/Assets");
  Files::Write(path, "CDN_URL=http://other");
  Run(config.ReadPersistClientConfig());
  EXPECT_EQ(config.por_CDN_URL(), "http://other");
  EXPECT_EQ(config.pro_Notice_Url(), "");
  EXPECT_EQ(config.pro_UserName(), engine::Device::Current().id);
  Preferences::Shared().SetText("BIND_ACCOUND_UUID", "bound");
  EXPECT_EQ(config.pro_UserName(), "bound");

  Files::Delete(path);
  Run(config.ReadPersistClientConfig());
  EXPECT_EQ(config.por_CDN_URL(), "");
}

TEST_F(ClientConfigTest, GoesToTheServersThatWereSaved) {
  EXPECT_EQ(config.pro_LoginServerURL(), ":");
  Configure(
      "LoginServerIP=login\nLoginServerPort=1\nGameServerIP=game\nGameServerPort=2\nPayServerIP=pay\n"
      "PayServerPort=3");
  EXPECT_EQ(config.pro_LoginServerURL(), "login:1");
  EXPECT_EQ(config.pro_GameServerURL(), "game:2");
  Preferences& saved = Preferences::Shared();
  saved.SetText("LOCAL_LOGIN_SERVER_IP", "10.0.0.1");
  saved.SetText("LOCAL_GAME_SERVER_IP", "10.0.0.2");
  saved.SetText("LOCAL_PAY_SERVER_PORT", "33");
  EXPECT_EQ(config.pro_LoginServerURL(), "10.0.0.1:1");
  EXPECT_EQ(config.pro_GameServerURL(), "game:2") << "it stays for the rest of the run";
  EXPECT_EQ(config.pro_PayServerIP() + config.pro_PayServerPort(), "pay33");

  config.Setpro_GameServerURL("named:4");
  config.Setpro_GameServerURL("");
  EXPECT_EQ(config.pro_GameServerURL(), "http://named:4");
  Configure("GameServerIP=other\nUseLocalGameServer=true");
  EXPECT_EQ(config.pro_GameServerURL(), "game:2");
}

TEST_F(ClientConfigTest, ChangesToOtherServersWithTheSameUser) {
  using Type = GS_ClientConfigManager::ClientConfigType;
  Configure("CDN_URL=http://content\nDirectConnectGameServer=true\nUserName=me\nPassword=secret");
  Install("ClientConfig_YuFaBu.txt",
          "CDN_URL=http://test\nDirectConnectGameServer=true\nUserName=tester\nLoginServerIP=test\n"
          "LoginServerPort=5");
  Run(config.ReadPackageClientOtherConfig(Type::ePrePublishConfig, false));
  EXPECT_EQ(config.pro_UserName(), "me");
  EXPECT_EQ(config.pro_Passowrd(), "secret");
  EXPECT_EQ(config.por_CDN_URL(), "http://content");
  EXPECT_EQ(LC_Helper::GetServerAdressIP(LC_Helper::ServerType::ST_LOGIN), "test");
  EXPECT_EQ(LC_Helper::GetServerAdressPort(LC_Helper::ServerType::ST_LOGIN), "5");
  Run(config.ReadPackageClientOtherConfig(Type::ePrePublishConfig, true));
  EXPECT_EQ(config.por_CDN_URL(), "http://test");
  EXPECT_THROW(static_cast<void>(config.ReadPackageClientOtherConfig(Type{6}, false)), std::invalid_argument);
}

}  // namespace
