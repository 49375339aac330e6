// What the stores ask the game server for.

#include "net/GameServerFixture.h"
#include "protocol/Account.h"
#include "protocol/Alliance.h"
#include "protocol/Battle.h"
#include "protocol/Mail.h"
#include "protocol/March.h"
#include "protocol/Player.h"
#include "protocol/Task.h"
#include "stores/LC_UserInfoManager.h"
#include "stores/progress/AS_Task.h"
#include "stores/social/AS_League.h"
#include "stores/social/AS_Mail.h"
#include "stores/world/AS_GlobalAction.h"
#include "world/data/LC_WorldManager.h"
#include "world/marches/LC_GlobalActionManager.h"

namespace {

using namespace Protocol;
using testing::ElementsAre;
using testing::IsEmpty;

template <class M>
std::string Versioned(int32_t version, const M& message) {
  return NW_Helper::SerializeInt32(version) + GamePBSerializer::Encode(message);
}

struct StoreRequests : GameServerFixture {
  StoreRequests() {
    game._initAssets();
    players.Init();
  }
  ~StoreRequests() override { LC_WorldManager::Instance()->SetSelectServer(-1); }

  static std::string Players(std::initializer_list<std::pair<uint64_t, const char*>> named) {
    ST_CharSimpleInfoList list;
    for (const auto& [id, name] : named)
      list.simpleInfoList.push_back(
          std::make_shared<ST_CharSimpleInfo>(ST_CharSimpleInfo{.userId = id, .charName = name}));
    return GamePBSerializer::Encode(list);
  }
  // Remembers whom it was told of.
  LC_UserInfoManager::delegate_GetUserInfo Note(const std::string& who) {
    return [this, who](const LC_UserInfoManager::Info& info) { told.push_back(who + ": " + info->charName); };
  }
  // The answer to the request of that number.
  void Answer(uint64_t number, const std::string& list) {
    NW_DataForm form, request;
    form.AddEntry("usersimplelist", list);
    request.AddEntry("user_info_message_key", NW_Helper::SerializeUint64(number));
    EXPECT_TRUE(players.ParseResponData(form, &request));
  }
  std::vector<LoopbackServer::Request> Sent(const std::string& name, size_t count) {
    EXPECT_TRUE(StepUntil([&] { return server.Requests("/" + name).size() >= count; })) << name;
    return server.Requests("/" + name);
  }

