#include "engine/platform/Device.h"
#include "engine/platform/Preferences.h"
#include "net/GameServerFixture.h"
#include "net/NW_Request.h"
#include "protocol/Account.h"
#include "protocol/Alliance.h"
#include "protocol/March.h"
#include "stores/social/AS_League.h"
#include "stores/world/AS_GlobalAction.h"
#include "ui/screens/UISystem_DebugConsole.h"
#include "world/data/LC_WorldManager.h"
#include "world/marches/LC_GlobalActionManager.h"

namespace {

using namespace std::string_literals;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct RequestTest : GameServerFixture {
  RequestTest() {
    for (const char* path : {"/ask", "/poll"}) server.On(path, {.body = Plain({}, 42)});
  }
};

TEST_F(RequestTest, WritesEachKindOfValue) {
  const struct {
    NW_Param::Field param;
    std::string sent;
    std::optional<std::string> kept;
  } cases[] = {
      {NW_Param::Int("a", -5), "-5", "\xFF\xFF\xFF\xFB"},
      {NW_Param::UInt("a", 4000000000u), "4000000000", "\xEE\x6B\x28\x00"s},
      {NW_Param::ULong("a", UINT64_MAX), "18446744073709551615", std::string(8, '\xFF')},
      {NW_Param::String("a", "Käse"), "Käse", "Käse"},
      {std::make_shared<NW_Param_LuaPB>("a", "\x08\x2A"), "CCo=", "\x08\x2A"},
      {NW_Param::Numbers("a", {42}), "CCo=", "\x08\x2A"},
      {NW_Param::Message<Protocol::ST_Uint64List_PB>("a", nullptr), "", std::nullopt},
  };
  for (const auto& each : cases) {
    EXPECT_EQ(each.param->GetValueString(), each.sent);
    EXPECT_EQ(each.param->GetBytes(), each.kept);
  }

  const auto march = std::make_shared<Protocol::ST_GlobalActionVersionList_PB>();
  march->list = {nullptr};
  const NW_Param_PB<Protocol::ST_GlobalActionVersionList_PB> damaged("a", march);
  EXPECT_EQ(damaged.GetValueString(), "");
  EXPECT_THAT(log, IsEmpty());
  EXPECT_EQ(damaged.GetBytes(), std::nullopt);
  EXPECT_THAT(log, ElementsAre(HasSubstr("Can't Encode PB ")));
}

TEST_F(RequestTest, SendsTheCallersFieldsBeforeItsOwn) {
  Ask("ask", {NW_Param::Int("level", -3), NW_Param::String("name", "a b&c=ä")});
  EXPECT_EQ(LastBody("ask"), "level=-3&name=a%20b%26c%3D%C3%A4&uid=0&versionid=0");
  EXPECT_EQ(server.Requests().back().Header("Content-Type"), "application/x-www-form-urlencoded");

  network.SetSessionKey("");
  Ask("ask");
  EXPECT_EQ(LastBody("ask"), "uid=0&versionid=0&skey=&ackArray=CCo%3D") << "the answer 42 has arrived";

  network.SetSessionKey("k/1");
  Ask("ask", {NW_Param::String("versionid", "7"), NW_Param::String("x", "1"), NW_Param::String("uid", "5")});
  EXPECT_EQ(LastBody("ask"), "versionid=7&x=1&uid=5&skey=k%2F1&ackArray=CCo%3D");
}

TEST_F(RequestTest, TellsEachServerOnlyWhatConcernsIt) {
  LoopbackServer listed, stranger;
  for (LoopbackServer* other : {&listed, &stranger}) other->On("/guest", {.body = Plain({}, 7)});
  const auto entry = std::make_shared<Protocol::ST_Server_PB>();
  entry->sid = 2;
  entry->sAddr = "127.0.0.1:" + std::to_string(listed.Port());
  Protocol::ST_ServerList_PB list;
  list.serverList = {entry};
  server.On("/getserverlist", {.body = Plain({{"serverList", GamePBSerializer::Encode(list)}}, 42)});
  network.SetSessionKey("key");
  LC_WorldManager::Instance()->RequestServerList();
  ASSERT_TRUE(StepUntil([] { return !LC_WorldManager::Instance()->GetServerList().empty(); }));

  for (int i = 0; i < 2; ++i)
    for (LoopbackServer* other : {&listed, &stranger}) Ask(other->Address("/guest"));
  EXPECT_EQ(listed.Requests()[0].body, "uid=0&versionid=0&skey=key");
  EXPECT_EQ(listed.Requests()[1].body, "uid=0&versionid=0&skey=key&ackArray=CAc%3D");
  EXPECT_EQ(stranger.Requests()[1].body, "uid=0&versionid=0&ackArray=CAc%3D");
  Ask("ask");
  EXPECT_EQ(LastBody("ask"), "uid=0&versionid=0&skey=key&ackArray=CCo%3D") << "the own server's last message";
}

TEST_F(RequestTest, TellsWhatThePlayerHasAlready) {
  game._initAssets();
  const auto version = std::make_shared<Protocol::ST_GlobalActionVersion_PB>();
  version->actionID = 9;
  Protocol::ST_GlobalActionVersionList_PB known;
  known.list = {version};
  const auto march = std::make_shared<Protocol::ST_GlobalActionEntry_PB>();
  march->actionid = 9;
  march->actiontype = static_cast<uint32_t>(Protocol::ActionType::AT_WORLDMAP_ATTCK);
  march->versionid = 3;
  Protocol::ST_GlobalActionList_PB marches;
  marches.actionList = {march};
  Protocol::ST_GlobalActionAsset_PB mine;
  mine.actionIDList = {9};
  Protocol::ST_LeagueAsset_PB league;
  league.leagueID = 5;
  Protocol::ST_League_Detail_Info detail;
  detail.simpleInfo = std::make_shared<Protocol::ST_League_Simple_Info>();
  detail.simpleInfo->leagueID = 5;
  detail.simpleInfo->versionid = 77;

  NW_DataForm news;
  news.AddEntry("requestList", GamePBSerializer::Encode(known));
  news.AddEntry("gActionList", GamePBSerializer::Encode(marches));
  news.AddEntry("as_globalaction", "\0\0\0\1"s + GamePBSerializer::Encode(mine));
  news.AddEntry("as_league", "\0\0\0\1"s + GamePBSerializer::Encode(league));
  news.AddEntry("ST_League_Detail_Info", GamePBSerializer::Encode(detail));
  LC_GlobalActionManager::Instance()->ParseMyActionResponData(news);
  game.m_kAS_GlobalAction->ParseResponData(news);
  game.m_kAS_League->ParseResponData(news);
  game.m_kAS_League->ParseDetailResponData(news);

  Ask("ask", {NW_Param::String("x", "1")});
  version->versionid = 3;
  EXPECT_EQ(LastBody("ask"), "x=1&uid=0&versionid=77&gactionlist=" +
                                 engine::PercentEncode(engine::ToBase64(GamePBSerializer::Encode(known))));
}

TEST_F(RequestTest, RefusesTwoValuesOfOneName) {
  network.SetSessionKey("k");
  for (const char* name : {"x", "skey", "request_timestamp"})
    network.SendMessageToGameServer("ask", {NW_Param::String("x", "1"), NW_Param::String(name, "2")});
  EXPECT_EQ(log.size(), 3u);
  EXPECT_EQ(network.GetUnFinishList(), 0);
  const auto next = network.GetTaskFromPool();
  for (int i = 0; i < 2; ++i) network.GetTaskFromPool();
  network.ReleaseTask(next.get());
  EXPECT_EQ(network.GetTaskFromPool(), next) << "the pool still has three";
}

// The form of a request that is repeated all the time is encoded once.
TEST_F(RequestTest, SendsTheSameFormAgain) {
  std::vector<std::shared_ptr<engine::HttpForm>> forms;
  handlers._registerHandler("poll", [&](NW_Task* task) { forms.push_back(task->m_kPostForm); });
  Ask("ask");  // from now on all acknowledge the same answer
  for (const auto& [name, value] :
       {std::pair("a", "1"), std::pair("a", "1"), std::pair("b", "1"), std::pair("b", "2")}) {
    const size_t count = forms.size();
    network.SendMessageToGameServer("poll", {NW_Param::String(name, value)});
    ASSERT_TRUE(StepUntil([&] { return forms.size() > count; }));
    EXPECT_THAT(LastBody("poll"), testing::StartsWith(name + "="s + value + "&"));
  }
  EXPECT_EQ(forms[0], forms[1]);
  EXPECT_NE(forms[1], forms[2]) << "equal values of other names";
  EXPECT_NE(forms[2], forms[3]);
}

TEST_F(RequestTest, SendsNothingWithoutASession) {
  for (const NetState state :
       {NetState::NS_NotContent, NetState::NS_TimeOut, NetState::NS_KeyTimeOut, NetState::NS_KickedOut}) {
    network.m_eContentState = state;
    network.SendMessageToGameServer("ask", {});
    network.SendMessageToGameServerWithCallbackBlock("ask", {}, {});
    EXPECT_EQ(network.GetUnFinishList(), 0);
  }
}

TEST_F(RequestTest, StartsOneRequestInEachFrame) {
  const std::string other = server.Address("/poll");
  for (const std::string& name : {"ask"s, "ask"s, other}) network.SendMessageToGameServer(name, {});
  for (const int left : {2, 1, 0}) {
    app.Step(0.01f);
    EXPECT_EQ(network.GetUnFinishList(), left);
  }
  EXPECT_EQ(*network.m_kInterfaceCallCount.Find(server.Address("/ask")), 2);
  EXPECT_EQ(server.WaitForRequests(3).size(), 3u);
  ASSERT_TRUE(StepUntil([&] { return network.m_kInterfaceLatency.Has(other); }));
  network.ClearInterfaceLatency(other);
  EXPECT_THAT(*network.m_kInterfaceLatency.Find(other), IsEmpty());
}

TEST_F(RequestTest, AsksUntilAnAnswerComes) {
  server.On("/question", LoopbackServer::Answer::HangUp());
  const auto asked = [&] { return server.Requests("/question").size(); };
  int answers = 0;
  engine::Behaviour& page = engine::SceneObject::New("page").Add<engine::Behaviour>();
  const auto ask = [&] { NW_Request::Ask(page, "question", {}, [&](NW_Task*) { return ++answers > 0; }); };
  ask();
  ASSERT_TRUE(StepUntil([&] { return Failures("question") == 1; }));
  server.On("/question", {.body = Plain({})});
  app.Step(13);
  EXPECT_TRUE(StepUntil([&] { return answers == 1; }));
  app.Step(13);
  app.Step(13);
  EXPECT_EQ(asked(), 2u);

  server.On("/question", LoopbackServer::Answer::HangUp());
  ask();
  ASSERT_TRUE(StepUntil([&] { return Failures("question") == 2; }));
  page.Owner()->SetActive(false);
  app.Step(13);
  app.Step(0);
  EXPECT_EQ(network.GetUnFinishList(), 0);
  EXPECT_EQ(asked(), 3u);
}

TEST_F(RequestTest, TellsWhenARequestWaitsTooLong) {
  network.m_bSending = true;
  network.SendMessageToGameServer("ask", {});
  app.Step(1.4f);
  EXPECT_FALSE(network.IsNetBusy());
  app.Step(0.2f);
  EXPECT_TRUE(network.IsNetBusy());
  network.SendMessageToGameServer("ask", {});
  EXPECT_FALSE(network.IsNetBusy());
  EXPECT_THAT(server.Requests(), IsEmpty());
}

TEST_F(RequestTest, TakesRequestsFromThePoolInTurn) {
  std::vector<std::shared_ptr<NW_Task>> tasks;
  for (int i = 0; i < 4; ++i) tasks.push_back(network.GetTaskFromPool());
  for (const auto& task : tasks) network.ReleaseTask(task.get());
  EXPECT_EQ(network.GetTaskFromPool(), tasks[0]) << "the fourth was added behind the first three";
  EXPECT_EQ(network.GetTaskFromPool(), tasks[1]);
}

TEST_F(RequestTest, LeavesSomeAnswersToTheCaller) {
  network.m_eContentState = NetState::NS_NotContent;
  const auto web = network.SendMessageToGameServer_ImmediateWeb("ask", {NW_Param::String("a", "1")});
  EXPECT_EQ(web->GetState(), engine::HttpRequest::State::Unsent);
  web->Send();
  const auto started =
      network.SendMessageToGameServer_Immediate(server.Address("/ask"), {NW_Param::String("a", "1")});
  for (const auto& request : {web, started}) {
    ASSERT_TRUE(WaitUntil([&] { return request->Done(); }));
    NW_Helper::DecodeDataForm(*request);
    EXPECT_EQ(network.MessageId(), 42u);
  }
  for (const auto& request : server.Requests("/ask")) EXPECT_EQ(request.body, "a=1&uid=0&versionid=0");
}

TEST_F(RequestTest, SignsInAsTheUserThatIsPreferred) {
  engine::Preferences& preferences = engine::Preferences::Shared();
  EXPECT_EQ(network.m_kUserID, engine::Device::Current().id);
  preferences.SetText("BIND_ACCOUND_UUID", "bound");
  network.InitConfig();
  EXPECT_EQ(network.m_kUserID, "bound");
  preferences.SetText("username", "named");
  UISystem_DebugConsole::CHANGED_USERID_DEBUG = "developer";
  network.InitConfig();
  EXPECT_EQ(network.m_kUserID, "named");
  game.IsGMConsole = true;
  network.InitConfig();
  EXPECT_EQ(network.m_kUserID, "developer");
  UISystem_DebugConsole::CHANGED_USERID_DEBUG.clear();
}

}  // namespace
