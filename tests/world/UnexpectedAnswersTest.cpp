// The world map bears what a server or a script may do to it at a bad moment.
#include "engine/effects/Classes.h"
#include "engine/effects/Ribbons.h"
#include "protocol/Account.h"
#include "world/WorldStage.h"
#include "world/marches/LC_GlobalActionManager.h"
#include "world/marches/RD_WorldLineBase.h"

namespace {

using namespace Protocol;
using testing::ElementsAre;

struct UnexpectedAnswersTest : WorldStage {
  // The answer to a poll around the player's city.
  void Poll(const Values& values = {}) {
    auto request = std::make_shared<NW_DataForm>();
    for (const auto& [key, value] : {std::pair{"tileid", home}, {"width", 15}, {"height", 15}})
      request->AddEntry(key, NW_Helper::SerializeInt32(value));
    NW_Task task;
    task.SetkRequestCacheData(request);
    task.m_kResponseData->AddEntry("dataidlist", "");
    for (const auto& [key, value] : values) task.m_kResponseData->AddEntry(key, value);
    world.RefreshWorldDataVersionList(task);
  }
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

TEST_F(UnexpectedAnswersTest, AnAttackTurnsIntoGatheringAndGivesItsLineBack) {
  engine::RegisterEffectClasses();
  pools.AddPrefabPool(PT_TERRAIN, "WorldLine_Attack", true, [](std::string, std::string, auto) {
    engine::SceneObject& line = engine::SceneObject::New("line");
    line.Add<engine::LineRenderer>();
    engine::SceneObject::New("Tip", &line.GetTransform());
    return engine::Ref<engine::Object>(&line);
  });
  Poll();
  Tell({402}, MapStageType::MST_MARCH);
  const auto line = marches.FindAction(1)->m_kWorldLine;
  ASSERT_TRUE(line);
  Tell({403}, MapStageType::MST_WORKING);
  log.clear();
  marches.UpdateLogic();
  EXPECT_FALSE(marches.FindAction(1)->m_kWorldLine);
  EXPECT_THAT(log, testing::IsEmpty());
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
}

TEST_F(UnexpectedAnswersTest, AnEntryThatArrivesBetweenTwoScenesAppearsWithTheMap) {
  ASSERT_TRUE(scenes.GetWorldScene());
  scenes.ShowScene(SceneType::ST_NONE);
  const LC_WorldManager::Entry palace = Put(Palace);
  scenes.ShowScene(SceneType::ST_WORLD);
  AwaitShown();
  EXPECT_TRUE(AwaitModel(palace->m_kVisibleData));
}

}  // namespace
