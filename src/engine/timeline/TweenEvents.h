#pragma once

#include <optional>

#include "engine/animation/Ease.h"
#include "engine/animation/ObjectProperty.h"
#include "engine/timeline/Sequence.h"

namespace engine {

// Moves a property of the track's actor from one value to another while it runs.
class TweenEvent : public SequenceEvent {
 public:
  std::string property = "LocalPosition";  // see ObjectProperty
  Value from, to;                          // numbers, points, colours, or lists of numbers
  Ease ease = Ease::Linear;

 private:
  void OnTriggered() override;
  void OnUpdated(float seconds) override;

  std::optional<ObjectProperty> found_;
};
void Describe(Class<TweenEvent>& type);

// The same with a colour.
class ColorEvent : public TweenEvent {
 public:
  ColorEvent() { property = "Color"; }
};
void Describe(Class<ColorEvent>& type);

}  // namespace engine
