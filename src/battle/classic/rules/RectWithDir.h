#pragma once

#include "engine/core/Math.h"

// A rectangle on the ground, turned about its centre. Its border counts as inside.
struct RectWithDir {
  bool Contains(const engine::Vector3& point) const {
    const engine::Vector3 local = engine::Quaternion::Euler(-rotation.ToEuler()) * (point - center);
    return std::abs(local.x) <= width * 0.5f && std::abs(local.z) <= height * 0.5f;
  }

  engine::Vector3 center;
  engine::Quaternion rotation;
  float width = 0, height = 0;  // along its own x and z
};
