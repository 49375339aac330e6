/*
 * Looks the property up once per trigger, then writes an eased blend of both values on each
 * update; without an actor or a match it writes nothing.
 */
#include "engine/timeline/TweenEvents.h"

#include "engine/core/Class.h"

namespace engine {

void TweenEvent::OnTriggered() {
  found_ = Actor() ? ObjectProperty::Find(*Actor(), property) : std::nullopt;
}

void TweenEvent::OnUpdated(float seconds) {
  // With length 0 the end value applies at once; 0.5 of 2 seconds gives 0.25 before easing.
  const float fraction = Length() > 0 ? seconds / Length() : 1;
  if (found_) found_->Write(Lerp(NumbersOf(from), NumbersOf(to), Eased(ease, fraction)));
}

void Describe(Class<TweenEvent>& type) {
  type.Base<SequenceEvent>()
      .Field<&TweenEvent::property>("Property")
      .Field<&TweenEvent::from>("From")
      .Field<&TweenEvent::to>("To")
      .Field<&TweenEvent::ease>("Ease");
}

void Describe(Class<ColorEvent>& type) {
  type.Base<TweenEvent>();
}

}  // namespace engine
