#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/platform/services/MobileServices.h"

namespace engine {
namespace {

using Answer = MobileService::Answer;
using Call = MobileService::Call;

struct MobileServicesTest : testing::Test {
  MobileServices& services = MobileServices::Instance();
  std::string heard;
  MobileService::Done done = [this](bool success, std::string message) {
    // A failure without a message gets its own wording, so the expected "no " also proves that a
    // reason was given.
    heard += success ? "yes " : message.empty() ? "no reason " : "no ";
  };

  // The instance outlives the test, so a fresh value replaces it; otherwise accounts, answers and
  // recorded calls would leak into the next test.
  ~MobileServicesTest() override { services = MobileServices(); }
};

TEST_F(MobileServicesTest, NothingSucceedsUnlessToldTo) {
  services.facebook.account = {"7", "Ann", "token", "secret"};
  services.facebook.Start({}, done);
  services.facebook.SignIn({"email"}, done);
  EXPECT_EQ(heard, "yes no ") << "it starts, but nobody signs in";
  EXPECT_FALSE(services.facebook.IsSignedIn());
  EXPECT_EQ(services.facebook.CurrentAccount().token, "");
  EXPECT_EQ(services.push.Check(), PushService::State::InstallationNeeded);
  EXPECT_EQ(services.ids.AdvertisingId(), std::nullopt);
  EXPECT_THROW(services.storePage.Open("game", "store"), std::runtime_error);
  EXPECT_TRUE(services.expansionFiles.available && services.expansionFiles.mainFile)
      << "without it the game never starts";
}

TEST_F(MobileServicesTest, AnswersAsToldAndRemembersWhatItWasAsked) {
  SignInService& twitter = services.twitter;
  twitter.account.token = "token";
  // With this answer the callback is not called at all, but the request still counts as a call
  // below.
  twitter.answer = Answer::Silence;
  twitter.SignIn({}, done);
  EXPECT_EQ(heard, "");
  twitter.answer = Answer::Success;
  twitter.SignIn({"email"}, done);
  EXPECT_EQ(heard, "yes ");
  EXPECT_EQ(twitter.CurrentAccount().token, "token");
  twitter.SignOut();
  EXPECT_FALSE(twitter.IsSignedIn());
  EXPECT_EQ(twitter.calls, (std::vector<Call>{{"SignIn", {}}, {"SignIn", {"email"}}, {"SignOut", {}}}));

  services.attribution.SendEvent("af_login", {{"b", "1"}, {"a", "2"}});
  // Pairs are recorded as key=value in the order given, b before a, not sorted.
  EXPECT_EQ(services.attribution.calls, (std::vector<Call>{{"SendEvent", {"af_login", "b=1", "a=2"}}}));
}

}  // namespace
}  // namespace engine
