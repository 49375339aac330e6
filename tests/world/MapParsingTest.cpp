// The world's map file is read on a thread of its own.
#include "config/LC_DBHelper.h"
#include "engine/core/BackgroundWork.h"
#include "engine/platform/Files.h"
#include "net/PlayerFixture.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"
#include "world/data/LC_WorldStaticObjectManager.h"

namespace {

struct MapParsingTest : PlayerFixture {
  void Parse(const std::string& bytes) {
    LC_DBHelper::Instance()->Init();
    Open("worlddata.bd", {{"worlddata.bd", bytes}});
    map.Init();
  }
  // All that depends on the file: a pond, the brambles, a war area, the cities.
  std::array<bool, 4> Answers() {
    LC_WorldManager& world = *LC_WorldManager::Instance();
    return {world.CheckTileIsToken(308 + 1000 * 323, 1, 1, false, false),
            map.CheckRectInBramble(333, 302, 1, 1), world.IsCityWarArea(306 + 1000 * 290),
            !map.GetWorldMapCityList().empty()};
  }

  LC_WorldStaticObjectManager& map = *LC_WorldStaticObjectManager::Instance();
  const std::string file =
      engine::Files::Read(BuildPaths::Package() + "/GameData/WorldMapWithoutTiles.bytes");
};

// Under the thread sanitizer this shows that the questions don't race with the thread.
TEST_F(MapParsingTest, MayBeAskedAtAnyTime) {
  Parse(file);
  while (!map.IsAsyncLoadFinish()) Answers();
  EXPECT_THAT(Answers(), testing::Each(true));
}

TEST_F(MapParsingTest, ADamagedFileIsALineInTheLog) {
  Parse(file.substr(0, file.size() - 3));
  engine::BackgroundWork::WaitUntilIdle();
  app.Step(0);
  EXPECT_THAT(Answers(), testing::Each(false));
  EXPECT_EQ(LC_Helper::WORLD_MAP_WIDTH, 990);
  EXPECT_THAT(log, testing::Contains(testing::HasSubstr("Can't Decode PB")));
}

}  // namespace
