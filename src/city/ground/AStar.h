#pragma once

#include <optional>
#include <unordered_set>

#include "city/ground/IAStarPoint.h"

// The A* search. It keeps its state in the points, so only one search runs on a graph at a time.
class AStar {
 public:
  using Path = std::vector<std::shared_ptr<IAStarPoint>>;

  struct ByFCost {
    // Below 0 when a comes first; costs that differ by less than 1 are equal.
    static int Compare(const IAStarPoint& a, const IAStarPoint& b);
  };

  // All points of the graph.
  void InitData(std::vector<std::shared_ptr<IAStarPoint>> points) { pointList = std::move(points); }
  // In walking order, with both ends. None when there is no way, or an end is null.
  std::optional<Path> FindPath(IAStarPoint* start, IAStarPoint* end);

 private:
  // Expands it; true when the end is among its neighbours.
  bool checkPoint(IAStarPoint* current);

  std::vector<std::shared_ptr<IAStarPoint>> pointList;
  IAStarPoint::Points openList;
  std::unordered_set<IAStarPoint*> closeList;
  IAStarPoint* endPoint = nullptr;
};
