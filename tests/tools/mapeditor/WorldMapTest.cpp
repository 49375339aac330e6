/*
 * Checks the world-map commands on a small world of 30 by 30 tiles in four blocks: levels,
 * obstacles, cities, decorations, block loading and the files they go through. Most tests change
 * the scene or a block's stored tiles, then call Merge, which runs the three saving commands and
 * decodes the server copy. Clashes and misplaced objects are only logged and the work goes on,
 * while unreadable input and missing tiles stop a command. Output reaches the real files with
 * Commit.
 */
#include "engine/codecs/Gbk.h"
#include "engine/lua/Lua.h"
#include "tools/mapeditor/BlockEntity.h"
#include "tools/mapeditor/CityEntity.h"
#include "tools/mapeditor/EditorFixture.h"
#include "tools/mapeditor/SlotEntity.h"
#include "tools/mapeditor/TilePicture.h"

namespace MapEditorNS {
namespace {

using engine::Files;
using engine::SceneObject;
using engine::Vector3;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

struct WorldMapTest : EditorFixture {
  // Makes the blocks from the configuration table, since the tests look them up by name at once.
  WorldMapTest() { Run("ReadWorldMapConfigLuaTable"); }

  std::shared_ptr<MapEditor::WorldMap> Merge() {
    // CombineData works on what the two commands before it have written, so it has to come last.
    Run("saveWorldMap DecoEditor.recordAllDeco CombineData");
    return MapEditor::ReadWorldMap(files.ServerMap());
  }
  // Changes one stored tile and writes the whole block back. x and y count from the corner of the
  // world and must lie in the named block: 地块1_2 is row 1, column 2, and holds x 15 to 29 and y 0
  // to 14.
  void SetLevel(const std::string& blockName, int x, int y, int level) {
    const BlockEntity& block = *At(blockName).Get<BlockEntity>();
    const auto data = editor->readBlockSlotData(block);
    TileAt(*data, x, y).resourceLevel = level;
    MapEditor::writeBlockSlotData(block, *data);
  }
};

TEST_F(WorldMapTest, MakesBothCopiesInAnEmptyFolder) {
  SetLevel("地块1_2", 20, 1, 3);
  const auto server = Merge();
  ASSERT_EQ(server->tileList.size(), 900u);
  EXPECT_EQ(TileAt(*server, 20, 1).resourceLevel, 3u);
  // This tile lies in both territories, the next one only in that of city 7.
  EXPECT_THAT(TileAt(*server, 16, 22).belongCityList, ElementsAre(7, 5));
  EXPECT_THAT(TileAt(*server, 9, 20).belongCityList, ElementsAre(7));
  // Two cities, and a rock in both chunks that show its terrain piece.
  EXPECT_EQ(std::ranges::count(server->tileList, false, &Protocol::ST_TileData_PB::isAvaliable),
            4 + 1 + 2 * 4);
  // (11, 21) is a corner of the 2 by 2 city and (16, 22) is the small city. The rock starts at (3,
  // 4) in one chunk; 15 tiles further on, in the other, its far corner is (19, 5).
  for (const auto& [x, y] : {std::pair(11, 21), {16, 22}, {3, 4}, {19, 5}})
    EXPECT_FALSE(TileAt(*server, x, y).isAvaliable);

  const auto client = MapEditor::ReadWorldMap(files.ClientMap());
  // The client copy goes without tiles; it keeps the cities, and the decorations once for each
  // terrain piece instead of once for each chunk.
  EXPECT_TRUE(client->tileList.empty());
  EXPECT_EQ(client->blockBorderX * client->worldBorderX, 30u);
  ASSERT_EQ(client->cityList.size(), 2u);
  EXPECT_EQ(client->cityList[0]->territoryDeltaX, -1);
  ASSERT_EQ(client->blockList.size(), 1u);
  ASSERT_EQ(client->blockList[0]->decoList.size(), 2u);
  EXPECT_EQ(client->blockList[0]->decoList[0]->px, 3u);
  EXPECT_EQ(client->blockList[0]->decoList[1]->lx, 1u);
}

TEST_F(WorldMapTest, MergesByPositionAndKeepsWhatIsNew) {
  const std::string first = MapEditor::SerializeProtocol(*Merge());
  // Tiles are placed by their position, so the order of the blocks in the scene must not change a
  // byte.
  At("地块2_1").MakeFirst();
  EXPECT_TRUE(MapEditor::SerializeProtocol(*Merge()) == first) << "blocks in another order";

  SetLevel("地块1_1", 1, 1, 4);
  // The rock of the right-hand chunk starts at 15 + 3 = 18, so the city now stands on it. The
  // clash is logged, the tile still goes to city 5, and the old tile is free again.
  At("CityEntity_B").SetPosition({18, 0, 4});
  app.Step(0);
  const auto server = Merge();
  EXPECT_EQ(TileAt(*server, 1, 1).resourceLevel, 4u);
  EXPECT_TRUE(TileAt(*server, 16, 22).isAvaliable);
  EXPECT_THAT(TileAt(*server, 18, 4).belongCityList, ElementsAre(5));
  EXPECT_THAT(log, Contains("x:18 y:4  城市位置和障碍物冲突！"));
  EXPECT_THAT(log, Contains("城市id：CityEntity_B"));

  // Block 2_2 starts at (15, 15), which is therefore the first tile that the merge misses.
  engine::DestroyNow(At("地块2_2").Owner());
  EXPECT_EQ(FaultOf("saveWorldMap CombineData"), "the tile (15, 15) is missing in the city part");
}

TEST_F(WorldMapTest, ReportsDecorationsThatHaveNoPlace) {
  // A negative position is off the terrain piece, so this rock is left out and one decoration
  // remains.
  At("Rock #1").SetLocalPosition({-2, 0, 4});
  SceneObject::New("Moon_Deco", &At("ByHand"));
  EXPECT_EQ(Merge()->blockList.at(0)->decoList.size(), 1u);
  EXPECT_THAT(log, Contains("Rock #1 lies outside of Hill_Deco and is left out"));
  EXPECT_THAT(log, Contains("WorldMapConfig.lua配置中未找到:Moon"));

  At("Rock #1").SetLocalPosition({0, 0, 0});
  // This chunk lies beyond the world and shows Hill too, so the four tiles of its rock fall
  // outside and are counted in one message.
  Sql("INSERT INTO WorldMapConfig VALUES (10000, 'far', 'Hill', 0, '')");
  Merge();
  EXPECT_THAT(log, Contains(HasSubstr("4 tiles lie outside")));
}

TEST_F(WorldMapTest, AFailedWriteLeavesAllFiles) {
  Merge();
  files.Commit();
  const std::string client = Files::Read(files.ClientMap());
  At("Rock #1").SetLocalPosition({8, 0, 8});
  Merge();
  // A folder in the place of the server file makes the commit fail there. The client copy must
  // then stay as it was, or the two copies would no longer belong together.
  Files::Delete(files.ServerMap());
  Files::CreateFolder(files.ServerMap());
  EXPECT_ANY_THROW(files.Commit());
  EXPECT_EQ(Files::Read(files.ClientMap()), client);
  EXPECT_FALSE(Files::Exists(files.ClientMap() + ".new"));
}

TEST_F(WorldMapTest, RingsReachInFromTheEdge) {
  // Each entry tells how far in from the edge its level reaches: (20, 2) is 2 tiles in and gets
  // level 1, (5, 20) is 5 in and gets 2. The 1 is less than the 5 before it and stops the list;
  // otherwise the 20 would also cover (6, 6).
  editor->ResourceArea = {2, 5, 1, 20, 0, 0};  // the third ends the list
  SetLevel("地块1_1", 6, 6, 6);
  const auto server = Merge();
  EXPECT_EQ(TileAt(*server, 20, 2).resourceLevel, 1u);
  EXPECT_EQ(TileAt(*server, 5, 20).resourceLevel, 2u);
  EXPECT_EQ(TileAt(*server, 6, 6).resourceLevel, 6u);
}

TEST_F(WorldMapTest, LevelsComeFromThePictureAndTheCities) {
  TilePicture picture(20, 20);
  picture.Set(2, 1, {0, 0, 0});
  picture.Set(17, 3, {0xFF, 0xBE, 0});
  picture.Save(files.LevelPicture());
  // This tile is outside the 20 by 20 picture, and reading the picture sets it back to 1.
  SetLevel("地块2_2", 29, 29, 5);
  // The indices are the levels of the cities over a tile, with 0 for no second city: (16, 22) lies
  // under both and gets 5, (9, 20) under one and gets 2.
  editor->ResLevelOverlyingMatrix[1][3] = 5;
  editor->ResLevelOverlyingMatrix[3][0] = 2;
  // The cities come second, since reading the picture would overwrite their levels.
  Run("readResMap RefreshCityResourceLevel");
  const auto server = Merge();
  for (const auto& [x, y, level] :
       {std::tuple(2, 1, 6u), {17, 3, 4u}, {29, 29, 1u}, {16, 22, 5u}, {9, 20, 2u}, {20, 22, 1u}})
    EXPECT_EQ(TileAt(*server, x, y).resourceLevel, level) << x << ", " << y;

  At("CityEntity_B").Get<CityEntity>()->CityLevel = 6;
  Run("RefreshCityResourceLevel");
  EXPECT_THAT(log, Contains("ResLevelOverlyingMatrix has no level 6 for B"));
}

TEST_F(WorldMapTest, LevelsSurviveTheirPicture) {
  const auto map = Merge();
  // Spreads all six levels over the map; tile (2, 9) gets 1 + (14 + 18) % 6 = 3.
  for (const auto& tile : map->tileList) tile->resourceLevel = 1 + (tile->px * 7 + tile->py * tile->px) % 6;
  const std::string original = MapEditor::SerializeProtocol(*map);
  files.Write(files.ServerProjectMap(), original);
  Run("saveResMapFromMapData");
  // The picture just drawn becomes the one to read, and the project's map goes back to the merged
  // levels, so the original bytes can return only through the colours.
  files.Write(files.LevelPictureIn(), files.Read(files.LevelPictureOut()));
  files.Write(files.ServerProjectMap(), files.Read(files.ServerMap()));
  Run("replaceResMapData");
  EXPECT_TRUE(files.Read(files.ServerProjectMap()) == original);

  TileAt(*map, 2, 9).isAvaliable = false;
  // Levels 1 to 6 have colours; a 7 is counted and reported, and the drawing goes on.
  TileAt(*map, 2, 9).resourceLevel = 7;
  files.Write(files.OtherMap(), MapEditor::SerializeProtocol(*map));
  files.Write(files.ServerProjectMap(), MapEditor::SerializeProtocol(*map));
  log.clear();
  Run("testIsSame saveResMapFromMapData");
  EXPECT_THAT(log, ElementsAre("900,900", "X2,9", "1 tiles have a level without a colour"));
}

TEST_F(WorldMapTest, FarBlocksSaveAndDropTheirSlots) {
  const BlockEntity& block = *At("地块1_2").Get<BlockEntity>();
  SlotEntity& slot = SceneObject::New("", &SceneObject::New("Slots", &block.GetTransform()).GetTransform())
                         .Add<SlotEntity>();
  slot.Px = 16;
  slot.Py = 2;
  editor->refreshSlotByBlock(block);
  EXPECT_EQ(slot.ResourceLevel, 1);
  // A level of 0 is not kept: the saved file below holds 1.
  slot.ResourceLevel = 0;
  slot.SetIsAvaliable(false);

  // The block's middle is 17.5 tiles from the view's.
  editor->UnloadTerrainDelta = 10;
  // The distances are full widths, so 17.5 tiles from the middle corresponds to 35: 34 does not
  // load the block and 36 does. Unloading allows 10 more: 26 + 10 is still enough, 24 + 10 is not.
  // The order matters, as each step starts from the state that the last one left.
  for (const auto& [distance, isLoaded] : {std::pair(34, false), {36, true}, {26, true}, {24, false}}) {
    editor->LoadTerrainDistance = distance;
    Run("RefreshMap");
    EXPECT_EQ(bool(block.ModelContent), isLoaded) << distance;
  }
  EXPECT_FALSE(block.GetTransform().Child("Slots"));
  // The file name has the column first, so 地块1_2 is stored as 2_1. The slot's changes were saved
  // before its object was dropped.
  const auto saved = MapEditor::ReadWorldMap(folder / "package/SlotData/SlotData_2_1.bin");
  EXPECT_FALSE(TileAt(*saved, 16, 2).isAvaliable);
  EXPECT_EQ(TileAt(*saved, 16, 2).resourceLevel, 1u);

  Run("ResetGameCamera");
  EXPECT_LT(Distance(At("Game").Position(), {5, 6.8944f, 5}), 0.05f);
}

TEST_F(WorldMapTest, CitiesFollowTheClientCopyOnlyWhenItDecodes) {
  Merge();
  const std::string good = files.Read(files.ClientMap());
  At("CityEntity_B").Get<CityEntity>()->CityID = 99;
  At("CityEntity_铁港").SetPosition({1, 0, 1});
  // Decoding has to fail before the scene is touched, so both cities are still there afterwards.
  files.Write(files.ClientMap(), "\x3A\x7F");
  EXPECT_THAT(FaultOf("GetCityData"), HasSubstr("Can't Decode PB"));
  EXPECT_EQ(At("Cities").ChildCount(), 2);
  files.Write(files.ClientMap(), good);
  // The client copy has no city 99, so that one is removed, and the other returns to its saved
  // place.
  Run("GetCityData");
  EXPECT_EQ(At("Cities").ChildCount(), 1);
  EXPECT_EQ(At("CityEntity_铁港").Position(), Vector3(10.5f, 20, 20.5f));
}

TEST_F(WorldMapTest, BlocksStayUntilTheirTextIsGood) {
  const std::string header = "a\r\nb\r\n\r\nd\r\ne\r\n";
  EXPECT_THAT(FaultOf("ReadMapTxt"), HasSubstr("WorldMapConfig.txt"));
  Put(files.BlockText(), header + "1\t地块1_1\tHill\tleft\r\n");
  EXPECT_THAT(FaultOf("ReadMapTxt"), HasSubstr("WorldMapConfig.txt:6"));
  Sql("DROP TABLE WorldMapConfig");
  EXPECT_THAT(FaultOf("ReadWorldMapConfigLuaTable"), HasSubstr("no table"));
  EXPECT_EQ(At("Blocks").ChildCount(), 4);

  editor->WorldBorderX = editor->WorldBorderY = 66;
  // Only two of the four rows make blocks, and the short one is passed over without a fault.
  // Column 12 starts at 11 * 15 = 165 and row 3 at 2 * 15 = 30.
  Put(files.BlockText(),
      header + "1\t地块3_12\tHill\t90\tRock=1\r\n2\tPlain\tHill\t0\r\nshort\r\n3\tab1_1\tFlat\t0\r\n");
  Run("ReadMapTxt");
  EXPECT_EQ(At("Blocks").ChildCount(), 2);
  EXPECT_EQ(At("地块3_12").Position(), Vector3(165, 0, 30));
  EXPECT_EQ(At("地块3_12").Get<BlockEntity>()->AreaContent, "Rock=1");
}

TEST_F(WorldMapTest, CityIdsReachTheSceneFile) {
  Put(files.WorldEntryTable(), engine::Utf8ToGbk("ID,EntryID,Name,Descript\r\n1,401001,0,铁港\r\n2,3\r\n"));
  Run("readCityID createMainCitySlot RefreshMap");
  // The heading is read like any other row, so Descript is looked up as a city.
  EXPECT_THAT(log, Contains("未找到城市:Descript"));
  const std::string text = scene->Text();
  Put(folder / "scene.json", text);
  Load();
  EXPECT_EQ(At("Cities/CityEntity_铁港").Get<CityEntity>()->CityID, 401001);
  // Blocks and cells are made by commands and are not part of the scene file.
  EXPECT_EQ(At("Blocks").ChildCount() + At("Cells").ChildCount(), 0);
  EXPECT_EQ(scene->Text(), text);
}

TEST_F(WorldMapTest, OpensTheSceneOfAWholeWorld) {
  std::string objects = R"({"components": [{"$class": "MapEditor"}]})";
  // That is 43,560 objects, ten for each block of a world of 66 by 66.
  for (int i = 0; i < 66 * 66 * 10; ++i) objects += R"(, {"name": "Rock"})";
  Put(folder / "scene.json", R"({"objects": [)" + objects + "]}");
  EXPECT_NO_THROW(Load());
}

TEST_F(WorldMapTest, ReadsLuaTables) {
  // A key may be a number or a text of digits; entry 5 is no table and gives no call.
  Put(folder / "table.lua", "return {data = {[4] = {Name = 'Ada'}, ['12'] = {Name = 'Bo'}, [5] = 7}}");
  std::map<int, std::string> read;
  MapEditor::ReadLuaTable(
      folder / "table.lua",
      [&](int id, const std::string& field, const engine::Value& value) { read[id] = field + value.Text(); });
  EXPECT_THAT(read, ElementsAre(std::pair(4, "NameAda"), std::pair(12, "NameBo")));
}

}  // namespace
}  // namespace MapEditorNS
