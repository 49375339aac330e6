#pragma once

#include <array>

#include "engine/core/Math.h"

namespace engine {

// The part of the world that a camera or a light sees.
class Frustum {
 public:
  explicit Frustum(const Matrix4& toClip) {
    for (int i = 0; i < 6; ++i) {
      const int row = i / 2;
      const float sign = i % 2 ? -1 : 1;
      const auto part = [&](int column) { return toClip.At(3, column) + sign * toClip.At(row, column); };
      const float scale = 1 / Vector3(part(0), part(1), part(2)).Length();
      planes_[i] = {part(0) * scale, part(1) * scale, part(2) * scale, part(3) * scale};
    }
  }

  // Conservative: a box just outside a corner may count as seen.
  bool Sees(const Bounds& box) const {
    for (const Vector4& plane : planes_) {
      const float center = plane.x * box.center.x + plane.y * box.center.y + plane.z * box.center.z + plane.w;
      const float reach = std::abs(plane.x) * box.extents.x + std::abs(plane.y) * box.extents.y +
                          std::abs(plane.z) * box.extents.z;
      if (center + reach < 0) return false;
    }
    return true;
  }

 private:
  // Left, right, bottom, top, near and far. x, y and z are a unit normal that points inwards; a point's dot
  // product with it, plus w, is its distance from the plane.
  std::array<Vector4, 6> planes_;
};

}  // namespace engine
