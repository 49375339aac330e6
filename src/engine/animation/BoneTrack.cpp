#include "engine/animation/BoneTrack.h"

namespace engine {
namespace {

template <class T>
T Sample(const std::vector<BoneTrack::Key<T>>& keys, float time, T (*blend)(const T&, const T&, float)) {
  const auto after = std::ranges::upper_bound(keys, time, {}, &BoneTrack::Key<T>::time);
  if (after == keys.begin()) return keys.front().value;
  if (after == keys.end()) return keys.back().value;
  const BoneTrack::Key<T>& before = after[-1];
  return blend(before.value, after->value, (time - before.time) / (after->time - before.time));
}

}  // namespace

Vector3 BoneTrack::PositionAt(float time) const {
  return Sample(positions, time, Lerp);
}

Quaternion BoneTrack::RotationAt(float time) const {
  return Sample(rotations, time, Slerp);
}

Vector3 BoneTrack::ScaleAt(float time) const {
  return Sample(scales, time, Lerp);
}

float BoneTrack::Length() const {
  return std::max({positions.back().time, rotations.back().time, scales.back().time});
}

}  // namespace engine
