#pragma once

#include <memory>

#include "engine/animation/ObjectProperty.h"
#include "engine/animation/Playhead.h"

namespace engine {

class Transform;

// A clip being played on an object: its tracks bound to what they change, and the time.
class Playback {
 public:
  // Shows the clip at that fraction of its length. A track whose target is missing is logged and left out.
  Playback(std::shared_ptr<const AnimationClip> clip, SceneObject& object, float fraction = 0);

  const AnimationClip& Clip() const { return *clip_; }
  const Playhead& Head() const { return head_; }

  // Shows the new time and gives the events that were passed.
  std::vector<AnimationClip::Event> Advance(float seconds);

 private:
  struct BoundTrack {
    ObjectProperty property;
    const Curve* curve;
  };
  struct BoundBone {
    Ref<Transform> transform;
    const BoneTrack* track;
  };

  void Apply() const;

  std::shared_ptr<const AnimationClip> clip_;
  Playhead head_;
  std::vector<BoundTrack> tracks_;
  std::vector<BoundBone> bones_;
};

}  // namespace engine
