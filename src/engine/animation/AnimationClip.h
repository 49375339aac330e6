#pragma once

#include <string>
#include <vector>

#include "engine/animation/Curve.h"

namespace engine {

// Numbers of an object and those below it that change together.
struct AnimationClip {
  struct Track {
    std::string path;      // of the child, "Body/Arm"; empty for the object itself
    std::string property;  // see ObjectProperty; without a part, all its numbers follow the curve
    Curve curve;           // over seconds
  };

  std::string name;
  float length = 0;  // 0: until the last key
  bool loops = false;
  std::vector<Track> tracks;

  float Length() const;
};
void Describe(Class<AnimationClip::Track>& type);
void Describe(Class<AnimationClip>& type);

}  // namespace engine
