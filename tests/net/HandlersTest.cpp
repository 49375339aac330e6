#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "chat/private/LC_SingleChatController.h"
#include "chat/public/LC_ChatController.h"
#include "city/jobs/LC_LocalAction_ProduceResoure.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/scene/Scene.h"
#include "net/PlayerFixture.h"
#include "protocol/Alliance.h"
#include "protocol/Chat.h"
#include "protocol/City.h"
#include "protocol/March.h"
#include "protocol/World.h"
#include "stores/city/AS_LocalAction.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/social/AS_League.h"
#include "world/alliance/LC_LeagueIndependDataManager.h"
#include "world/data/LC_WorldManager.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/scene/LC_Scene_World.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

std::string Number(uint32_t value) {
  return NW_Helper::SerializeUint32(value);
}
std::string Id(uint64_t value) {
  return NW_Helper::SerializeUint64(value);
}

using HandlersTest = PlayerFixture;

TEST_F(HandlersTest, TellThePlayerHowItWent) {
  const struct {
    const char* name;
    std::optional<uint32_t> status;
    std::string tip;
    NW_Params sent = {};
  } cases[] = {
      {"actioncommand", 1, "Your alliance was asked for help.", {NW_Param::Int("actiontype", 1011)}},
      {"actioncommand", 2, "", {NW_Param::Int("actiontype", 1011)}},
      {"actioncommand", 1, "", {NW_Param::Int("actiontype", 1012)}},
      {"handleDiamondMine", 1, "Done."},
      {"handleDiamondMine", 0, "Please wait a moment."},
      {"handleAirship", 1, "Done.", {NW_Param::Int("ctrl_type", 1)}},
      {"handleAirship", 1, "", {NW_Param::Int("ctrl_type", 2)}},
      {"upgradehero", 1, "The hero has grown stronger."},
      {"setlords", 1, "The lords were chosen."},
      {"movecity", 2, "The city cannot move there."},
      {"CreateLeague", 0, "The alliance was founded."},
      {"CreateLeague", 1, ""},
      {"CreateLeague", std::nullopt, ""},
      {"addchattitle", 13, "This channel is closed for now."},
      {"addchattitle", 5, ""},
      {"addfollow", 1, "You follow this topic now."},
      {"removefollow", 1, ""},
  };
  for (const auto& each : cases) {
    Do(each.name, each.status ? Values{{"status", Number(*each.status)}} : Values{}, each.sent);
    EXPECT_EQ(Tip(), each.tip) << each.name;
  }
  server.On("/CreateLeague", {.body = "<html>garbage</html>"});
  Ask("CreateLeague");
  EXPECT_EQ(Tip(), "") << "an answer that can't be read is no success";
}

TEST_F(HandlersTest, LogWhatTheServerRefuses) {
  Do("actionstart", {{"status", Number(4)}});
  Do("actionend", {{"status", Number(5)}});
  Do("maincityevent", {{"status", Number(6)}}, {NW_Param::ULong("event_id", 70)});
  Do("addfollow", {{"status", Number(7)}});
  EXPECT_THAT(log, ElementsAre("Action Request Error 4",
                               "Action Request Error " + server.Address("/actionend") + "   status: 5",
                               "主城事件出错, event_id:iStatus6-70",
                               "Func '_hander_AddFollow' status error,status=7"));
}

