#pragma once

#include <string>
#include <vector>

#include "engine/core/Math.h"

namespace engine {

// The local position, rotation and scale of one bone over time. Values between keys are blended linearly.
struct BoneTrack {
  template <class T>
  struct Key {
    float time;  // seconds
    T value;
  };

  std::string path;  // from the animated object: "Hips/Spine"
  // Each has at least one key, in order of time.
  std::vector<Key<Vector3>> positions;
  std::vector<Key<Quaternion>> rotations;
  std::vector<Key<Vector3>> scales;

  Vector3 PositionAt(float time) const;
  Quaternion RotationAt(float time) const;
  Vector3 ScaleAt(float time) const;
  float Length() const;
};

}  // namespace engine
