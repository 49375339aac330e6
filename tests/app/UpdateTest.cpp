#include "app/InstalledGame.h"
#include "app/device/UT_SystemInformation.h"
#include "engine/codecs/Compression.h"
#include "engine/codecs/Hash.h"
#include "engine/codecs/Text.h"
#include "engine/ui/widgets/Button.h"
#include "launcher/hotupdate/GS_CDNManager.h"

namespace {

using LauncherState = GS_ProgressController::LauncherState;

// The launcher asks the player on the loading screen of the first scene.
struct UpdateAtStart : InstalledGame {
  ~UpdateAtStart() override { launcher = {}; }

  // As soon as it is to be seen.
  void Click(const std::string& button) {
    engine::Ref<engine::SceneObject> found;
    ASSERT_TRUE(Await([&] { return bool(found = engine::Scenes::FindObject(button)); })) << button;
    found->Get<engine::Button>()->Click();
  }

  GS_ProgressController& launcher = *GS_ProgressController::Instance();
};

TEST_F(UpdateAtStart, ComesBeforeTheGame) {
  const std::string packed = engine::Pack(engine::Packing::Brotli, "news");
  server.On("/initialization.txt", {"RemoteVersion=2.0.0"});
  server.On("/2.0.0/list.txt",
            {engine::Concat("news_2.0.0.bd|", packed.size(), "|", engine::Md5Text(packed))});
  server.On("/2.0.0/news_2.0.0.bd", {packed});
  ASSERT_TRUE(engine::Scenes::Load("GameApp"));
  Click("HotUpdatePopup/Panel/Update");
  EXPECT_EQ(launcher.m_eCurrentState, LauncherState::LS_CONFIRM_HOTUPDATE);
  EXPECT_TRUE(Await([&] { return launcher.m_eCurrentState == LauncherState::LS_INIT_GAME_STEP_2; }));
  EXPECT_EQ(engine::Files::Read(GS_CDNManager::pro_HotUpdateBundlePersistPath() + "/news_2.0.0.bd"), "news");
  EXPECT_EQ(GS_BuildConfigManager::Instance()->pro_LocalVersion(), "2.0.0");
  EXPECT_EQ(UT_SystemInformation::Instance()->m_kClientVersion, "2.0.0") << "what the servers are told";
}

TEST_F(UpdateAtStart, EndsTheProgramWithoutTheContentServer) {
  server.On("/initialization.txt", LoopbackServer::Answer::Error(404, "Not Found"));
  ASSERT_TRUE(engine::Scenes::Load("GameApp"));
  Click("ConnectErrorPopup/Panel/Quit");
  EXPECT_TRUE(app.WantsToQuit());
}

}  // namespace
