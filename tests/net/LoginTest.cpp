#include "engine/ui/widgets/Button.h"
#include "net/LoginFixture.h"
#include "net/login/ApplicationManager.h"
#include "net/login/LC_ReLogin.h"
#include "net/login/UI_System_Login.h"
#include "protocol/Player.h"
#include "stores/player/AS_Statics.h"
#include "stores/player/AS_UserInfo.h"
#include "world/data/LC_WorldManager.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr const char* notice = "Failure/Panel/Message";

struct LoginTest : LoginFixture {
  void Answer(uint32_t status, const std::string& host = "") {
    server.On("/quicklogin", {.body = Plain({{"uid", "77"}, {"status", Number(status)}, {"host", host}})});
  }
  std::string Host() const { return "127.0.0.1:" + std::to_string(server.Port()); }
  void AnswerWithPlayer(uint32_t status = 1) {
    Protocol::ST_CharBasic_PB player;
    player.uid = 77;
    player.charname = "Ada";
    player.location = 5006;
    server.On("/getdata", {.body = Plain({{"status", Number(status)},
                                          {"serverinittime", NW_Helper::SerializeUint64(1234)},
                                          {"warcityid", Number(9)},
                                          {"st", NW_Helper::SerializeUint64(5000)},
                                          {"skey", "the key"},
                                          {"as_charbasic", Number(1) + GamePBSerializer::Encode(player)}})});
  }
  void Open() { screens.LoadUISystem("UI_SYSTEM_LOGIN"); }
  std::vector<std::string> Sent(const std::string& path, const std::string& field) const {
    std::vector<std::string> values;
    for (const LoopbackServer::Request& request : server.Requests(path))
      values.push_back(*request.Field(field));
    return values;
  }
};

TEST_F(LoginTest, TakesThePlayerIntoTheCity) {
  LC_LuaManager::Instance()->LuaState()->RunText(R"(
    lua_Statistics = {SetOpenSeverTime = function(time) opened = tostring(time) end,
                      SetCityWarBraodCastData = function(id, level) war = id .. " " .. level end})",
                                                 "test");
  Answer(1, Host());
  AnswerWithPlayer();
  Open();
  ASSERT_TRUE(Play([&] { return network.SessionKey().has_value(); }));
  EXPECT_THAT(
      server.Requests("/quicklogin").at(0).body,
      testing::MatchesRegex("username=device&password=[0-9.]*&logintype=1&idtoken=&secret=&puk=&uid=0.*"));
  EXPECT_THAT(
      server.Requests("/getdata").at(0).body,
      testing::MatchesRegex("uid=77&language=.*&platform=.*&device_idfa=.*&device_idfv=.*&country_code=.*"
                            "&mac=.*&device_id=.*&device_mode=.*&device_name=.*&device_type=.*"
                            "&device_version=.*&system_version=.*&system_name=.*&client_version=.*"
                            "&ns_file_system_size=.*&ns_file_system_free_size=.*&jail_broken=0&channel=.*"
                            "&network=.*&resolution=.*&time_region=GMT.*&local_time=[0-9]*&versionid=.*"));
  EXPECT_EQ(network.SessionKey(), "the key");
  EXPECT_EQ(network.m_eContentState, NetState::NS_Normal);
  EXPECT_EQ(game.m_kAS_UserInfo->UserName(), "Ada");
  EXPECT_EQ(game.m_kAS_Statics->GetServerOpenTime(), 1234);
  EXPECT_EQ(time.GetServerTime(), 5000u);
  EXPECT_EQ(LC_WorldManager::Instance()->GetCenterTileID(), 5006);
  EXPECT_EQ(Run("return opened .. ' ' .. war").Text(), "1234 9 0");
  EXPECT_EQ(Services().attribution.calls.back(),
            (engine::MobileService::Call{"SendEvent", {"af_login", "af_param_1=77", "af_param_2=0"}}));

  screens.UnLoadUISystem("UI_SYSTEM_LOGIN");
  Play([] { return true; });
  EXPECT_EQ(server.Requests("/getdata").size(), 1u);
}

