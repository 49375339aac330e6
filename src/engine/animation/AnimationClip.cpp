#include "engine/animation/AnimationClip.h"

#include <algorithm>

namespace engine {

float AnimationClip::Length() const {
  if (length > 0) return length;
  float longest = 0;
  for (const Track& track : tracks) longest = std::max(longest, track.curve.Length());
  for (const BoneTrack& bone : bones) longest = std::max(longest, bone.Length());
  return longest;
}

void Describe(Class<AnimationClip::Track>& type) {
  type.Field<&AnimationClip::Track::path>("path")
      .Field<&AnimationClip::Track::property>("property")
      .Field<&AnimationClip::Track::curve>("curve");
}

void Describe(Class<AnimationClip::Event>& type) {
  type.Field<&AnimationClip::Event::time>("time")
      .Field<&AnimationClip::Event::message>("message")
      .Field<&AnimationClip::Event::argument>("argument");
}

void Describe(Class<AnimationClip>& type) {
  type.Field<&AnimationClip::name>("name")
      .Field<&AnimationClip::length>("length")
      .Field<&AnimationClip::loops>("loops")
      .Field<&AnimationClip::tracks>("tracks")
      .Field<&AnimationClip::events>("events")
      .Property<&AnimationClip::Length>("Length");
}

}  // namespace engine
