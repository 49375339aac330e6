/*
 * Checks that a client log reaches the storage server once and that a tip tells how it went. The
 * reports object starts the upload, the game server's answer supplies a token for the storage, and
 * the shared upload manager sends the file there, with local servers at both ends.
 */
#include "app/log/GS_GameLog.h"
#include "engine/platform/Files.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "net/transfer/UT_CustomFileUploadManager.h"
#include "ui/SandboxScreens.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

TEST_F(SandboxScreens, SendTheLogOnce) {
  LoopbackServer storage;
  storage.On("/", LoopbackServer::Answer{});
  auto& uploads = *UT_CustomFileUploadManager::Instance();
  uploads.Init();
  server.On("/handleUserUploadFile",
            {.body = Plain({{"status", NW_Helper::SerializeUint32(1)}, {"token", TokenFor(storage)}})});
  auto& reports = engine::SceneObject::New("UT_ReportManager").Add<UT_ReportManagerImpl>();
  time.SetServerTime(1'700'000'000);
  reports.UpLoadClientLog();
  EXPECT_FALSE(uploads.pro_Uplading()) << "there is none";
  engine::Files::Write(GS_GameLog::ClientLogPath(), "");
  reports.UpLoadClientLog();
  EXPECT_FALSE(uploads.pro_Uplading());

  engine::Files::Write(GS_GameLog::ClientLogPath(), "The castle fell.");
  reports.UpLoadClientLog();
  // The second call comes while the first upload is under way and must not add a request.
  reports.UpLoadClientLog();
  EXPECT_TRUE(StepUntil([&] {
    uploads.Update();
    return !uploads.pro_Uplading();
  }));
  ASSERT_THAT(storage.Requests(), SizeIs(1));
  EXPECT_THAT(storage.Requests()[0].body, HasSubstr("The castle fell."));
  // The name carries the server time that was set above.
  EXPECT_THAT(storage.Requests()[0].body, HasSubstr("ClientLog_1700000000.log"));
  EXPECT_THAT(Tips(), Contains(Say(11000490)));
  // The manager is a singleton that outlives this test, so it is initialised again for its next
  // user.
  uploads.Init();
}

TEST_F(SandboxScreens, DoNotThankForALogThatWasLost) {
  auto& reports = engine::SceneObject::New("UT_ReportManager").Add<UT_ReportManagerImpl>();
  // The callback is called directly, without an upload; the failure gives exactly one tip.
  reports.UploadClientLogCallback(false, "ClientLog_1.log");
  EXPECT_THAT(Tips(), ElementsAre(Say(20001334)));
}

}  // namespace
