#pragma once

#include <vector>

#include "engine/core/Math.h"

namespace engine {

// A Catmull-Rom spline through points, followed at constant speed.
class Path {
 public:
  // The length between two points is measured in `resolution` straight pieces.
  explicit Path(std::vector<Vector3> points, int resolution = 10);

  Vector3 At(float fraction) const;  // of the whole length
  float FractionOf(size_t point) const { return fractions_[point * resolution_]; }

 private:
  Vector3 Between(float position) const;  // counted in points

  std::vector<Vector3> points_;
  int resolution_;
  std::vector<float> fractions_;  // of the length, at the end of each piece
};

}  // namespace engine
