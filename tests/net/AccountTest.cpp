#include "engine/ui/widgets/Button.h"
#include "net/LoginFixture.h"
#include "net/OBBDownloader.h"
#include "net/accounts/GameCenterManager.h"
#include "protocol/Account.h"
#include "protocol/Task.h"
#include "stores/player/AS_Account.h"
#include "stores/progress/AS_BeginnerTutorial.h"

namespace {

using engine::MobileService;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using enum SDK_TYPE;

constexpr const char* floating = "UI_SYSTEM_TIPS_ANIMATION";
constexpr const char* dialog = "UI_SYSTEM_COMMON_TIPS_CSHARPE";

struct AccountTest : LoginFixture {
  AccountTest() {
    network.m_eContentState = NetState::NS_Normal;
    Services().facebook.account = {"1", "Ada", "f-token", ""};
    Services().twitter.account = {"2", "Ada", "t-token", "t-secret"};
    Services().googlePlay.account = {"3", "Ada", "g-token", ""};
  }
  ~AccountTest() override { LC_SdkManager::Instance()->ForgetGoogleToken(); }

  void Allow(engine::SignInService& service) {
    service.answer = MobileService::Answer::Success;
    service.Start({});
  }
  // Who signs in: the kind, the token and its secret.
  std::string SignIn(int kind) {
    std::string answer;
    accounts.LoginSDK(static_cast<SDK_TYPE>(kind),
                      [&](SDK_TYPE type, const std::string& token, const std::string& secret) {
                        answer += std::to_string(static_cast<int>(type)) + " " + token + " " + secret;
                      });
    EXPECT_TRUE(Play([&] { return !answer.empty(); }));
    return answer;
  }
  void Answer(const Values& values) { server.On("/handleAccount", {.body = Plain(values)}); }
  std::vector<std::string> Requests() const {
    std::vector<std::string> bodies;
    for (const auto& request : server.Requests("/handleAccount"))
      bodies.push_back(request.body.substr(0, request.body.find("&versionid")));
    return bodies;
  }
  std::string Tip() {
    const auto tip = screens.GetUISystem(floating);
    const auto text = tip ? tip->GetBelow<engine::Text>() : nullptr;
    return text ? text->Content() : "";
  }
  void PlayFor(float seconds) {
    const float end = engine::Clock::Real() + seconds;
    Play([&] { return engine::Clock::Real() > end; });
  }
};

TEST_F(AccountTest, AnswersEverySignIn) {
  for (int kind = 0; kind <= 6; ++kind) EXPECT_EQ(SignIn(kind), "0  ") << kind;
  EXPECT_EQ(accounts.GetCurrentSdkType(), ST_VISITOR);

  Allow(Services().googlePlay);
  Allow(Services().facebook);
  Allow(Services().twitter);
  EXPECT_EQ(SignIn(1), "1 g-token ");
  EXPECT_EQ(SignIn(2), "2 f-token ");
  EXPECT_EQ(SignIn(3), "3 t-token t-secret");
  EXPECT_EQ(SignIn(4), "0  ");

  // A token that comes late, and one that never comes.
  Services().googlePlay.account.token.clear();
  EXPECT_EQ(SignIn(1), "1 g-token ") << "the last one serves";
  LC_SdkManager::Instance()->ForgetGoogleToken();
  const float start = engine::Clock::Real();
  EXPECT_EQ(SignIn(1), "0  ");
  EXPECT_GT(engine::Clock::Real() - start, 2.9f);
  Services().facebook.SignOut();
  Services().facebook.account.token.clear();
  EXPECT_EQ(SignIn(2), "0  ");
}

TEST_F(AccountTest, WritesNoTokenToAFile) {
  Allow(Services().googlePlay);
  SignIn(1);
  engine::Preferences::Shared().Save();
  for (const auto& file : std::filesystem::recursive_directory_iterator(folder / "data")) {
    if (!file.is_regular_file() || file.path().extension() == ".db3") continue;
    EXPECT_THAT(engine::Files::Read(file.path()), testing::Not(HasSubstr("g-token"))) << file.path();
  }
}

TEST_F(AccountTest, RemembersHowThePlayerSignedIn) {
  accounts.SetLastLoginAccountSDKType(2);
  accounts.SetLastLoginAccountSDKType(-2);
  EXPECT_EQ(accounts.LastLoginAccountSDKType(), 2);
  engine::Preferences::Shared().SetInt(LC_AccountController::LAST_LOGIN_ACCOUNT_TYPE, -1);
  EXPECT_EQ(accounts.LastLoginAccountSDKType(), 0);
  EXPECT_FALSE(engine::Preferences::Shared().Has(LC_AccountController::LAST_LOGIN_ACCOUNT_TYPE));
  accounts.SetBindAccoundUUID("u1");
  accounts.SetBindAccoundUUID("");
  EXPECT_EQ(accounts.BindAccoundUUID(), "u1");

  // The store of bound accounts keeps it in step.
  Protocol::ST_Asset_Account_PB names;
  const auto take = [&](uint32_t version) {
    NW_DataForm form;
    form.AddEntry("as_account", Number(version) + GamePBSerializer::Encode(names));
    game.m_kAS_Account->ParseResponData(form);
    return accounts.LastLoginAccountSDKType();
  };
  names.gamecenterName = "g";
  EXPECT_EQ(take(2), 0);
  names.ttName = "t";
  EXPECT_EQ(take(3), 3);
  names.ggName = "g";
  EXPECT_EQ(take(4), 3);
  names.ttName = "";
  EXPECT_EQ(take(5), 1);
  EXPECT_TRUE(accounts.IsPlatformBound(4));
  EXPECT_FALSE(accounts.IsPlatformBound(3));
}

TEST_F(AccountTest, BindsAPlatformAccount) {
  Allow(Services().twitter);
  struct Case {
    uint32_t status, result;
    int kind;
    std::string tip;
  };
  for (const Case& each : {Case{1, 3, 0, "This account is bound to another player."}, Case{1, 2, 0, ""},
                           Case{0, 1, 0, ""}, Case{1, 1, 3, "The account is bound."}}) {
    Answer({{"status", Number(each.status)}, {"bind_result", Number(each.result)}});
    const size_t before = Requests().size();
    accounts.BindPlatform(3);
    ASSERT_TRUE(Play([&] {
      return Requests().size() > before && static_cast<int>(accounts.GetCurrentSdkType()) == each.kind;
    }));
    if (!each.tip.empty()) {
      EXPECT_TRUE(Play([&] { return Tip() == each.tip; }));
    }
    EXPECT_EQ(accounts.LastLoginAccountSDKType(), each.kind);
    PlayFor(5);
  }
  EXPECT_EQ(Requests().front(), "uid=0&ctrl_type=1&account_type=3&id_token=t-token&secret=t-secret");
}

TEST_F(AccountTest, ServesScripts) {
  Allow(Services().twitter);
  Answer({{"status", Number(1)}, {"bind_result", Number(4)}});
  Run(R"(
    local accounts = LC_AccountController.Instance
    accounts.LastLoginAccountSDKType = 3
    accounts.BindAccoundUUID = "u1"
    kept = LC_AccountController.LAST_LOGIN_ACCOUNT_TYPE .. " " .. accounts.LastLoginAccountSDKType ..
           " " .. accounts.BindAccoundUUID
    accounts:AccountLogin(function(kind, token, secret)
      signedIn = kind .. " " .. token .. " " .. secret .. " " .. accounts:GetCurrentSdkType()
      accounts:BindSDKPlatform(kind, token, secret, function(task)
        result = task.m_kResponseData:GetUint32("bind_result")
        return true
      end)
    end))");
  EXPECT_EQ(Run("return kept").Text(), "LAST_LOGIN_ACCOUNT_TYPE 3 u1");
  EXPECT_EQ(Run("return signedIn").Text(), "3 t-token t-secret 3");
  EXPECT_TRUE(Play([&] { return Run("return tostring(result)").Text() == "4"; }));
}

TEST_F(AccountTest, SwitchesToTheAccountOfAnotherPlatform) {
  Allow(Services().twitter);
  accounts.SwitchPlatform(4);  // which nobody has here
  ASSERT_TRUE(Play([&] { return Tip() == "The platform is not ready. Please try again."; }));

  // Not bound yet: the player decides, and a new account comes.
  server.On("/handleAccount", [](const LoopbackServer::Request& request) {
    const bool asks = request.Field("ctrl_type") == "2";
    return LoopbackServer::Answer{
        .body = asks ? Plain({{"status", Number(1)}, {"query_result", Number(0)}})
                     : Plain({{"status", Number(1)}, {"switch_result", Number(1)}, {"uuid", "new"}})};
  });
  accounts.SwitchPlatform(3);
  ASSERT_TRUE(Play([&] { return screens.IsUIOpened(dialog); }));
  PlayFor(0.1f);
  EXPECT_EQ(accounts.BindAccoundUUID(), "");
  engine::Scenes::FindObject("Yes")->Get<engine::Button>()->Click();
  ASSERT_TRUE(Play([&] { return accounts.BindAccoundUUID() == "new"; }));
  EXPECT_EQ(accounts.LastLoginAccountSDKType(), 3);
  EXPECT_THAT(
      Requests(),
      ElementsAre("uid=0&ctrl_type=2&account_type=3&id_token=t-token&secret=t-secret",
                  "uid=0&ctrl_type=3&account_name=device&account_type=3&id_token=t-token&secret=t-secret"));
}

TEST_F(AccountTest, TrustsGameCenterOnlyWithAWholeIdentity) {
  engine::SignInService& service = Services().gameCenter;
  service.account.userId = "player";
  service.answer = MobileService::Answer::Success;
  GameCenterManager& manager = *GameCenterManager::GetInstance();
  EXPECT_EQ(GameCenterManager::GetInstance(), &manager);
  std::string answer;
  const auto ask = [&](const char* json) {
    service.answer = MobileService::Answer::Silence;
    manager.Authenticate(
        [&](bool success, const std::string& message) { answer = (success ? "+" : "-") + message; });
    service.answer = MobileService::Answer::Success;
    service.SignIn({}, {});
    engine::Scenes::FindObject("_GameCenterManager_")->Send("IOSGameGameCenterAuthSuccess", json);
    return answer;
  };
  EXPECT_EQ(ask(R"({"data": "d", "puk": "p", "sig": "s3cret"})"), "+success");
  EXPECT_EQ(manager.GetAuthData()->m_sPlayerId, "player");
  EXPECT_EQ(ask(R"({"data": "d", "puk": "p", "sig": ""})"),
            "- GameCenter auth success but result json is invalid!");
  EXPECT_EQ(ask(R"({"puk": "p", "sig": "s3cret"})"), "-GameCenter auth success but result json is invalid!");
  EXPECT_EQ(ask(""), "-GameCenter result token is null or empty!!");
  EXPECT_THAT(log, testing::Each(testing::Not(HasSubstr("s3cret"))));
  engine::Scenes::FindObject("_GameCenterManager_")->Send("IOSGameGameCenterAuthFail", "cancelled");
  EXPECT_EQ(answer, "-cancelled");
  manager.Authenticate([&](bool, const std::string& message) { answer = message; });
  EXPECT_EQ(answer, "isn't ios platform");
}

TEST_F(AccountTest, TellsTheServicesOfFirstTimes) {
  const auto answers = {"addfirsttutorialtimes", "UploadFcmToken"};
  for (const std::string name : answers) server.On("/" + name, {.body = Plain({})});
  Services().push.answer = MobileService::Answer::Success;
  LC_SdkManager::Instance()->Init();
  Services().attribution.calls.clear();

  Protocol::ST_BeginnerTutorialAsset_PB tutorial;
  for (const auto& [type, count] : std::map<uint32_t, uint32_t>{{102, 1}, {103, 2}, {104, 1}, {110, 1}}) {
    tutorial.FirstTutorialTime.push_back(std::make_shared<Protocol::ST_FirstTutorialAsset_PB>());
    tutorial.FirstTutorialTime.back()->tutorialType = type;
    tutorial.FirstTutorialTime.back()->tutorialTime = count;
  }
  NW_DataForm form;
  form.AddEntry("as_beginner_tutorial", Number(2) + GamePBSerializer::Encode(tutorial));
  game.m_kAS_BeginngerTutorial->ParseResponData(form);
  EXPECT_THAT(
      Services().attribution.calls,
      ElementsAre(
          MobileService::Call{"SendEvent",
                              {"af_first_rename", "af_server_id=0", "af_date_a=0", "af_customer_user_id=0"}},
          MobileService::Call{"SendEvent",
                              {"af_first_create_alliance", "af_date_a=0", "af_customer_user_id=0"}}));
  Services().push.onToken.Raise("");
  Services().push.onToken.Raise("phone");
  EXPECT_TRUE(Play([&] { return server.Requests("/UploadFcmToken").size() == 1; }));
  EXPECT_EQ(server.Requests("/UploadFcmToken")[0].Field("Token"), "phone");
  EXPECT_THAT(server.WaitForRequests(2, "/addfirsttutorialtimes"), SizeIs(2));
  EXPECT_THAT(log, testing::Contains("firebase token is invalid"));
  LC_SdkManager::m_sFCMToken.clear();
}

TEST_F(AccountTest, StartsTheGameOnlyWithItsFiles) {
  auto& files = engine::SceneObject::New("files").Add<OBBDownloader>();
  int starts = 0;
  files.SetGameStartListner([&] { ++starts; });
  Services().expansionFiles.folder.reset();
  files.CheckGoogleOBB();
  Services().expansionFiles.available = false;
  files.CheckGoogleOBB();
  EXPECT_EQ(starts, 0);
  EXPECT_THAT(log, SizeIs(2));
  Services().expansionFiles = {};
  files.CheckGoogleOBB();
  EXPECT_EQ(starts, 1);
  EXPECT_THAT(Services().expansionFiles.calls, IsEmpty());
  Services().expansionFiles.mainFile.reset();
  files.CheckGoogleOBB();
  EXPECT_THAT(Services().expansionFiles.calls, SizeIs(1));
}

}  // namespace
