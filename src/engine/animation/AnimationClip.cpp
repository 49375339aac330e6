#include "engine/animation/AnimationClip.h"

#include <algorithm>

namespace engine {

float AnimationClip::Length() const {
  float longest = length;
  if (length <= 0)
    for (const Track& track : tracks) longest = std::max(longest, track.curve.Length());
  return longest;
}

void Describe(Class<AnimationClip::Track>& type) {
  type.Field<&AnimationClip::Track::path>("path")
      .Field<&AnimationClip::Track::property>("property")
      .Field<&AnimationClip::Track::curve>("curve");
}

void Describe(Class<AnimationClip>& type) {
  type.Field<&AnimationClip::name>("name")
      .Field<&AnimationClip::length>("length")
      .Field<&AnimationClip::loops>("loops")
      .Field<&AnimationClip::tracks>("tracks")
      .Property<&AnimationClip::Length>("Length");
}

}  // namespace engine