  LC_UserInfoManager& players = *LC_UserInfoManager::Instance();
  std::vector<std::string> told;
};

TEST_F(StoreRequests, AskOnceForAPlayer) {
  server.On("/getuserlistsimpleinfo", {.body = Plain({{"usersimplelist", Players({{42, "Ann"}})}})});
  const engine::LuaFunction script(Run("return function(info) name = info.charName end"));
  players.RequestUserInfo(42, false, Note("first"), script);
  EXPECT_TRUE(StepUntil([&] { return !told.empty(); }));
  EXPECT_EQ(Run("return name").Text(), "Ann");
  EXPECT_EQ(Sent("getuserlistsimpleinfo", 1)[0].Field("targetuidlist"), "CCo=");

  players.RequestUserInfo(42, false, Note("second"), {});
  EXPECT_THAT(told, ElementsAre("first: Ann", "second: Ann"));
  players.RequestUserInfo(42, true, Note("third"), {});
  EXPECT_TRUE(StepUntil([&] { return told.size() == 3; }));
  EXPECT_EQ(server.Requests("/getuserlistsimpleinfo").size(), 2u);
}

TEST_F(StoreRequests, AreAnsweredByTheirNumbers) {
  network.m_eContentState = NetState::NS_NotContent;  // nothing is sent
  const auto forced = [&](const std::string& who) { players.ForceRequestUserInfo(42, false, Note(who), {}); };
  players.AddDelegate(42, 1001, Note("a"));
  players.AddDelegate(42, 1002, [&](const auto&) { throw std::runtime_error("a closed screen"); });
  players.AddDelegate(42, 1003, [&](const auto& info) {
    Note("c")(info);
    forced("asked again");
  });
  players.AddDelegate(42, 1004, Note("d"));
  Answer(1001, Players({{42, "Ann"}, {42, "Bea"}}));
  EXPECT_THAT(told, ElementsAre("a: Ann"));

  NW_DataForm login;
  login.AddEntry("usersimplelist", Players({{42, "Cleo"}}));
  players.ParseResponData(login, nullptr);
  EXPECT_THAT(told, ElementsAre("a: Ann", "c: Cleo", "d: Cleo"));
  players.ParseResponData(login, nullptr);
  EXPECT_EQ(told.back(), "asked again: Cleo");

  forced("too late");
  engine::Clock::LetRealTimeFollowFrames(true);
  app.Step(15);
  players.ParseResponData(login, nullptr);
  engine::Clock::LetRealTimeFollowFrames(false);
  EXPECT_EQ(told.back(), "asked again: Cleo");
}

TEST_F(StoreRequests, GoToTheServerThatThePlayerLooksAt) {
  LoopbackServer other;
  other.On("/guestgetuserlistsimpleinfo", {.body = Plain({})});
  LC_WorldManager& world = *LC_WorldManager::Instance();
  world.m_kServerList.Set(
      3, std::make_shared<ST_Server_PB>(ST_Server_PB{.sAddr = "127.0.0.1:" + std::to_string(other.Port())}));
  world.SetSelectServer(3);
  players.RequestUserInfo(42, false, {}, {});
  EXPECT_TRUE(StepUntil([&] { return !other.Requests("/guestgetuserlistsimpleinfo").empty(); }));
  EXPECT_THAT(server.Requests(), IsEmpty());
}

TEST_F(StoreRequests, FetchMarchesThatArentKnown) {
  const auto march = std::make_shared<ST_GlobalActionEntry_PB>();
  march->actionid = 7;
  march->actiontype = static_cast<uint32_t>(ActionType::AT_WORLDMAP_ATTCK);
  march->versionid = 3;
  NW_DataForm known;
  known.AddEntry("requestList", "");
  known.AddEntry("gActionList", GamePBSerializer::Encode(ST_GlobalActionList_PB{.actionList = {march}}));
  EXPECT_TRUE(LC_GlobalActionManager::Instance()->ParseMyActionResponData(known));

  AS_GlobalAction& marches = *game.m_kAS_GlobalAction;
  NW_DataForm form;
  form.AddEntry("as_globalaction", Versioned(1, ST_GlobalActionAsset_PB{.actionIDList = {5, 7, 9}}));
  EXPECT_TRUE(marches.ParseResponData(form));
  const auto request = Sent("globalaction", 1)[0];
  EXPECT_EQ(request.Field("actionlist"),
            engine::ToBase64(GamePBSerializer::Encode(ST_Uint64List_PB{.list = {5, 9}})));
  const auto versions = marches.GetMyActionData();
  ASSERT_EQ(versions->list.size(), 1u);
  EXPECT_EQ(versions->list[0]->actionID, 7u);
  EXPECT_EQ(versions->list[0]->versionid, 3u);

  NW_DataForm unreadable;
  unreadable.AddEntry("as_globalaction", NW_Helper::SerializeInt32(2) + "\xFF");
  EXPECT_FALSE(marches.ParseResponData(unreadable));
  EXPECT_EQ(marches.GetGlobalActionCount(), 3);
}

TEST_F(StoreRequests, FetchReportsMailAndRewards) {
  server.On("/getmaildetail", {.body = Plain({})});
  server.On("/getbattleinfo",
            {.body = Plain({{"battleinfo", GamePBSerializer::Encode(ST_BattleInfo_PB{.isAtkWin = true})},
                            {"battleinfoid", NW_Helper::SerializeUint64(5)},
                            {"as_mail", Versioned(1, ST_MailAsset_PB())}})});
  int answers = 0;
  const auto count = [&](NW_Task*) { return ++answers > 0; };
  const AS_Mail& mail = *game.m_kAS_Mail;
  EXPECT_FALSE(mail.GetBattleInfo(5));
  EXPECT_FALSE(mail.GetBattleInfoWithCallBack(5, count));
  EXPECT_FALSE(mail.GetMailInfoWithCallBack(6, count));
  EXPECT_EQ(Sent("getbattleinfo", 2)[1].Field("mailid"), "5");
  EXPECT_EQ(Sent("getmaildetail", 1)[0].Field("mailid"), "6");
  EXPECT_TRUE(StepUntil([&] { return answers == 2; }));
  EXPECT_TRUE(mail.GetBattleInfo(5)->isAtkWin) << "it is kept, though the letters have changed";

  const engine::LuaFunction ask(Run(R"(
    return function(tasks)
      tasks:GetReward(8, function(given) results = (results or '') .. tostring(given) end)
    end)"));
  const auto task = std::make_shared<ST_AchievementFinishedItem_PB>();
  task->taskId = 9;
  const std::string left = Versioned(1, ST_AchievementAsset_PB{.finishedList = {task}});
  for (const int32_t status : {0, 1}) {
    server.On("/getreward",
              {.body = Plain({{"status", NW_Helper::SerializeInt32(status)}, {"as_achievement", left}})});
    ask(game.m_kAS_Task);
    EXPECT_TRUE(
        StepUntil([&] { return Run("return results or ''").Text().ends_with(status ? "true" : "false"); }));
  }
  EXPECT_EQ(Run("return results").Text(), "falsetrue");
  EXPECT_EQ(server.Requests("/getreward")[0].Field("tid"), "8");
  EXPECT_FALSE(game.m_kAS_Task->IsFinishedAndRewarded(9));
}

TEST_F(StoreRequests, AreOpenToScripts) {
  server.On("/getuserlistsimpleinfo", {.body = Plain({{"usersimplelist", Players({{42, "Ann"}})}})});
  game.m_kAS_League->m_kLeagueAsset = {.leagueName = "North", .leagueID = 7};
  const engine::LuaFunction look(Run(R"(
    return function(league)
      LC_UserInfoManager.Instance:RequestUserInfo(42, false, nil, function(info) name = info.charName end)
      return table.concat({league:GetLeagueName(), tostring(league:IsInSameLeague(7)), tostring(league:IsLeader(42)),
                           #league:GetLeagueAssetLua(), tostring(league:GetDepotFuncPB()),
                           tostring(league:GetMemberInfoList())}, " ")
    end)"));
  EXPECT_EQ(look(game.m_kAS_League).Text(), "North true false 9 nil nil");
  EXPECT_TRUE(StepUntil([&] { return Run("return name == 'Ann'").Flag(); }));

  players.UpdateSimpleInfo({.dataList = {std::make_shared<ST_WorldCharSimple_PB>(
                                ST_WorldCharSimple_PB{.userID = 1ull << 60, .userName = "Bea"})}});
  EXPECT_EQ(Run(R"(
    local players = LC_UserInfoManager.Instance
    local found, info = players:GetSimpleUserInfo(1152921504606846976ULL)
    return tostring(found) .. " " .. info.userName .. " " .. tostring(players:GetSimpleUserInfo(42)))")
                .Text(),
            "true Bea false");
}

}  // namespace
