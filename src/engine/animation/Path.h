#pragma once

#include <vector>

#include "engine/core/Math.h"

namespace engine {

// A smooth way through points, walked at an even pace.
class Path {
 public:
  // Each stretch between two points is measured in so many pieces.
  explicit Path(std::vector<Vector3> points, int resolution = 10);

  Vector3 At(float share) const;  // of the whole length
  float ShareOf(size_t point) const { return shares_[point * resolution_]; }

 private:
  Vector3 Between(float position) const;  // counted in points

  std::vector<Vector3> points_;
  int resolution_;
  std::vector<float> shares_;  // of the length, at the end of each piece
};

}  // namespace engine
