#pragma once

#include <vector>

#include "engine/animation/AnimationClip.h"

namespace engine {

class SceneObject;

// How far a clip has been played.
class Playhead {
 public:
  Playhead() = default;
  Playhead(float length, bool loops, float fraction = 0)
      : length_(length), loops_(loops && length > 0), elapsed_(double{fraction} * length) {}

  float Seconds() const;   // within the clip
  float Fraction() const;  // of its length; a loop counts on beyond 1
  bool IsOver() const { return !loops_ && elapsed_ >= length_; }

  // Gives the events that it passed going forwards, each at most once.
  std::vector<AnimationClip::Event> Advance(float seconds, const std::vector<AnimationClip::Event>& events);

 private:
  float length_ = 0;
  bool loops_ = false;
  double elapsed_ = 0;
};

// Nothing happens without a receiver, or once a handler has destroyed it.
void SendEvents(const std::vector<AnimationClip::Event>& events, Ref<SceneObject> receiver);

}  // namespace engine
