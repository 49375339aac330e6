// The world map bears what a server or a script may do to it at a bad moment.
#include "app/scenes/Pv_SceneLoader.h"
#include "protocol/Account.h"
#include "world/WorldStage.h"
#include "world/marches/LC_GlobalActionManager.h"

namespace {

using namespace Protocol;
using testing::ElementsAre;

struct UnexpectedAnswersTest : WorldStage {
  // Of marches to the player's city, which count from 1.
  void Tell(std::initializer_list<uint32_t> types, MapStageType stage) {
    ST_GlobalActionList_PB list;
    for (const uint32_t type : types) {
      const auto march = list.actionList.emplace_back(std::make_shared<ST_GlobalActionEntry_PB>());
      march->actionid = list.actionList.size();
      march->actiontype = type;
      march->stage = static_cast<uint32_t>(stage);
      march->startTileID = home - 5;
      march->endTileID = home;
      march->starttime = time.GetServerTime();
      march->remaintime = 10;
    }
    NW_DataForm answer;
    answer.AddEntry("outRequestList", "");
    answer.AddEntry("outGActionList", GamePBSerializer::Encode(list));
    marches.ParseResponData(answer);
  }

  LC_GlobalActionManager& marches = *LC_GlobalActionManager::Instance();
};

TEST_F(UnexpectedAnswersTest, AMarchOfAnUnknownTypeIsSkipped) {
  Tell({406, 402}, MapStageType::MST_MARCH);
  EXPECT_THAT(marches.GetAllActionIDList(), ElementsAre(2));
}

TEST_F(UnexpectedAnswersTest, AScriptRemovesMarchesWhileTheyAreStepped) {
  Poll();
  Tell({402, 402, 402}, MapStageType::MST_WORKING);
  Run(R"(local marches = LC_GlobalActionManager.Instance
         marches:AddShowCallBack(function() marches:RemoveAction(1) marches:RemoveAction(2) end))");
  marches.UpdateLogic();
  EXPECT_THAT(marches.GetAllActionIDList(), ElementsAre(3));
}

TEST_F(UnexpectedAnswersTest, AScriptRemovesAMarchWhileAllAreShown) {
  Poll();
  Tell({402, 402, 402}, MapStageType::MST_WORKING);
  Run(R"(local marches = LC_GlobalActionManager.Instance
         marches:AddShowCallBack(function() marches:RemoveAction(2) end))");
  log.clear();
  marches.ShowAllActions();
  EXPECT_THAT(marches.GetAllActionIDList(), ElementsAre(1, 3));
  EXPECT_THAT(log, ElementsAre("Global Action Logic Error!!!"));
}

TEST_F(UnexpectedAnswersTest, AWarCitysListenerRemovesItself) {
  Run(R"(local world = LC_WorldManager.Instance
         local function once() told = told .. 'a' world:RemoveWarCityrLuaCallback(5, once) end
         world:AddWarCityLuaCallback(5, once)
         world:AddWarCityLuaCallback(5, function() told = told .. 'b' end))");
  ST_WorldDataVersionList_PB cities;
  cities.list.push_back(
      std::make_shared<ST_WorldDataVersion_PB>(ST_WorldDataVersion_PB{.id = 5, .version = 1}));
  for (int i = 0; i < 2; ++i) Poll({{"citylist", GamePBSerializer::Encode(cities)}});
  EXPECT_EQ(Run("return told").Text(), "abb");
}

TEST_F(UnexpectedAnswersTest, AServerWhoseAddressIsMoreThanHostAndPortIsNotListed) {
  ST_ServerList_PB servers;
  uint32_t id = 1;
  for (const char* address : {"a@b/c", "h:80\r\nX", "h:99999", "", "10.0.0.7:8080"})
    servers.serverList.push_back(std::make_shared<ST_Server_PB>(ST_Server_PB{.sid = ++id, .sAddr = address}));
  server.On("/getserverlist", {.body = Plain({{"serverList", GamePBSerializer::Encode(servers)}})});
  world.RequestServerList();
  ASSERT_TRUE(StepUntil([&] { return !world.GetServerList().empty(); }));
  EXPECT_THAT(world.GetServerList(), ElementsAre(testing::Pointee(testing::Field(&ST_Server_PB::sid, id))));
  EXPECT_FALSE(world.CanMoveToServer(static_cast<int32_t>(id))) << "the own one isn't listed";

  server.On("/getserverlist", {.body = Plain({{"serverList", "\xFF"}})});
  world.RequestServerList();
  EXPECT_TRUE(StepUntil([&] { return world.GetServerList().empty(); })) << "a damaged list is an empty one";
}

TEST_F(UnexpectedAnswersTest, AnEntryThatArrivesBetweenTwoScenesAppearsWithTheMap) {
  ASSERT_TRUE(scenes.GetWorldScene());
  scenes.m_kUILoader = &engine::SceneObject::NewRect("loading").Add<Pv_SceneLoader>();
  scenes.ShowScene(SceneType::ST_MAIN_CITY);  // there is none
  ASSERT_EQ(scenes.GetCurrentShowSceneType(), SceneType::ST_NONE);
  const LC_WorldManager::Entry palace = Put(Palace), manor = Put(Manor);
  ASSERT_TRUE(StepUntil([&] { return scenes.GetCurrentShowSceneType() == SceneType::ST_WORLD; }));
  AwaitShown();
  EXPECT_TRUE(AwaitModel(palace->m_kVisibleData));
  EXPECT_EQ(manor->m_kVisibleData->GetTransform().Position(),
            palace->m_kVisibleData->GetTransform().Position());
}

TEST_F(UnexpectedAnswersTest, RecordsWithoutDataOrViewsArePassedOver) {
  const LC_WorldManager::Entry bare = std::make_shared<LC_WorldManager::WorldEntryData>();
  world.GetWorldDataMap().Set(99, bare);
  const LC_WorldManager::Entry monster = Put(Monster);
  monster->DestoryVisibleData();
  scene->m_iGotoWorldTileID = home;

  monster->SetSimpleData(monster->m_kSimpleDataInfo, 2);
  for (const auto& entry : {bare, monster}) {
    world.PlayMonsterDead(entry);
    world.PlayMoveCity(entry, home, -1);
    EXPECT_FALSE(entry->TakeGotoMarker() || entry->m_kVisibleData);
  }
  EXPECT_EQ(world.GetLeagueCityEntry(Monster), monster);
  EXPECT_EQ(world.FindWorldEntryByTypeLevel(0), monster->m_ullID);
  EXPECT_FALSE(world.GetMyCityData());

  NW_DataForm damaged;
  damaged.AddEntry("datasnap", "\xFF");
  EXPECT_FALSE(world.ParseResponData(damaged) || world.ParseResponData2(damaged));
}

TEST_F(UnexpectedAnswersTest, AWarCityOfAnotherServerIsNotTakenForTheOwnOne) {
  ST_WorldDataBasicList_PB cities;
  for (const uint32_t server : {2u, 1u}) {
    const LC_WorldManager::Entry city = Put(WarCity, {.tileId = static_cast<int32_t>(server << 20 | 100100)});
    cities.list.push_back(std::make_shared<ST_WorldDataBasic_PB>(ST_WorldDataBasic_PB{
        .id = std::make_shared<ST_WorldDataVersion_PB>(ST_WorldDataVersion_PB{.id = city->m_ullID}),
        .simple = city->m_kSimpleDataInfo}));
  }
  NW_Task task;
  task.m_kResponseData->AddEntry("simplelist", GamePBSerializer::Encode(cities));
  world.RefreshWorldDataSimpleInfoList(task);
  world.UpdateLogic();

  const std::pair<int32_t, std::string> taps[] = {{99, "BIGMAP_CITY_WAR 2 2 1148675 2 0 5"},
                                                  {105, "BIGMAP_CITY_WAR 2 3 1148681 2 0 5"},
                                                  {100, ""},
                                                  {106, ""}};
  for (const auto& [x, opened] : taps) {
    LC_Scene_World::OpenCityWarPanel((1 << 20) + 100000 + x, 0);
    EXPECT_EQ(Opened(), opened) << x;
  }
}

}  // namespace
