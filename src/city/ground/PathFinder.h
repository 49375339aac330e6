#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "city/ground/Footprints.h"

class AStar;
class IAStarPoint;
class Node;

// Finds routes along the edges of a grid's cells, from corner to corner. An edge is a wall where the cells on
// both of its sides are terrain obstacles, or lie in one footprint: routes may run along any outline.
class PathFinder {
 public:
  using Path = std::vector<std::shared_ptr<IAStarPoint>>;

  PathFinder();
  ~PathFinder();

  // The cells column by column; 0 is free.
  void Init(const std::vector<int32_t>& mazeData, int32_t width, int32_t height);
  // The footprints are in city tiles. What lies outside the grid is cut off.
  void RefreshObstacle(const Footprints& addSet, const Footprints& removeSet, const RectInt& canPlaceRect);
  // Both ends belong to it. None when there is no way, or an end lies outside the grid.
  std::optional<Path> FindPath(engine::Vector2 startP, engine::Vector2 endP, const RectInt& placeableRect);

  // ---- For developers
  void testPathFindUpdate(const RectInt& placeableRect) const;  // draws all walls
  bool m_IsEditModel = false;                                   // routes are logged and drawn

 private:
  // How many things make a wall of the edges that lead from a corner to the right and upwards.
  struct Walls {
    int32_t right = 0, up = 0;
  };

  bool checkXYLeague(int32_t x, int32_t y) const;
  size_t _index(int32_t x, int32_t y) const { return size_t(x) * size_t(mapHeight + 1) + size_t(y); }
  bool checkCanPass(const IAStarPoint& from, const IAStarPoint& to) const;
  std::vector<IAStarPoint*> getRelativeNode(const IAStarPoint& tar) const;
  void _countWalls(const RectInt& cells, int32_t change);

  int32_t mapWidth = 1, mapHeight = 1;         // in cells; there is one more corner each way
  std::vector<std::shared_ptr<Node>> nodeMap;  // column by column
  std::vector<Walls> obstacleMap;              // the same
  std::unique_ptr<AStar> m_kAStar;
};
