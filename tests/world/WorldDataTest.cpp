// The client's copy of the world around the view, and of the marches in it.
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "protocol/Account.h"
#include "protocol/WorldEntries.h"
#include "stores/world/AS_GlobalAction.h"
#include "world/WorldStage.h"
#include "world/marches/LC_GlobalActionManager.h"

namespace {

using namespace Protocol;
using testing::ElementsAre;

TEST(MapTileTest, FreesOnlyWhatAnEntryStillHolds) {
  MapTile map;
  const auto holder = [&](int32_t tile) {
    uint64_t id = 0;
    map.CheckTileIsToken(tile, id);
    return id;
  };
  map.AddEntry(1, 10, 20, 2, 2);
  map.AddEntry(2, 11, 21, 1, 1);
  map.AddEntry(1, 30, 20, 2, 2);  // it moves
  EXPECT_EQ(holder(20010), 0u);
  EXPECT_EQ(holder(21011), 2u);
  EXPECT_EQ(holder(21031), 1u);

  uint64_t id = 7;
  EXPECT_TRUE(map.CheckTileIsToken(999, id)) << "outside the world";
  EXPECT_EQ(id, 0u);
}

struct WorldDataTest : GameServerFixture {
  WorldDataTest() {
    object.Add<LC_SceneManager>();
    object.Add<UT_CoroutineManager>();
    currentStore<AS_GlobalAction> = own.get();
  }

  // The answer to a poll around the tile lists these ids and versions.
  void Poll(int32_t tile, std::initializer_list<std::pair<uint64_t, uint32_t>> entries, double sent = 0) {
    ST_WorldDataVersionList_PB listed;
    for (const auto& [id, version] : entries)
      listed.list.push_back(
          std::make_shared<ST_WorldDataVersion_PB>(ST_WorldDataVersion_PB{.id = id, .version = version}));
    auto request = std::make_shared<NW_DataForm>();
    for (const auto& [key, value] : {std::pair{"tileid", tile}, {"width", 15}, {"height", 15}})
      request->AddEntry(key, NW_Helper::SerializeInt32(value));
    NW_Task task;
    task.m_kNetAddress = "getworldinfo";
    task.m_fStartTime = sent;
    task.SetkRequestCacheData(request);
    task.m_kResponseData->AddEntry("dataidlist", GamePBSerializer::Encode(listed));
    world.RefreshWorldDataVersionList(task);
  }
  std::vector<uint64_t> Known() {
    std::vector<uint64_t> ids;
    for (const auto& [id, entry] : world.GetWorldDataMap()) ids.push_back(id);
    return ids;
  }

  static Values OwnMarches(std::vector<uint64_t> ids) {
    const ST_GlobalActionAsset_PB value{.actionIDList = std::move(ids)};
    return {{"as_globalaction", NW_Helper::SerializeInt32(0) + GamePBSerializer::Encode(value)}};
  }
  // The answer to a request for these marches.
  void Tell(std::vector<uint64_t> asked, const std::string& entries) {
    NW_DataForm answer;
    answer.AddEntry("outRequestList", GamePBSerializer::Encode(ST_Uint64List_PB{.list = std::move(asked)}));
    answer.AddEntry("outGActionList", entries);
    marches.ParseResponData(answer);
  }
  static std::string Attacks(std::initializer_list<uint64_t> ids) {
    ST_GlobalActionList_PB list;
    for (const uint64_t id : ids) {
      const auto march = std::make_shared<ST_GlobalActionEntry_PB>();
      march->actionid = id;
      march->actiontype = static_cast<uint32_t>(ActionType::AT_WORLDMAP_ATTCK);
      march->stage = static_cast<uint32_t>(MapStageType::MST_MARCH);
      list.actionList.push_back(march);
    }
    return GamePBSerializer::Encode(list);
  }

