/*
 * Sends pictures through the upload manager in two stages on this machine: a request to the game
 * server for a permission, then a form posted to the storage named in the token. Permit and
 * storage.On choose what the two servers answer, Start hands over a picture, and Upload steps the
 * app until the callback has added a line to ends. The manager is one shared instance that
 * outlives each test, so the fixture calls Init on it before and after.
 */
#include "engine/core/Clock.h"
#include "engine/graphics/Texture.h"
#include "net/GameServerFixture.h"
#include "net/transfer/UT_CustomFileUploadManager.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using Answer = LoopbackServer::Answer;

// The game server gives permissions for a storage service that is on this machine, too.
struct UploadTest : GameServerFixture {
  UploadTest() {
    // The timeouts are reached by stepping frames of a chosen length, not by waiting. The setting
    // is static, so the destructor has to take it back for the tests that follow.
    engine::Clock::LetRealTimeFollowFrames(true);
    game._initAssets();
    uploads.Init();
    Permit(TokenFor(storage));
    storage.On("/", Answer{});
  }
  ~UploadTest() override {
    // The callbacks hold this fixture's address while the manager lives on, so Init runs again
    // while ends still exists.
    uploads.Init();
    engine::Clock::LetRealTimeFollowFrames(false);
  }

  void Permit(const std::string& token, uint32_t status = 1) {
    server.On("/handleUserUploadFile",
              {.body = Plain({{"status", NW_Helper::SerializeUint32(status)}, {"token", token}})});
  }
  // Doesn't wait. The end shows up in ends as the file name with " +" for success or " -" for
  // failure.
  void Start(const std::string& name) {
    uploads.RequestUpLoad(
        UT_CustomFileUploadManager::UploadType::UT_IMAGE, name, "\xFF\xD8",
        [this](bool success, std::string file) { ends.push_back(file + (success ? " +" : " -")); });
  }
  // How it ended.
  std::string Upload(const std::string& name = "1700000000.png") {
    // An end left from an earlier upload would stop the wait below at once.
    ends.clear();
    Start(name);
    EXPECT_TRUE(StepUntil([&] {
      uploads.Update();
      return !ends.empty();
    }));
    // The manager must be idle as soon as the callback has run, so that a test can start the next
    // upload directly.
    EXPECT_FALSE(uploads.pro_Uplading());
    return ends.back();
  }

  LoopbackServer storage;
  UT_CustomFileUploadManager& uploads = *UT_CustomFileUploadManager::Instance();
  std::vector<std::string> ends;
};

TEST_F(UploadTest, PutsAPictureIntoTheStorage) {
  EXPECT_EQ(Upload(), "1700000000.png +");
  EXPECT_THAT(LastBody("handleUserUploadFile"),
              testing::StartsWith("uid=0&ctrl_type=1&file_name=1700000000.png&"));

  // Each part states the length of its own value, so "sig=" gets a Content-Length of 4.
  const auto part = [](const std::string& name, const std::string& value) {
    return "--71c334dd-5119-4436-b1ce-db1e936b5bcf\r\nContent-Disposition: form-data; name=\"" + name +
           "\"\r\nContent-Length: " + std::to_string(value.size()) + "\r\n\r\n" + value + "\r\n";
  };
  // The comparison fixes the order of the parts too, with the file last. Its length of 2 is that
  // of the bytes FF D8 from Start.
  const std::string body = part("name", "1700000000.png") + part("key", "avatar/${filename}") +
                           part("policy", "pol") + part("OSSAccessKeyId", "key") +
                           part("success_action_status", "200") + part("signature", "sig=") +
                           "--71c334dd-5119-4436-b1ce-db1e936b5bcf\r\n"
                           "Content-Disposition: form-data; name=\"file\"; filename=\"1700000000.png\"\r\n"
                           "Content-Type: image/png\r\nContent-Length: 2\r\n\r\n\xFF\xD8\r\n"
                           "--71c334dd-5119-4436-b1ce-db1e936b5bcf--\r\n";
  ASSERT_THAT(storage.Requests(), SizeIs(1));
  const LoopbackServer::Request request = storage.Requests()[0];
  EXPECT_EQ(request.body, body);
  // ElementsAre allows no further header and no other order. substr(7) cuts off the scheme and its
  // slashes, which Host doesn't carry.
  EXPECT_THAT(
      request.headers,
      ElementsAre(
          testing::Pair("Content-Type", "multipart/form-data; boundary=71c334dd-5119-4436-b1ce-db1e936b5bcf"),
          testing::Pair("Content-Length", std::to_string(body.size())),
          testing::Pair("Host", storage.Address().substr(7)), testing::Pair("Connection", "Keep-Alive"),
          testing::Pair("Accept-Encoding", "gzip"), testing::Pair("User-Agent", "okhttp/3.10.0")));
}