TEST_F(LoginTest, EndsWithWhatTheServersSay) {
  struct Case {
    uint32_t login;
    std::string host;
    uint32_t data;
    const char* place;
    const char* text;
  };
  const char* title = "Maintenance/Panel/Title";
  network.m_eContentState = NetState::NS_NotContent;
  for (const Case& each :
       {Case{4, "", 0, notice, "This account may not sign in."}, Case{6, "", 0, title, "Maintenance"},
        Case{1, "", 0, title, "Maintenance"}, Case{1, Host(), 4, notice, "This account may not sign in."}}) {
    Answer(each.login, each.host);
    AnswerWithPlayer(each.data);
    const size_t before = server.Requests("/quicklogin").size();
    Open();
    EXPECT_TRUE(Play([&] { return Shown(each.place) == each.text; })) << each.login;
    const float end = engine::Clock::Real() + 3;
    Play([&] { return engine::Clock::Real() > end; });
    EXPECT_EQ(server.Requests("/quicklogin").size(), before + 1) << "it doesn't try again";
    EXPECT_NE(Shown(title).empty(), Shown(notice).empty()) << "one at a time";
    screens.UnLoadUISystem("UI_SYSTEM_LOGIN");
    Play([] { return true; });
  }
  EXPECT_FALSE(network.SessionKey());
  EXPECT_NE(network.m_eContentState, NetState::NS_Normal);
}

TEST_F(LoginTest, GivesUpOnAServerThatRejectsEveryToken) {
  Services().googlePlay.answer = engine::MobileService::Answer::Success;
  Services().googlePlay.account = {"me", "Ada", "g-token", ""};
  accounts.SetLastLoginAccountSDKType(1);
  Answer(2);
  Open();
  ASSERT_TRUE(Play([&] { return !Shown(notice).empty(); }));
  EXPECT_THAT(Sent("/quicklogin", "logintype"),
              ElementsAre("2", "2", "2", "2", "2", "1", "1", "1", "1", "1"));
  EXPECT_EQ(Sent("/quicklogin", "idtoken").front(), "g-token");
  const std::vector<std::string> times = Sent("/quicklogin", "password");
  for (size_t i = 1; i < times.size(); ++i)
    EXPECT_GE(std::stof(times[i]) - std::stof(times[i - 1]), 1.5f) << i;
  EXPECT_EQ(Shown(notice), "The servers can't be reached. Please try again later.");
  EXPECT_EQ(Shown("Progress/State"), "There is no connection to the server.");
  EXPECT_THAT(log, Contains("Connect login server error,please check your network."));
}

TEST_F(LoginTest, TriesAgainAfterEachKindOfFailure) {
  const LoopbackServer::Answer failures[] = {LoopbackServer::Answer::Error(503, "Busy"),
                                             {.body = "no answer"},
                                             {.body = Plain({{"status", Number(3)}, {"secret", "s3cret"}})},
                                             LoopbackServer::Answer::Silence()};
  server.On("/quicklogin", [this, failures](const auto&) {
    const size_t count = server.Requests("/quicklogin").size();
    return count <= std::size(failures)
               ? failures[count - 1]
               : LoopbackServer::Answer{.body =
                                            Plain({{"uid", "77"}, {"status", Number(1)}, {"host", Host()}})};
  });
  server.On("/getdata", LoopbackServer::Answer::Error(500, "Broken"));
  Open();
  ASSERT_TRUE(Play([&] { return !Shown(notice).empty(); }));
  EXPECT_EQ(server.Requests("/quicklogin").size(), 5u);
  EXPECT_EQ(server.Requests("/getdata").size(), 5u);
  EXPECT_THAT(log, Contains("Connect login server failure and try to re-connect it.times:1"));
  EXPECT_THAT(log, Contains("Connect login server timeout and try to re-connect it.times:4"));
  EXPECT_THAT(log, Contains("Connect GameServer Error: Broken"));
  EXPECT_THAT(log, Contains("Connect game server error,please check your network."));
  EXPECT_THAT(log, testing::Not(Contains(HasSubstr("s3cret"))));
}

TEST_F(LoginTest, ASecondSignInWaitsForTheRequestOfTheFirst) {
  server.On("/quicklogin", LoopbackServer::Answer::Silence());
  Open();
  ASSERT_TRUE(Play([&] { return server.Requests("/quicklogin").size() == 1; }));
  const auto login = screens.GetUISystem("UI_SYSTEM_LOGIN")->Get<UI_System_Login>();
  login->_accountLoginCallback(SDK_TYPE::ST_GOOGLE, "b", "");
  ASSERT_TRUE(Play([&] { return server.Requests("/quicklogin").size() == 2; }));
  EXPECT_THAT(Sent("/quicklogin", "idtoken"), ElementsAre("", "b"));
  const std::vector<std::string> times = Sent("/quicklogin", "password");
  EXPECT_GE(std::stof(times[1]) - std::stof(times[0]), 15);
}