  engine::Owned<AS_GlobalAction> own = NewStore<AS_GlobalAction>();
  LC_WorldManager& world = *LC_WorldManager::Instance();
  LC_GlobalActionManager& marches = *LC_GlobalActionManager::Instance();
};

TEST_F(WorldDataTest, ForgetsEntriesThatLeaveTheWindow) {
  Poll(300300, {{1, 1}, {2, 1}, {2, 1}});
  EXPECT_THAT(Known(), ElementsAre(1, 2));
  EXPECT_EQ(world.CurViewRect(), (engine::Rect{285, 285, 30, 30}));
  const LC_WorldManager::Entry staying = world.GetWorldEntryData(uint64_t{2});
  world.m_kMapTile.AddEntry(1, 290, 290, 1, 1);

  Poll(300310, {{2, 1}, {3, 1}});
  EXPECT_THAT(Known(), ElementsAre(2, 3));
  EXPECT_EQ(world.GetWorldEntryData(uint64_t{2}), staying);
  EXPECT_FALSE(world.CheckTileIsToken(290290, 1, 1, false, true));
}

TEST_F(WorldDataTest, DropsWhatTheFormerServerAnswersLate) {
  world.SetSelectServer(2);
  Poll(300300, {{1, 1}});
  EXPECT_THAT(Known(), ElementsAre());
}

TEST_F(WorldDataTest, DropsWhatIsAnsweredLateAboutTheFormerPlace) {
  Poll(500500, {{2, 1}}, 2);
  Poll(300300, {{1, 1}}, 1);
  EXPECT_THAT(Known(), ElementsAre(2));
}

TEST_F(WorldDataTest, EndsTheMarchesThatWereAskedForAndNotToldOf) {
  Tell({1, 2, 3}, Attacks({1, 2, 3}));
  Tell({1, 2}, Attacks({2}));
  EXPECT_THAT(marches.GetAllActionIDList(), ElementsAre(2, 3));
  Tell({2, 3}, "\xFF");
  EXPECT_THAT(marches.GetAllActionIDList(), ElementsAre(2, 3)) << "a damaged list ends nothing";
}

TEST_F(WorldDataTest, AsksForOwnMarchesUntilTheyAreKnown) {
  server.On("/globalaction", LoopbackServer::Answer::HangUp());
  NW_DataForm news;
  for (const auto& [key, value] : OwnMarches({7})) news.AddEntry(key, value);
  own->ParseResponData(news);
  const auto requests = [&] { return server.Requests("/globalaction").size(); };
  ASSERT_TRUE(StepUntil([&] { return requests() == 1; }));
  app.Step(4);
  marches.UpdateLogic();
  EXPECT_TRUE(StepUntil([&] { return requests() == 2; }));
}

TEST_F(WorldDataTest, MarchesCountTheSecondsOfTheirStage) {
  const struct {
    uint64_t start, now;
    int32_t left;
    float progress;
    bool isOver;
  } cases[] = {{1000, 1030, 30, 0.5f, false},
               {1000, 1041, 19, 41 / 60.f, true},  // speed-ups have cut its whole length to 40
               {1000, 1070, 0, 1, true},
               {UINT64_MAX, UINT64_MAX, 60, 0, false}};
  for (const auto& [start, now, left, progress, isOver] : cases) {
    time.SetServerTime(now);
    LC_GlobalAction_Base march;
    march.SetActionData(std::make_shared<ST_GlobalActionEntry_PB>(
        ST_GlobalActionEntry_PB{.starttime = start, .remaintime = 60, .totaltime = 40}));
    EXPECT_EQ(march.GetActionLeftTime(), left) << now;
    EXPECT_FLOAT_EQ(march.GetProgress(), progress) << now;
    EXPECT_EQ(march.ActionFinished(), isOver) << now;
  }
}

TEST_F(WorldDataTest, SeesAMarchThatOnlyCrossesTheWindow) {
  const engine::Rect window{285, 285, 30, 30};
  const std::tuple<int32_t, int32_t, bool> cases[] = {
      {300300, 300500, true},  {300100, 300500, true}, {100100, 100500, false},
      {100100, 500500, true},  {499100, 100499, true},   // from corner to corner
      {290270, 270290, false}, {290281, 281290, true}};  // past a corner, and across it
  for (const auto& [start, end, isSeen] : cases) {
    LC_GlobalAction_Base march;
    march.m_iWorldTileID_Start = start;
    march.m_iWorldTileID_End = end;
    EXPECT_EQ(world.ActionIsInsight(window, &march), isSeen) << start << " to " << end;
  }
}

TEST_F(WorldDataTest, AsksForASnapshotAnewOnceItIsOld) {
  ST_WorldDataEntryList_PB found;
  found.dataList.push_back(std::make_shared<ST_WorldDataEntry_PB>());
  found.dataList[0]->versionEntry = std::make_shared<ST_WorldDataVersion_PB>(ST_WorldDataVersion_PB{.id = 5});
  server.On("/getworlddatasnap", {.body = Plain({{"datasnap", GamePBSerializer::Encode(found)}})});
  const auto requestsAfter = [&](float seconds) {
    app.Step(seconds);
    bool isTold = false;
    world.RequestWorldDataSnap(5, [&](const LC_WorldManager::Snapshot&) { isTold = true; }, {});
    EXPECT_TRUE(StepUntil([&] { return isTold; }));
    return server.Requests("/getworlddatasnap").size();
  };
  EXPECT_EQ(requestsAfter(0), 1u);
  EXPECT_EQ(requestsAfter(29), 1u);
  EXPECT_EQ(requestsAfter(2), 2u);

  server.On("/getworlddatasnap", {.body = Plain(OwnMarches({8}))});
  app.Step(31);
  world.RequestWorldDataSnap(5, {}, {});
  EXPECT_TRUE(StepUntil([&] { return !world.GetWorldDataSnap(5); })) << "the server knows it no longer";
  EXPECT_THAT(own->GetGlobalActionIDList(), ElementsAre(8)) << "but has news";
  EXPECT_EQ(Run("return seen").Text(), "as_globalaction");
}

using ServersTest = WorldStage;

TEST_F(ServersTest, ACityMayMoveToOlderOnesAndToThoseThatAreNoLongerNew) {
  constexpr int32_t own = 1, older = 2, newer = 3, closed = 4, unlisted = 9;
  constexpr uint64_t day = 86400;
  Fill(LC_DBManager::Instance()->m_kCSVGameConfig, {{.ID = 140, .ValueInt = 2}});
  game.m_kAS_UserInfo->SetServerID(own);
  for (const auto& [id, opened] :
       {std::pair{own, 20 * day}, {older, 19 * day}, {newer, 21 * day}, {closed, day}})
    world.m_kServerList.Set(id, std::make_shared<ST_Server_PB>(ST_Server_PB{.sid = static_cast<uint32_t>(id),
                                                                            .sName = "North",
                                                                            .serverInitTime = opened,
                                                                            .canMoveInto = id != closed,
                                                                            .kingServerName = "Ada"}));
  const auto open = [&] {
    std::vector<int32_t> ids;
    for (const int32_t id : {own, older, newer, closed, unlisted})
      if (world.CanMoveToServer(id)) ids.push_back(id);
    return ids;
  };
  time.SetServerTime(21 * day);
  EXPECT_THAT(open(), ElementsAre(older));
  time.SetServerTime(23 * day);
  EXPECT_THAT(open(), ElementsAre(older, newer));
  EXPECT_EQ(world.GetServerName(older) + world.GetServerName(unlisted), "North Ada#9");
}

}  // namespace
