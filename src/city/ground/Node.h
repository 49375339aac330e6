#pragma once

#include <cstdlib>
#include <functional>

#include "city/ground/IAStarPoint.h"

// A corner of the path finder's grid. Costs count steps along the axes.
class Node : public IAStarPoint {
 public:
  Node(int32_t x, int32_t y, std::function<Points(const Node&)> neighbours)
      : GetRelativePointsCallback(std::move(neighbours)) {
    X = x;
    Y = y;
  }

  Points GetRelativePoints() override { return GetRelativePointsCallback(*this); }
  float CalcG(const IAStarPoint* from) const override { return from->G + _distance(from); }
  float CalcH(const IAStarPoint* end) const override { return _distance(end); }

 private:
  // 1 to what is no corner.
  float _distance(const IAStarPoint* point) const {
    return dynamic_cast<const Node*>(point) ? float(std::abs(X - point->X) + std::abs(Y - point->Y)) : 1;
  }

  std::function<Points(const Node&)> GetRelativePointsCallback;
};
