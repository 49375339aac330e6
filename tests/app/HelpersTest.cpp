#include <gmock/gmock.h>

#include "app/GameMain.h"
#include "app/helpers/Classes.h"
#include "city/jobs/LC_LocalAction_Base.h"
#include "config/Classes.h"
#include "config/Database.h"
#include "config/LC_DBHelper.h"
#include "config/TableFixture.h"
#include "engine/core/ClassInfo.h"
#include "engine/core/Convert.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"
#include "net/NW_DataForm.h"
#include "net/NW_Helper.h"
#include "protocol/City.h"
#include "stores/city/AS_Building.h"
#include "stores/city/AS_LocalAction.h"
#include "stores/progress/AS_Task.h"
#include "stores/social/AS_League.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"
#include "world/data/LC_WorldManager.h"

namespace {

using engine::SceneObject;
using engine::Value;
using engine::Vector2;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;

struct GameState : TableFixture {
  GameState() { game._initAssets(); }

  engine::App app;
  GameMain& game = SceneObject::New("GameAPP").Add<GameMain>();
};

TEST_F(GameState, CountsFiguresAndForce) {
  std::string columns;
  for (const ConfigTable::Column& column : CF_UnitConfig::shape.columns)
    columns += std::string(columns.empty() ? "" : ", ") + column.name +
               (column.kind == ConfigTable::Kind::Text ? " DEFAULT ''" : " DEFAULT 0");
  Load("CREATE TABLE UnitConfig (" + columns + ");" + R"(
       INSERT INTO UnitConfig (ID, Power, UnitPosType, MarchNumber, RTSUnitNum) VALUES
         (1001, 1000, 2, '1 0 99|2 100 499|3 500 999', '2 10 20|4 30 40'), (1002, 5, 3, '1 0', '');)");
  const auto figures = [](uint64_t troops, const char* column) {
    return UT_Helper::GetUnitDisplayNum(1001, troops, column);
  };
  for (const auto& [troops, wanted] :
       std::initializer_list<std::pair<uint64_t, int>>{{0, 1}, {99, 1}, {100, 2}, {999, 3}, {5000, 3}})
    EXPECT_EQ(figures(troops, "MarchNumber"), wanted) << troops;
  for (const auto& [troops, wanted] :
       std::initializer_list<std::pair<uint64_t, int>>{{5, 0}, {15, 2}, {25, 0}, {50, 4}})
    EXPECT_EQ(figures(troops, "BattleUnitNum"), wanted) << troops;
  EXPECT_EQ(figures(5, "CollectNumber"), 0);
  EXPECT_EQ(UT_Helper::GetUnitDisplayNum(7, 5, "MarchNumber"), 0);
  EXPECT_THROW(UT_Helper::GetUnitDisplayNum(1002, 5, "MarchNumber"), std::invalid_argument);
  EXPECT_EQ(UT_Helper::GetGroupType(1001), 2);

  const auto unit = [](uint32_t id, uint64_t count) {
    const auto troops = std::make_shared<Protocol::ST_Unit_PB>();
    troops->unitid = id;
    troops->unitnum = count;
    return troops;
  };
  EXPECT_EQ(UT_Helper::GetBattleForce(*unit(1001, 3)), 3000);
  EXPECT_EQ(UT_Helper::GetBattleForce(*unit(1001, 3'000'000)), INT32_MAX);
  EXPECT_EQ(UT_Helper::GetBattleForce(*unit(7, 3)), 0);
  EXPECT_EQ(UT_Helper::GetListBattleForce({unit(1001, 2'000'000), unit(1001, 2'000'000)}), INT32_MAX);
}

TEST_F(GameState, ComparesWholeDates) {
  constexpr int64_t noon = 1'700'000'000 / 86400 * 86400 + 43200, day = 86400;
  EXPECT_TRUE(UT_Helper::CheckStampOneDay(noon, noon + 60));
  EXPECT_FALSE(UT_Helper::CheckStampOneDay(noon, noon + day));
  constexpr int64_t fifthOfDecember = 1'701'777'600;
  EXPECT_FALSE(UT_Helper::CheckStampOneDay(fifthOfDecember, fifthOfDecember + 31 * day));
}

TEST_F(GameState, TellsWhatThePlayerHasAndHasDone) {
  Protocol::ST_BuildingAsset_PB city;
  const auto build = [&](uint32_t slot, uint32_t type, uint32_t level) {
    const auto building = std::make_shared<Protocol::ST_Building_PB>();
    building->buildingID = slot;
    building->buildingtype = type;
    building->buildinglevel = level;
    city.buildings.push_back(building);
    NW_DataForm answer;
    answer.AddEntry("as_building", NW_Helper::SerializeInt32(static_cast<int32_t>(city.buildings.size())) +
                                       GamePBSerializer::Encode(city));
    game.m_kAS_Building->ParseResponData(answer);
  };
  build(1, 1001, 4);
  EXPECT_FALSE(UT_Helper::ChechBuildingOtherCondition("3 1001 5 0"));
  build(2, 1001, 5);
  EXPECT_TRUE(UT_Helper::ChechBuildingOtherCondition("3 1001 5 0|2 1001 9 0"));
  EXPECT_FALSE(UT_Helper::ChechBuildingOtherCondition("3 1002 1 0"));
  EXPECT_TRUE(UT_Helper::ChechBuildingOtherCondition(""));

  using enum LC_Helper::TaskState;
  const auto task = std::make_shared<Protocol::ST_AchievementFinishedItem_PB>();
  task->taskId = 9;
  task->needNum = 3;
  game.m_kAS_Task->m_kAllTaskEntryList.push_back(task);
  EXPECT_EQ(LC_Helper::CheckTaskState(9), TS_TAKEN);
  task->accNum = 3;
  EXPECT_EQ(LC_Helper::CheckTaskState(9), TS_FINISH_CAN_REWARD);
  EXPECT_EQ(LC_Helper::CheckTaskState(10), TS_FINSH_REWARDED);

  const auto mask = [](int bit, Value::List words) {
    return LC_Helper::CheckBitMask(bit, Value(std::move(words)));
  };
  EXPECT_TRUE(mask(1, {1}));
  EXPECT_FALSE(mask(2, {1}));
  EXPECT_TRUE(mask(33, {0, 1.0}));
  EXPECT_TRUE(mask(32, {2147483648.0}));
  EXPECT_THROW(mask(33, {1}), std::exception);
}

TEST_F(GameState, FindsAndPicks) {
  SceneObject& root = SceneObject::New("root");
  SceneObject& first = SceneObject::New("first", &root.GetTransform());
  SceneObject& second = SceneObject::New("second", &root.GetTransform());
  SceneObject& deep =
      SceneObject::New("wanted", &SceneObject::New("inner", &first.GetTransform()).GetTransform());
  SceneObject::New("wanted", &second.GetTransform());
  EXPECT_EQ(UT_Helper::FindChildRecursive(&root.GetTransform(), "wanted"), &deep.GetTransform());
  EXPECT_FALSE(UT_Helper::FindChildRecursive(&root.GetTransform(), "other"));

  UT_Helper::SetLayer(&root, "UI3DRender");
  EXPECT_EQ(deep.Layer(), 11);
  UT_Helper::SetLayer(&root, "Nowhere");
  EXPECT_EQ(deep.Layer(), 11);
  UT_Helper::SetAllChildStateExcept(&root.GetTransform(), &second.GetTransform(), false);
  EXPECT_FALSE(first.ActiveSelf());
  EXPECT_TRUE(second.ActiveSelf());

  EXPECT_THAT(UT_Helper::PickRandomInList<int>({1, 2, 3}, 3), ElementsAre(1, 2, 3));
  const std::vector<int> two = UT_Helper::PickRandomInList<int>({1, 2, 3}, 2);
  ASSERT_EQ(two.size(), 2u);
  EXPECT_NE(two[0], two[1]);
  EXPECT_THAT(UT_Helper::PickRandomInList<int>({1, 2, 3}, -1), IsEmpty());
  EXPECT_EQ(LC_Helper::ClampSign(-5, 3), -3);
  EXPECT_EQ(LC_Helper::DampingVal(0, 2, 0.5f), -1);
}

Protocol::ST_Vector2Int_PB Scope(int x, int y) {
  Protocol::ST_Vector2Int_PB scope;
  scope.X = x;
  scope.Y = y;
  return scope;
}

TEST(WorldTiles, PackColumnRowAndServer) {
  LC_WorldManager::Instance()->SetSelectServer(3);
  const int id = LC_Helper::ComputeWorldTileID(5, 7);
  EXPECT_EQ(id, 7005 + (3 << 20));
  EXPECT_EQ(LC_Helper::ComputeWorld3DTileID(5, 7, -4), id);
  EXPECT_EQ(LC_Helper::ComputeWorld3DTileID(5, 7, 9), 7005 + (9 << 20));

  EXPECT_EQ(LC_Helper::ComputeWorldTile2DPos(id), Vector3(5, 3, 7));
  EXPECT_EQ(LC_Helper::ComputeWorldTile2DPos2(id), (Vector2{5, 7}));
  EXPECT_EQ(LC_Helper::ComputeWorldTile2DPos(id, 0), Vector3(5.5f, 3, 7.5f));
  EXPECT_EQ(LC_Helper::ComputeWorldTile2DPos(id, 3), Vector3(6.5f, 3, 8.5f));
  EXPECT_EQ(LC_Helper::ComputeWorldTile2DPos(id, Scope(2, 0)), Vector3(6, 3, 7.5f));

  EXPECT_EQ(LC_Helper::GetChunkPos(1), (Vector2{0, 0}));
  EXPECT_EQ(LC_Helper::GetChunkPos(67), (Vector2{0, 15}));
  LC_Helper::WORLD_MAP_WIDTH = 1200;
  EXPECT_EQ(LC_Helper::GetChunkPos(81), (Vector2{0, 15}));
  LC_Helper::WORLD_MAP_WIDTH = 0;
  EXPECT_EQ(LC_Helper::GetChunkPos(2), (Vector2{0, 15})) << "as scripts may set it";
  LC_Helper::WORLD_MAP_WIDTH = 990;
}

TEST(WorldTiles, LieOnTheGround) {
  engine::App app;
  const int id = 7005 + (1 << 20);
  EXPECT_EQ(LC_Helper::GetWorldTilePosition(id), Vector3(5, 0, 7)) << "there is no ground";
  SceneObject& ground = SceneObject::New("Ground");
  ground.SetLayer(int(LC_Helper::Layer::LY_TERRAIN));
  ground.Add<engine::BoxCollider>().SetSize({400, 8, 400});
  EXPECT_EQ(LC_Helper::GetWorldTilePosition(id), Vector3(5, 4, 7));
  EXPECT_EQ(LC_Helper::GetWorldTilePosition(id, 3), Vector3(6.5f, 0, 8.5f));
  EXPECT_EQ(LC_Helper::GetWorldTilePosition(id, Scope(2, 0)), Vector3(6, 4, 7.5f));
}

TEST(Helpers, SplitCellsForScripts) {
  RegisterHelperClasses();
  const auto call = [](const char* name, std::vector<engine::Value> arguments) {
    engine::ValueCall call(arguments);
    const auto& methods = engine::ClassInfo::Find("UT_Helper")->OwnMethods();
    std::ranges::find(methods, name, &engine::ClassInfo::Method::name)->call.run(nullptr, call);
    return call.Result();
  };
  EXPECT_EQ(call("ParseIntList", {"4|5", "|"}).Items()[1].Integer(), 5);
  EXPECT_EQ(call("ParseIntList", {"4|5", 124}).Items()[1].Integer(), 5) << "the character's number";
  const engine::Value entry = call("ParseParameterList", {"a=1|2;b="}).Items()[0];
  EXPECT_EQ(entry.Items()[0].Text(), "a");
  EXPECT_EQ(entry.Items()[1].Items()[1].Text(), "2");
}

TEST_F(GameState, ReadsMixedTextsForScripts) {
  RegisterConfigClasses();
  RegisterHelperClasses();
  Write(shipped, "CREATE TABLE Notes(Text); INSERT INTO Notes VALUES (x'71AF7B805B'), (x''), (5);");
  const Database database(shipped);
  const std::shared_ptr<DatabaseReader> reader = database.Query("SELECT Text FROM Notes");
  const auto& methods = engine::ClassInfo::Find("UT_Helper")->OwnMethods();
  const auto method = std::ranges::find(methods, "GetStringFromDB", &engine::ClassInfo::Method::name);
  ASSERT_NE(method, methods.end());
  const auto next = [&] {
    reader->Read();
    const engine::Value arguments[] = {0, engine::ToValue(reader)};
    engine::ValueCall call(arguments);
    method->call.run(nullptr, call);
    return call.Result().Text();
  };
  EXPECT_EQ(next(), "Hi!ab");
  EXPECT_EQ(next(), "");
  EXPECT_THAT(errors, IsEmpty());
  EXPECT_EQ(next(), "") << "a number is no text";
  EXPECT_THAT(errors, ElementsAre("GetStringFromDB error, Please fix it!"));
}

}  // namespace
