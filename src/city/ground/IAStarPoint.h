#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/ClassFwd.h"

// A point of a graph that AStar searches. A shared pointer owns it, as scripts may keep a route.
class IAStarPoint : public std::enable_shared_from_this<IAStarPoint> {
 public:
  using Points = std::vector<IAStarPoint*>;

  virtual ~IAStarPoint() = default;

  // The neighbours that can be entered from here.
  virtual Points GetRelativePoints() = 0;
  // The cost from the start when arriving from that point.
  virtual float CalcG(const IAStarPoint* from) const = 0;
  // The estimated cost from here to the end.
  virtual float CalcH(const IAStarPoint* end) const = 0;

  int32_t X = 0, Y = 0;
  // Of the last search: G and H, their sum, and where the best route came from.
  float G = 0, H = 0, F = 0;
  IAStarPoint* Parent = nullptr;
};
void Describe(engine::Class<IAStarPoint>& type);
