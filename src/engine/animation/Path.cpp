#include "engine/animation/Path.h"

#include <algorithm>

namespace engine {

Path::Path(std::vector<Vector3> points, int resolution)
    : points_(std::move(points)), resolution_(resolution), fractions_{0} {
  const size_t pieces = (points_.size() - 1) * resolution_;
  Vector3 last = points_.front();
  for (size_t i = 1; i <= pieces; ++i) {
    const Vector3 next = Between(static_cast<float>(i) / static_cast<float>(resolution_));
    fractions_.push_back(fractions_.back() + Distance(last, next));
    last = next;
  }
  const float length = fractions_.back();
  if (length > 0)
    for (float& fraction : fractions_) fraction /= length;
}

Vector3 Path::At(float fraction) const {
  if (fraction >= 1) return points_.back();
  const auto after = std::ranges::upper_bound(fractions_, std::max(fraction, 0.0f));
  if (after == fractions_.end()) return points_.back();
  const float part = (fraction - after[-1]) / (*after - after[-1]);
  return Between((static_cast<float>(after - fractions_.begin() - 1) + part) /
                 static_cast<float>(resolution_));
}

// The missing neighbours of the first and last point are extrapolated in a straight line.
Vector3 Path::Between(float position) const {
  const int last = static_cast<int>(points_.size()) - 1;
  const int index = std::clamp(static_cast<int>(position), 0, std::max(last - 1, 0));
  const float t = position - static_cast<float>(index);
  const Vector3 b = points_[index], c = points_[std::min(index + 1, last)];
  const Vector3 a = index > 0 ? points_[index - 1] : b * 2 - c;
  const Vector3 d = index + 2 <= last ? points_[index + 2] : c * 2 - b;
  return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
          (b * 3 - a - c * 3 + d) * (t * t * t)) /
         2;
}

}  // namespace engine
