/*
 * Keeps a graph of cell corners with wall counts on its edges, and has AStar search it. Init must
 * come first, as it builds the corners, the terrain walls and the searcher; until then the other
 * calls find nothing to work on. RefreshObstacle changes just the counts. Nodes hold no list of
 * neighbours but call back into getRelativeNode, which reads the counts as they are at that
 * moment.
 */
#include "city/ground/PathFinder.h"

#include "city/ground/AStar.h"
#include "city/ground/GuideLine.h"
#include "city/ground/Node.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"

using engine::Vector2;

static Vector2 InCity(int32_t x, int32_t y, const RectInt& placeableRect) {
  return {float(x + placeableRect.x), float(y + placeableRect.y)};
}

// Red grows with each step, so the route turns from green towards yellow and shows its direction.
static void DrawRoute(const PathFinder::Path& path, const RectInt& placeableRect) {
  for (size_t i = 0; i + 1 < path.size(); ++i)
    DrawGuideLine(InCity(path[i]->X, path[i]->Y, placeableRect),
                  InCity(path[i + 1]->X, path[i + 1]->Y, placeableRect),
                  {float(i) / float(path.size()), 1, 0});
}

// Defined here, where AStar is a complete type, as the unique_ptr needs that to delete it.
PathFinder::PathFinder() = default;
PathFinder::~PathFinder() = default;

void PathFinder::Init(const std::vector<int32_t>& mazeData, int32_t width, int32_t height) {
  mapWidth = width;
  mapHeight = height;
  const auto isBlocked = [&](int32_t x, int32_t y) {
    // Cells outside the grid count as free, so terrain makes no walls along the grid's border. The
    // index steps by height, as the data goes column by column.
    return x >= 0 && y >= 0 && x < width && y < height && mazeData.at(size_t(x * height + y)) != 0;
  };
  // The nodes keep this pointer, so a node from a stored route must not be asked for its
  // neighbours once the path finder is gone.
  const auto neighbours = [this](const Node& corner) { return getRelativeNode(corner); };
  nodeMap.clear();
  obstacleMap.clear();
  // The bounds are inclusive, as corners outnumber cells by one each way: 3 by 2 cells have 4 by 3
  // corners. The order of the loops must match _index.
  for (int32_t x = 0; x <= width; ++x) {
    for (int32_t y = 0; y <= height; ++y) {
      nodeMap.push_back(std::make_shared<Node>(x, y, neighbours));
      // The edge to the right of corner (x, y) lies between cells (x, y) and (x, y - 1), the edge
      // upwards between (x, y) and (x - 1, y).
      obstacleMap.push_back(
          {.right = isBlocked(x, y) && isBlocked(x, y - 1), .up = isBlocked(x, y) && isBlocked(x - 1, y)});
    }
  }
  m_kAStar = std::make_unique<AStar>();
  m_kAStar->InitData({nodeMap.begin(), nodeMap.end()});
}

void PathFinder::RefreshObstacle(const Footprints& addSet, const Footprints& removeSet,
                                 const RectInt& canPlaceRect) {
  if (!m_kAStar) return;
  const auto inGrid = [&](const RectInt& tiles) {
    return RectInt{tiles.x - canPlaceRect.x, tiles.y - canPlaceRect.y, tiles.width, tiles.height};
  };
  // A footprint must be removed with the same canPlaceRect as it was added with, or other edges
  // would lose their counts.
  for (const RectInt& footprint : removeSet) _countWalls(inGrid(footprint), -1);
  for (const RectInt& footprint : addSet) _countWalls(inGrid(footprint), +1);
}

// Of the edges inside the rectangle. They are counted, so that a wall stays while anything else needs it.
void PathFinder::_countWalls(const RectInt& cells, int32_t change) {
  const int32_t left = std::max(cells.x, 0), bottom = std::max(cells.y, 0);
  // Added in 64 bits, as position plus size could overflow int32_t.
  const int64_t right = std::min<int64_t>(int64_t{cells.x} + cells.width, mapWidth);
  const int64_t top = std::min<int64_t>(int64_t{cells.y} + cells.height, mapHeight);
  for (int32_t x = left; x < right; ++x) {
    for (int32_t y = bottom; y < top; ++y) {
      Walls& walls = obstacleMap[_index(x, y)];
      // The first row and column are skipped to keep the outline open. A footprint of 2 by 2 at
      // (3, 3) gets four walls, which meet at its middle corner (4, 4); one of a single cell gets
      // none.
      if (y > bottom) walls.right = std::max(walls.right + change, 0);
      if (x > left) walls.up = std::max(walls.up + change, 0);
    }
  }
}

bool PathFinder::checkXYLeague(int32_t x, int32_t y) const {
  return x >= 0 && y >= 0 && x <= mapWidth && y <= mapHeight;
}

// Expects corners one step apart. An edge is stored with its left or lower end, so going from (2,
// 1) to (1, 1) reads the right wall of (1, 1).
bool PathFinder::checkCanPass(const IAStarPoint& from, const IAStarPoint& to) const {
  const Walls& walls = obstacleMap[_index(std::min(from.X, to.X), std::min(from.Y, to.Y))];
  return (from.Y == to.Y ? walls.right : walls.up) == 0;
}

std::vector<IAStarPoint*> PathFinder::getRelativeNode(const IAStarPoint& tar) const {
  constexpr std::pair<int32_t, int32_t> steps[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};
  std::vector<IAStarPoint*> neighbours;
  for (const auto& [dx, dy] : steps) {
    if (!checkXYLeague(tar.X + dx, tar.Y + dy)) continue;
    Node* next = nodeMap[_index(tar.X + dx, tar.Y + dy)].get();
    if (checkCanPass(tar, *next)) neighbours.push_back(next);
  }
  return neighbours;
}

std::optional<PathFinder::Path> PathFinder::FindPath(Vector2 startP, Vector2 endP,
                                                     const RectInt& placeableRect) {
  if (!m_kAStar) return {};
  // One larger than the grid in cells, so that the corners on the far border can be ends, too.
  // Fractions are cut off: (2.8, 1.2) means corner (2, 1).
  const engine::Rect corners{0, 0, float(mapWidth + 1), float(mapHeight + 1)};
  const auto nodeAt = [&](Vector2 point) {
    return corners.Contains(point) ? nodeMap[_index(int32_t(point.x), int32_t(point.y))].get() : nullptr;
  };
  std::optional<Path> path = m_kAStar->FindPath(nodeAt(startP), nodeAt(endP));
  if (m_IsEditModel) {
    engine::Log::Info(engine::Concat(path ? "FindPath:" : "Cant Find ", "(", startP.x, ", ", startP.y, ") (",
                                     endP.x, ", ", endP.y, ")"));
    if (path) DrawRoute(*path, placeableRect);
  }
  return path;
}

void PathFinder::testPathFindUpdate(const RectInt& placeableRect) const {
  const engine::Color red{1, 0, 0};
  for (const auto& corner : nodeMap) {
    const Walls& walls = obstacleMap[_index(corner->X, corner->Y)];
    const Vector2 from = InCity(corner->X, corner->Y, placeableRect);
    // Each edge is stored with one corner, so looking right and up from all corners finds every
    // wall once.
    if (walls.right > 0) DrawGuideLine(from, from + Vector2{1, 0}, red);
    if (walls.up > 0) DrawGuideLine(from, from + Vector2{0, 1}, red);
  }
}
