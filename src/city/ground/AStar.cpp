/*
 * Finds a route by repeatedly expanding the open point with the lowest F until the end turns up as
 * a neighbour. FindPath resets the points of pointList, so InitData must have supplied the graph
 * before. The route itself is stored backwards, in each point's Parent.
 */
#include "city/ground/AStar.h"

#include <algorithm>
#include <limits>

#include "engine/core/Class.h"

static constexpr float unreached = std::numeric_limits<float>::max();

int AStar::ByFCost::Compare(const IAStarPoint& a, const IAStarPoint& b) {
  const float difference = a.F - b.F;
  // A difference of 0.5 gives 0, one of 1 gives 1 and one of -3 gives -1.
  return (difference >= 1) - (difference <= -1);
}

std::optional<AStar::Path> AStar::FindPath(IAStarPoint* start, IAStarPoint* end) {
  if (!start || !end) return std::nullopt;
  if (start == end) return Path{start->shared_from_this()};

  for (const auto& point : pointList) {
    point->F = point->G = point->H = unreached;
    point->Parent = nullptr;
  }
  start->G = start->H = 0;
  endPoint = end;
  openList = {start};
  closeList.clear();

  const auto isCheaper = [](IAStarPoint* a, IAStarPoint* b) { return ByFCost::Compare(*a, *b) < 0; };
  while (!openList.empty()) {
    // Among equal costs the point that was added first wins.
    if (!checkPoint(*std::ranges::min_element(openList, isCheaper))) continue;
    Path path;
    // Ends at the start, whose Parent stays null because it is closed before its neighbours are
    // looked at.
    for (IAStarPoint* point = end; point; point = point->Parent) path.push_back(point->shared_from_this());
    std::ranges::reverse(path);
    return path;
  }
  return std::nullopt;
}

bool AStar::checkPoint(IAStarPoint* current) {
  std::erase(openList, current);
  closeList.insert(current);
  for (IAStarPoint* next : current->GetRelativePoints()) {
    if (closeList.contains(next)) continue;
    if (const float cost = next->CalcG(current); cost < next->G) {
      // No Parent means that it isn't in the open list yet; a cheaper way to a listed point just
      // updates it.
      if (!next->Parent) openList.push_back(next);
      next->Parent = current;
      next->G = cost;
      next->H = next->CalcH(endPoint);
      next->F = next->G + next->H;
    }
    // Tested after the update, so that the end already has its Parent when the route is read back.
    if (next == endPoint) return true;
  }
  return false;
}

void Describe(engine::Class<IAStarPoint>& type) {
  using T = IAStarPoint;
  // A route's points are those of the graph, so scripts may only read them.
  type.Property<[](T& point) { return point.X; }>("X")
      .Property<[](T& point) { return point.Y; }>("Y")
      .Property<[](T& point) { return point.F; }>("F")
      .Property<[](T& point) { return point.G; }>("G")
      .Property<[](T& point) { return point.H; }>("H");
}
