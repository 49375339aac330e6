#include "engine/animation/Playhead.h"

#include "engine/scene/SceneObject.h"

namespace engine {

float Playhead::Seconds() const {
  const double passes = loops_ ? std::floor(elapsed_ / length_) : 0;
  return std::clamp(static_cast<float>(elapsed_ - passes * length_), 0.0f, length_);
}

float Playhead::Fraction() const {
  return IsOver() || length_ <= 0 ? 1 : static_cast<float>(elapsed_ / length_);
}

std::vector<AnimationClip::Event> Playhead::Advance(float seconds,
                                                    const std::vector<AnimationClip::Event>& events) {
  const double from = elapsed_;
  const bool wasOver = IsOver();
  elapsed_ += seconds;
  if (!loops_) elapsed_ = std::clamp<double>(elapsed_, 0, length_);

  std::vector<AnimationClip::Event> passed;
  for (const AnimationClip::Event& event : events) {
    const double next = event.time + (loops_ ? std::ceil((from - event.time) / length_) * length_ : 0);
    if (!wasOver && next >= from && (next < elapsed_ || IsOver())) passed.push_back(event);
  }
  return passed;
}

void SendEvents(const std::vector<AnimationClip::Event>& events, Ref<SceneObject> receiver) {
  for (const AnimationClip::Event& event : events)
    if (receiver) receiver->Send(event.message, event.argument);
}

}  // namespace engine