TEST_F(UploadTest, FailsOnceAndIsFreeForTheNext) {
  storage.On("/", Answer{.body = "200 OK", .status = 403, .message = "Forbidden"});
  EXPECT_EQ(Upload("a"), "a -") << "only the status counts";
  storage.On("/", Answer::HangUp());
  EXPECT_EQ(Upload("b"), "b -");
  // Two uploads, two requests: neither failure led to a second try.
  EXPECT_THAT(storage.Requests(), SizeIs(2));

  // These must fail before the storage sees a request; the count of 2 further down shows it. The
  // first host carries an escaped line break, and names under .invalid are reserved and never
  // resolve.
  for (const std::string& token : {TokenFor("127.0.0.1\\r\\nX: y"), TokenFor("name.invalid"), TokenFor(""),
                                   std::string("{"), std::string()}) {
    Permit(token);
    EXPECT_EQ(Upload("c"), "c -") << token;
  }
  Permit(TokenFor(storage));
  // A quote would end the quoted file name in the header of its part, so the upload fails although
  // the permission is good.
  EXPECT_EQ(Upload("quote\"d"), "quote\"d -");
  log.clear();
  // The token is good here, so it is the status alone that refuses.
  Permit(TokenFor(storage), 3);
  EXPECT_EQ(Upload("d"), "d -");
  EXPECT_THAT(log, ElementsAre("请求上传url失败"));
  server.On("/handleUserUploadFile", {.body = "garbage"});
  EXPECT_EQ(Upload("e"), "e -");
  EXPECT_THAT(storage.Requests(), SizeIs(2)) << "nothing more was sent";

  // After all these failures the same manager must still carry an upload through.
  Permit(TokenFor(storage));
  storage.On("/", Answer{});
  EXPECT_EQ(Upload("f"), "f +");
}

TEST_F(UploadTest, EndsAnUploadThatNobodyAnswers) {
  const auto wait = [&](float seconds) {
    app.Step(seconds);
    uploads.Update();
  };
  // With game time at a standstill the timeouts must still run, so they can't count scaled time.
  engine::Clock::SetScale(0);  // as while a battle is held
  network.m_eContentState = NetState::NS_NotContent;
  Start("before the login");
  // Comes while the first is under way. Its callback never runs: "dropped" is in none of the lists
  // below.
  Start("dropped");
  // The limit lies between 11 and 13 seconds: nothing has ended after this step, and the first
  // upload has after two more seconds.
  wait(11);
  EXPECT_THAT(ends, IsEmpty());
  wait(2);
  EXPECT_THAT(ends, ElementsAre("before the login -"));

  network.m_eContentState = NetState::NS_Normal;
  storage.On("/", Answer::Silence());
  Start("stalled");
  // Once the storage holds the request, the 31 seconds below count against its answer and not
  // against the permission.
  ASSERT_TRUE(StepUntil([&] {
    uploads.Update();
    return storage.Requests().size() == 1;
  }));
  wait(31);
  EXPECT_THAT(ends, ElementsAre("before the login -", "stalled -"));
  storage.On("/", Answer{});
  EXPECT_EQ(Upload("next"), "next +");
}

TEST_F(UploadTest, PreparesPictures) {
  EXPECT_EQ(uploads.GetPngBytesFormTexture(nullptr), std::nullopt);
  // Decoding the bytes checks that they are a picture without fixing how they are compressed.
  EXPECT_TRUE(engine::Picture::Decode(*uploads.GetPngBytesFormTexture(engine::Texture::White())));
}

}  // namespace
