#pragma once

#include <string>
#include <vector>

#include "engine/animation/BoneTrack.h"
#include "engine/animation/Curve.h"

namespace engine {

// Changes of an object and those below it over time.
struct AnimationClip {
  struct Track {
    std::string path;  // of the child, "Body/Arm"; empty for the object itself
    // See ObjectProperty. A vector or colour that is named whole gets the value in each of its numbers.
    std::string property;
    Curve curve;  // over seconds
  };
  // A named message that is sent when the clip passes a time.
  struct Event {
    float time = 0;  // seconds
    std::string message;
    Value argument;
  };

  std::string name;
  float length = 0;  // 0: until the last key
  bool loops = false;
  std::vector<Track> tracks;
  std::vector<BoneTrack> bones;  // from a model
  std::vector<Event> events;

  float Length() const;
};
void Describe(Class<AnimationClip::Track>& type);
void Describe(Class<AnimationClip::Event>& type);
void Describe(Class<AnimationClip>& type);

}  // namespace engine
