#include "city/CitySceneFixture.h"
#include "city/ground/CityMaze.h"
#include "city/ground/IAStarPoint.h"
#include "city/ground/PathFinder.h"
#include "protocol/Map.h"
#include "stores/StoresFixture.h"
#include "util/UT_Helper.h"

namespace {

using engine::Rect;
using engine::Vector2;

struct MazeTest : CitySceneFixture {
  void Load(const std::string& bytes) {
    AssetBundleManager::Instance()->UnloadAssetBundle(CityMaze::m_kCityMazeBundleName, true);
    Open(CityMaze::m_kCityMazeBundleName, {{CityMaze::m_kCityMazeBundleName, bytes}});
    maze.LoadMazeData();
  }

  CityMaze maze;
};

TEST_F(MazeTest, KnowsItsFreeTiles) {
  Protocol::ST_MapData_PB file{.cityBorderX = 12, .cityBorderY = 8};
  const auto block = [&](int32_t x, int32_t y) {
    file.obstacleList.push_back(One(Protocol::ST_Vector2Int_PB{.X = x, .Y = y}));
  };
  for (int32_t y = 0; y < 8; ++y) block(0, y);
  block(5, 5);
  block(12, 0);  // outside
  Load(GamePBSerializer::Encode(file));
  EXPECT_EQ(maze.CanPlaceRect, (RectInt{1, 0, 10, 7}));

  const std::pair<Rect, bool> cases[] = {
      {{1, 0, 2, 2}, true},   {{10, 6, 2, 2}, true},     {{11, 6, 2, 2}, false},  {{10, 7, 2, 2}, false},
      {{4, 4, 2, 2}, false},  {{0, 0, 1, 1}, false},     {{4.9f, 5, 1, 1}, true}, {{1, -0.5f, 1, 1}, true},
      {{1, -1, 1, 1}, false}, {{1e20f, 0, 1, 1}, false}, {{5, 5, 0, 3}, true},    {{0, 0, 1e9f, 0}, true}};
  for (const auto& [rect, isFree] : cases)
    EXPECT_EQ(maze.CheckTilePos(rect), isFree) << rect.x << " " << rect.y;
  EXPECT_TRUE(maze.CheckTilePos_youhua(10, 6, 2, 2)) << "the far edges belong to the area";

  const auto path =
      maze.m_kPathFinder->FindPath(maze.CityToPathFind({1, 0}), maze.CityToPathFind({12, 8}), {});
  ASSERT_TRUE(path);
  EXPECT_EQ(maze.PathFindToCity({float(path->back()->X), float(path->back()->Y)}), (Vector2{12, 8}));

  maze.CreateMaze();
  EXPECT_EQ(engine::Scenes::FindObject("MazeObj")->GetTransform().ChildCount(), 9);
}

TEST_F(MazeTest, IsEmptyWithoutAReadableFile) {
  Load("\xFF");
  EXPECT_THAT(log, testing::Contains(testing::StartsWith("Can't Decode PB")));
  EXPECT_FALSE(maze.CheckTilePos({0, 0, 1, 1}));
  EXPECT_FALSE(maze.m_kPathFinder->FindPath({0, 0}, {1, 1}, {}));
  maze.RefreshObstacle({{0, 0, 2, 2}}, {});
}

TEST_F(MazeTest, OffersTheNearestEmptySquare) {
  EXPECT_EQ(city->m_kMaze->GetEmptyTile(2), (Vector2{28, 28}));
  Receive(Start({{4, mineType, 28, 28}}));
  EXPECT_EQ(city->m_kMaze->GetEmptyTile(2), (Vector2{28, 36})) << "the same column of the upper edge";

  const auto middle = [&] {
    engine::Vector3 point;
    UT_Helper::GetMainCityCameraCenter(point);
    return UT_Helper::CityPosToTile(point);
  };
  EXPECT_EQ(city->m_kMaze->GetEmptyTile(50), middle()) << "nothing fits";
  Receive({{2, campType, 20, 20}});
  EXPECT_EQ(city->m_kMaze->GetEmptyTile(2), middle()) << "there is no main building";
}

TEST(PathFinderTest, LeadsAlongOutlinesButNotThroughThem) {
  std::vector<int32_t> cells(6 * 6);
  cells[4 * 6 + 4] = -1;
  cells[4 * 6 + 5] = -2;
  PathFinder finder;
  finder.Init(cells, 6, 6);
  const RectInt area{10, 20, 5, 5};
  const auto steps = [&](Vector2 from, Vector2 to) {
    const auto path = finder.FindPath(from, to, area);
    return path ? int(path->size()) - 1 : -1;
  };
  EXPECT_EQ(steps({4, 4}, {4, 5}), 1) << "a free cell lies beside it";
  EXPECT_EQ(steps({4, 5}, {5, 5}), 3) << "between two obstacles";
  EXPECT_EQ(steps({2, 2}, {2, 2}), 0);
  EXPECT_EQ(steps({-1, 0}, {2, 2}), -1);
  EXPECT_EQ(steps({0, 0}, {7, 0}), -1);

  const Footprints house{{11, 21, 2, 2}};
  EXPECT_EQ(steps({1, 2}, {3, 2}), 2);
  finder.RefreshObstacle(house, {}, area);
  EXPECT_EQ(steps({1, 2}, {3, 2}), 4);
  EXPECT_EQ(steps({3, 2}, {1, 2}), 4);
  EXPECT_EQ(steps({2, 2}, {0, 0}), -1) << "its middle is walled off";
  finder.RefreshObstacle({}, house, area);
  EXPECT_EQ(steps({3, 2}, {1, 2}), 2);

  const Footprints beyondTheEdge{{14, 24, 9, 9}, {-5, -5, 3, 3}};
  finder.RefreshObstacle(beyondTheEdge, {}, area);
  finder.RefreshObstacle({}, beyondTheEdge, area);
  EXPECT_EQ(steps({4, 5}, {5, 5}), 3) << "the terrain's wall outlasts a footprint";
}

}  // namespace
