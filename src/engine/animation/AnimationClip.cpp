/*
 * Computes how long a clip lasts and describes the clip types to the class system, with the
 * computed length as a property beside the stored field.
 */
#include "engine/animation/AnimationClip.h"

#include <algorithm>

#include "engine/core/Class.h"

namespace engine {

float AnimationClip::Length() const {
  // A set length wins even over later keys: 2 with a last key at 3 gives 2. At 0, a curve of 1.5
  // and a bone track of 3 give 3. Events don't lengthen a clip, and one without tracks or bones
  // lasts 0 seconds.
  if (length > 0) return length;
  float longest = 0;
  for (const Track& track : tracks) longest = std::max(longest, track.curve.Length());
  for (const BoneTrack& bone : bones) longest = std::max(longest, bone.Length());
  return longest;
}

void Describe(Class<AnimationClip::Track>& type) {
  type.Field<&AnimationClip::Track::path>()
      .Field<&AnimationClip::Track::property>()
      .Field<&AnimationClip::Track::curve>();
}

void Describe(Class<AnimationClip::Event>& type) {
  type.Field<&AnimationClip::Event::time>()
      .Field<&AnimationClip::Event::message>()
      .Field<&AnimationClip::Event::argument>();
}

void Describe(Class<AnimationClip>& type) {
  type.Field<&AnimationClip::name>()
      .Field<&AnimationClip::length>()
      .Field<&AnimationClip::loops>()
      .Field<&AnimationClip::tracks>()
      .Field<&AnimationClip::events>()
      .Property<&AnimationClip::Length>();
}

}  // namespace engine
