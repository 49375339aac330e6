#include "engine/animation/Playback.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

Playback::Playback(std::shared_ptr<const AnimationClip> clip, SceneObject& object, float fraction)
    : clip_(std::move(clip)), head_(clip_->Length(), clip_->loops, fraction) {
  const auto find = [&](const std::string& path) {
    Transform* found = path.empty() ? &object.GetTransform() : object.GetTransform().Child(path).Get();
    if (!found) Log::Error("The clip " + clip_->name + " of " + object.Name() + " moves a missing " + path);
    return found;
  };
  for (const AnimationClip::Track& track : clip_->tracks)
    if (const Transform* child = find(track.path))
      if (const auto property = ObjectProperty::Find(*child->Owner(), track.property))
        tracks_.push_back({*property, &track.curve});
  for (const BoneTrack& track : clip_->bones) bones_.push_back({find(track.path), &track});
  Apply();
}

std::vector<AnimationClip::Event> Playback::Advance(float seconds) {
  std::vector<AnimationClip::Event> passed = head_.Advance(seconds, clip_->events);
  Apply();
  return passed;
}

void Playback::Apply() const {
  const float time = head_.Seconds();
  for (const BoundBone& bone : bones_)
    if (Transform* transform = bone.transform) {
      transform->SetLocalPosition(bone.track->PositionAt(time));
      transform->SetLocalRotation(bone.track->RotationAt(time));
      transform->SetLocalScale(bone.track->ScaleAt(time));
    }
  for (const BoundTrack& track : tracks_) {
    const float number = track.curve->At(time);
    track.property.Write({number, number, number, number});
  }
}

}  // namespace engine