TEST_F(LoginTest, SignsInAsAVisitorWhereTheKindOfTheLastTimeIsMissing) {
  Answer(4);
  for (const int kind : {4, 6}) {
    accounts.SetLastLoginAccountSDKType(kind);
    Open();
    ASSERT_TRUE(Play([&] { return !Shown(notice).empty(); }));
    screens.UnLoadUISystem("UI_SYSTEM_LOGIN");
    Play([] { return true; });
  }
  EXPECT_THAT(Sent("/quicklogin", "logintype"), ElementsAre("1", "1"));
}

TEST_F(LoginTest, GoesStraightToTheGameServerWhereItIsTold) {
  Configure("DirectConnectGameServer=true\nUserName=12\n");
  engine::Preferences::Shared().SetText("username", "34");
  AnswerWithPlayer();
  Open();
  ASSERT_TRUE(Play([&] { return network.SessionKey().has_value(); }));
  EXPECT_THAT(Sent("/getdata", "uid"), ElementsAre("34"));
  EXPECT_THAT(server.Requests("/quicklogin"), IsEmpty());
}

TEST_F(LoginTest, SignsInWithoutAScreen) {
  using testing::MatchesRegex;
  Answer(6);
  AnswerWithPlayer();
  Finish(LC_ReLogin::ReLogin());
  EXPECT_EQ(network.SessionKey(), "the key");
  EXPECT_EQ(game.m_kAS_UserInfo->UserName(), "") << "nothing else changes";
  EXPECT_TRUE(screens.IsUIOpened("UI_SYSTEM_COMMON_TIPS_CSHARPE")) << "the player may leave";
  EXPECT_THAT(server.Requests("/quicklogin").back().body,
              MatchesRegex("username=device&password=[0-9.]*&logintype=1&idtoken=&secret=&uid=0.*"));
  EXPECT_THAT(server.Requests("/getdata").back().body,
              MatchesRegex("uid=77&.*&resolution=[^&]*&versionid=.*"));
  AnswerWithPlayer(4);
  Finish(LC_ReLogin::ReLogin());
  EXPECT_FALSE(network.SessionKey());

  AnswerWithPlayer();
  server.On("/quicklogin", {.body = Plain({{"uid", NW_Helper::SerializeUint64(77)}})});
  Finish(ApplicationManager::Instance()->_processLogin());
  EXPECT_EQ(network.SessionKey(), "the key");
  EXPECT_EQ(game.m_kAS_UserInfo->UserName(), "Ada");
  EXPECT_THAT(server.Requests("/getdata").back().body,
              MatchesRegex("uid=77&language=1&.*&jail_broken=0&versionid=.*"));
}

TEST_F(LoginTest, LetsScriptsChangeTheLanguage) {
  EXPECT_FALSE(app.WantsToQuit());
  Run("ApplicationManager.Instance:ChangeLanguageAndLoad(1)");
  EXPECT_EQ(engine::Preferences::Shared().GetInt(LC_Helper::LANGUAGE), 1);
  EXPECT_TRUE(app.WantsToQuit());
}

TEST_F(LoginTest, AsksForConsentFirst) {
  engine::Preferences::Shared().Delete(LC_Helper::FIRSTLOGIN);
  Answer(4);
  Open();
  ASSERT_TRUE(Play([&] { return screens.IsUIOpened("UI_SYSTEM_USER_AGREENMENT"); }));
  Play([] { return true; });
  EXPECT_EQ(Shown("Panel/Title"), "User agreement");
  EXPECT_THAT(server.Requests("/quicklogin"), IsEmpty());
  engine::Scenes::FindObject("Panel/Accept")->Get<engine::Button>()->Click();
  ASSERT_TRUE(Play([&] { return !Shown(notice).empty(); }));
  EXPECT_EQ(engine::Preferences::Shared().GetInt(LC_Helper::FIRSTLOGIN), 1);
  EXPECT_FALSE(screens.IsUIOpened("UI_SYSTEM_USER_AGREENMENT"));
  EXPECT_FALSE(app.WantsToQuit());
  engine::Scenes::FindObject("Failure/Panel/Quit")->Get<engine::Button>()->Click();
  EXPECT_TRUE(app.WantsToQuit());
}

}  // namespace