TEST_F(HandlersTest, SetTheTimeOfTheServer) {
  Do("servertime", {{"st", Id(1'700'000'000)}});
  EXPECT_EQ(time.GetServerTime(), 1'700'000'000u);
  server.On("/servertime", {.body = "garbage"});
  Ask("servertime");
  EXPECT_EQ(time.GetServerTime(), 1'700'000'000u);
}

TEST_F(HandlersTest, PassOnWhatTheServerAnnounces) {
  Run("lua_ui_tipsmanager = {ShowTipsBroadcast = function(bytes) heard = bytes end}");
  Protocol::ST_GlobalMessageList_PB news;
  Do("getdirtydata", {{"globalmessagelist", GamePBSerializer::Encode(news)}});
  EXPECT_TRUE(Run("return heard").IsNone()) << "there is none";
  news.messages.push_back(std::make_shared<Protocol::ST_GlobalMessage_PB>());
  news.messages[0]->textContent = "Hello";
  Do("getdirtydata", {{"globalmessagelist", GamePBSerializer::Encode(news)}});
  EXPECT_EQ(Run("return heard").Text(), GamePBSerializer::Encode(news));
}

TEST_F(HandlersTest, KeepTheChat) {
  const auto page = std::make_shared<Protocol::ST_Chat_TitleList_PB>();
  page->channle = 1;
  page->subChannel = 3;
  page->titleList.push_back(std::make_shared<Protocol::ST_Chat_Title_PB>());
  page->titleList[0]->titleID = 9;
  const LC_ChatController& chat = *LC_ChatController::Instance();
  using enum Protocol::ChatChannelType;
  using enum Protocol::WorldChannelType;
  const auto topics = [&] { return chat.GetChatTitleCount(CT_WORLD, WCT_FOLLOW); };
  const auto ask = [&](uint32_t type) {
    Do("getchattitlelist",
       {{"status", Number(1)}, {"type", Number(type)}, {"chattitlelist", GamePBSerializer::Encode(*page)}});
  };
  ask(1);
  EXPECT_EQ(topics(), 0);
  ask(2);
  EXPECT_EQ(topics(), 1);
  EXPECT_TRUE(Changed(LC_SemaphoreManager::ST_NEW_CHAT_TITLE));
  EXPECT_FALSE(Changed(LC_SemaphoreManager::ST_CHAT_CHANNEL_TITLE));
  ask(0);
  EXPECT_EQ(topics(), 1) << "it is known";
  EXPECT_TRUE(Changed(LC_SemaphoreManager::ST_CHAT_CHANNEL_TITLE));

  Do("addpraise", {{"status", Number(1)}, {"titleid", Id(9)}, {"praisecount", Number(3)}});
  EXPECT_EQ(chat.GetChatTitle(CT_WORLD, WCT_FOLLOW, 0)->m_uiPraiseCount, 3u);
  Do("removefollow", {{"status", Number(1)}, {"titleid", Id(9)}});
  EXPECT_EQ(topics(), 0);

  for (const int32_t channel : {3, 4}) {
    Protocol::ST_TranslateResult_PB result;
    result.status = 1;
    result.channelID = channel;
    result.titleID = 9;
    result.transResult = "in channel " + std::to_string(channel);
    Do("translate", {{"translateresult", GamePBSerializer::Encode(result)}});
  }
  const LC_SingleChatController& singles = *LC_SingleChatController::Instance();
  EXPECT_EQ(singles.m_kTranslateDataMap.at({9, 0}), "in channel 3");
  EXPECT_EQ(singles.m_kTranslateMultiMailMap.at({9, 0}), "in channel 4");
}

struct City : LC_Scene_MainCity {
  void OnInit() override { m_eSceneType = SceneType::ST_MAIN_CITY; }
  void ShowScene() override {}
};

TEST_F(HandlersTest, CollectAllOfOneResource) {
  auto& scenes = engine::SceneObject::New("scenes").Add<LC_SceneManager>();
  engine::SceneObject::New("tasks").Add<UT_CoroutineManager>();
  Protocol::ST_LocalActionAsset_PB jobs;
  for (const uint32_t id : {1, 2, 3}) {
    jobs.actionList.push_back(std::make_shared<Protocol::ST_LocalActionEntry_PB>());
    jobs.actionList.back()->actionid = id;
    jobs.actionList.back()->actiontype = uint32_t(Protocol::ActionType::AT_PRODUCTION_RESOURCE);
  }
  Do("getdirtydata", {{"as_localaction", Number(2) + GamePBSerializer::Encode(jobs)}});
  const auto job = [&](uint32_t id) {
    return dynamic_cast<LC_LocalAction_ProduceResoure*>(game.m_kAS_LocalAction->FindAction(id).Get());
  };
  for (const uint32_t id : {1, 2, 3}) job(id)->m_iCashType = id == 2 ? 7 : 8;

  Do("collectresource", {{"actionid", Number(1)}});
  EXPECT_FALSE(job(1)->IsPlaying()) << "the city isn't there";
  engine::SceneObject::New("city").Add<City>();
  scenes.OnLoadScene(engine::Scenes::Active().Name());
  Do("collectresource", {{"actionid", Number(1)}});
  EXPECT_TRUE(job(1)->IsPlaying() && job(3)->IsPlaying());
  EXPECT_FALSE(job(2)->IsPlaying());
}

TEST_F(HandlersTest, KeepWhatTheAllianceWrites) {
  Protocol::ST_League_Message_List_PB messages;
  for (const uint64_t time : {5, 9}) {
    messages.messageList.push_back(std::make_shared<Protocol::ST_LeagueMessageEntry_PB>());
    messages.messageList.back()->sendTime = time;
  }
  auto& alliance = *LC_LeagueIndependDataManager::Instance();
  alliance.Init();
  Do("getleaguemessage", {{"leaguemessage", GamePBSerializer::Encode(messages)}});
  ASSERT_EQ(alliance.LeagueMessageCount(), 2);
  EXPECT_EQ(alliance.GetLeagueMessagePB(0)->sendTime, 9u) << "the newest comes first";
  Do("getleaguemessage", {});
  EXPECT_EQ(alliance.LeagueMessageCount(), 2);

  const auto detail = std::make_shared<Protocol::ST_League_Detail_Info>();
  detail->simpleInfo = std::make_shared<Protocol::ST_League_Simple_Info>();
  game.m_kAS_League->m_kDetailInfo = detail;
  Protocol::ST_LeagueGiftList_PB gifts;
  gifts.giftList.push_back(std::make_shared<Protocol::ST_LeagueGift_PB>());
  Do("gm", {{"leaguegiftlist", GamePBSerializer::Encode(gifts)}});
  EXPECT_THAT(detail->giftList, SizeIs(1));
  Do("gm", {});
  EXPECT_THAT(detail->giftList, SizeIs(1));
  Do("gm", {{"leaguegiftlist", ""}});
  EXPECT_THAT(detail->giftList, IsEmpty()) << "all are taken";
  EXPECT_THAT(log, IsEmpty());
}

struct World : LC_Scene_World {
  void ShowScene() override {}
};

TEST_F(HandlersTest, GetToKnowTheWorldAndMoveTheCityInIt) {
  auto& scenes = engine::SceneObject::New("scenes").Add<LC_SceneManager>();
  engine::SceneObject::New("tasks").Add<UT_CoroutineManager>();
  engine::SceneObject::New("pools").Add<UT_PrefabPoolManager>();
  engine::SceneObject::New("world").Add<World>();
  scenes.OnLoadScene(engine::Scenes::Active().Name());
  LC_WorldManager& world = *LC_WorldManager::Instance();
  world.SetCenterTileID(0);
  const NW_Params window = {NW_Param::Int("tileid", 0), NW_Param::Int("width", 15),
                            NW_Param::Int("height", 15)};
  Protocol::ST_WorldDataVersionList_PB versions;
  versions.list.push_back(std::make_shared<Protocol::ST_WorldDataVersion_PB>());
  versions.list[0]->id = 50;
  versions.list[0]->version = 2;
  Protocol::ST_WorldDataBasicList_PB list;
  list.list.push_back(std::make_shared<Protocol::ST_WorldDataBasic_PB>());
  list.list[0]->id = versions.list[0];
  list.list[0]->simple = std::make_shared<Protocol::ST_WorldDataSimpleInfo_PB>();
  list.list[0]->simple->uid = game.GetPlayerId();
  list.list[0]->simple->dataEntry = std::make_shared<Protocol::ST_Vector4Int_PB>();
  list.list[0]->simple->dataEntry->Y = 100001;
  server.On("/getworldsimple", {.body = Plain({{"simplelist", GamePBSerializer::Encode(list)}})});
  Do("getworldinfo", {{"dataidlist", GamePBSerializer::Encode(versions)}}, window);
  ASSERT_TRUE(StepUntil([&] {
    world.UpdateLogic();
    return world.GetMyCityData() != nullptr;
  }));
  EXPECT_EQ(world.GetMyCityData()->m_iVersion, 2);
  Do("getworldinfo", {{"dataidlist", GamePBSerializer::Encode(versions)}}, window);
  EXPECT_THAT(server.Requests("/getworldsimple"), SizeIs(1)) << "nothing has changed";

  auto& shown = engine::SceneObject::New("city").Add<LC_WorldEntryBase>();
  auto& expected = engine::SceneObject::New("place").Add<LC_WorldEntryBase>();
  expected.ResetPosition(345012);
  world.GetMyCityData()->m_kVisibleData = &shown;
  Do("movecity", {{"status", Number(1)}}, {NW_Param::Int("x", 12), NW_Param::Int("y", 345)});
  EXPECT_NE(shown.GetTransform().Position(), expected.GetTransform().Position()) << "it takes off first";
  for (int i = 0; i < 15; ++i) app.Step(0.1f);
  EXPECT_EQ(shown.GetTransform().Position(), expected.GetTransform().Position());
}

}  // namespace
