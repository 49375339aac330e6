#include "engine/gestures/Gestures.h"

#include "engine/core/Class.h"

namespace engine {

void Describe(Class<Gesture>& type) {
  using enum GesturePhase;
  type.Enum<Started, Updated, Ended>()
      .Field<&Gesture::phase>()
      .Field<&Gesture::startPosition>()
      .Field<&Gesture::position>()
      .Field<&Gesture::picked>();
}

void Describe(Class<TapGesture>& type) {
  type.Base<Gesture>().Scriptable().New<>();
}

void Describe(Class<LongPressGesture>& type) {
  type.Base<Gesture>().Scriptable().New<>();
}

void Describe(Class<DragGesture>& type) {
  type.Base<Gesture>().Scriptable().Field<&DragGesture::movement>().New<>();
}

}  // namespace engine
