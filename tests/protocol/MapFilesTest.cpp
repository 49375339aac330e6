/*
 * Builds map messages in memory and checks what is made from them: obstacles and decorations of a
 * block, the territory of a city and the marks on city tiles. Several inputs use 4294967295, the
 * largest 32-bit number, to see that sizes beyond the grid are cut and not wrapped around. Rock
 * and World make small messages that the tests then complete.
 */
#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "protocol/CityGrid.h"
#include "protocol/WorldMapFile.h"

using namespace Protocol;

namespace {

std::shared_ptr<ST_DecoData_PB> Rock(uint32_t x, uint32_t y, uint32_t width, uint32_t depth) {
  return std::make_shared<ST_DecoData_PB>(
      ST_DecoData_PB{.decoName = "rock", .px = x, .py = y, .lx = width, .ly = depth, .isObstacle = true});
}

// The one block, "hills", has no decorations yet; the tests put theirs into blockList[0].
std::shared_ptr<ST_WorldMapData_PB> World(uint32_t blocksX, uint32_t blocksY, uint32_t side) {
  auto world = std::make_shared<ST_WorldMapData_PB>(ST_WorldMapData_PB{
      .worldBorderX = blocksX, .worldBorderY = blocksY, .blockBorderX = side, .blockBorderY = side});
  world->blockList.push_back(
      std::make_shared<ST_BlockDecoList_PB>(ST_BlockDecoList_PB{.blockName = "hills"}));
  return world;
}

}  // namespace

TEST(WorldMapFile, MarksWhatStandsOnEachBlock) {
  const auto data = World(60, 66, 15);
  // The first rock covers (2, 3) and (3, 3). The second is cut to (14, 14), the last tile of the
  // block; 14 + 4294967295 in 32 bits would be 13 and leave it no tile. The third begins outside.
  // That makes 3 blocked tiles.
  data->blockList[0]->decoList = {Rock(2, 3, 2, 1), Rock(14, 14, 4294967295, 4294967295),
                                  Rock(4294967295, 0, 9, 9)};
  const WorldMapFile world(data);
  // 60 blocks of 15 tiles are 900, and 66 are 990.
  EXPECT_EQ(world.Width(), 900);
  EXPECT_EQ(world.Height(), 990);

  int blocked = 0;
  for (int x = 0; x < WorldMapFile::kBlockSide; ++x) {
    for (int y = 0; y < WorldMapFile::kBlockSide; ++y) blocked += world.ObstaclesOf("hills").At(x, y);
  }
  EXPECT_EQ(blocked, 3);
  EXPECT_TRUE(world.ObstaclesOf("hills").At(3, 3));
  EXPECT_TRUE(world.ObstaclesOf("hills").At(14, 14));
  EXPECT_FALSE(world.ObstaclesOf("plain").At(3, 3));

  // The block's corner is added to each place: 30 + 2 and 45 + 3. The rock that marks no tile is
  // listed as well.
  const auto decorations = world.DecorationsOf("hills", 30, 45);
  ASSERT_EQ(decorations.size(), 3u);
  EXPECT_EQ(decorations[0].x, 32);
  EXPECT_EQ(decorations[0].y, 48);
}

TEST(WorldMapFile, KeepsAnEmptyWorldForAnImpossibleSize) {
  // Only EXPECTs follow, which don't leave the test, so the terminal is turned on again at the
  // end.
  engine::Log::SetTerminal(false);
  // Refused are 0 blocks, sides of 0 and 14, and more than 66 blocks in a direction. 65536 times
  // 65536 is 0 in 32 bits, so a product taken before the check would look small.
  const std::shared_ptr<ST_WorldMapData_PB> files[] = {World(0, 66, 15),           World(66, 66, 0),
                                                       World(67, 66, 15),          World(66, 70, 15),
                                                       World(65536, 65536, 65536), World(1, 1, 14)};
  for (const auto& data : files) {
    // With a rock at (0, 0), the last check of the loop shows that nothing of a refused file is
    // kept.
    data->blockList[0]->decoList = {Rock(0, 0, 1, 1)};
    int errors = 0;
    // The count is read right after the constructor, so messages must be delivered at once.
    const auto log = engine::Log::Subscribe(engine::Log::Delivery::AtOnce, [&](const auto&) { ++errors; });
    const WorldMapFile world(data);
    EXPECT_EQ(errors, 1);
    EXPECT_EQ(world.Width(), 990);
    EXPECT_EQ(world.Height(), 990);
    EXPECT_FALSE(world.ObstaclesOf("hills").At(0, 0));
  }
  engine::Log::SetTerminal(true);
  EXPECT_EQ(WorldMapFile(nullptr).Width(), 990) << "a file that can't be read";
}

TEST(WorldMapFile, TerritoryMayBeginBeforeTheCity) {
  const ST_WorldCityData_PB city{
      .px = 5, .py = 5, .resAreaX = 20, .resAreaY = 4, .resDeltaX = -8, .resDeltaY = 1};
  // The territory starts at 5 - 8 = -3 and is 20 wide, so x runs from -3 to 16; y runs from 5 + 1
  // = 6 to 9.
  EXPECT_TRUE(IsInTerritory(city, -3, 6));
  EXPECT_FALSE(IsInTerritory(city, -4, 6));
  EXPECT_TRUE(IsInTerritory(city, 16, 9));
  EXPECT_FALSE(IsInTerritory(city, 17, 9));
}

TEST(CityGrid, MarksListedTiles) {
  const auto tile = [](int x, int y) {
    return std::make_shared<ST_Vector2Int_PB>(ST_Vector2Int_PB{.X = x, .Y = y});
  };
  // (1, 1) is in both lists and ends up unreachable. (9, 9), (-1, 0) and (3, 3) lie off the 4 by 3
  // tiles and are ignored. Column 0 is blocked throughout, so the placeable area begins at x = 1.
  const CityGrid grid(
      ST_MapData_PB{.cityBorderX = 4,
                    .cityBorderY = 3,
                    .obstacleList = {tile(0, 0), tile(0, 1), tile(0, 2), tile(1, 1), tile(9, 9)},
                    .unreachableList = {tile(1, 1), tile(-1, 0), tile(3, 3)}});
  EXPECT_EQ(grid.At(0, 0), CityGrid::Blocked);
  EXPECT_EQ(grid.At(1, 1), CityGrid::Unreachable);
  EXPECT_EQ(grid.At(3, 2), CityGrid::Free);
  const CityGrid::Area area = grid.Placeable();
  EXPECT_THAT((std::vector{area.minX, area.minY, area.maxX, area.maxY}), testing::ElementsAre(1, 0, 3, 2));

  const CityGrid large(ST_MapData_PB{.cityBorderX = 4294967295, .cityBorderY = 4294967295});
  EXPECT_EQ(large.Columns(), 200);
  // The area includes its last column, so for a grid without tiles it must end at -1, not 0.
  EXPECT_EQ(CityGrid().Placeable().maxX, -1);
}
