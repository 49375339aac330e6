#pragma once

#include "engine/core/Math.h"
#include "engine/core/Object.h"

// What fingers do to the world. Points are pixels from the screen's lower left corner.
namespace engine {

class SceneObject;

enum class GesturePhase { Started = 1, Updated = 2, Ended = 4 };

struct Gesture {
  GesturePhase phase = GesturePhase::Ended;
  Vector2 startPosition, position;
  Ref<SceneObject> picked;  // what lay under the start: see GesturePicker
  bool beganOnUi = false;   // drags and pinches pass through what is TapOnly
};

struct TapGesture : Gesture {
  float duration = 0;  // in seconds
};
struct LongPressGesture : Gesture {};
struct DragGesture : Gesture {
  Vector2 movement;   // since the last one; at the end, movement / seconds is the finger's speed
  float seconds = 0;  // only at the end
};
struct PinchGesture : Gesture {
  float change = 0;  // of the fingers' distance, since the last one
};

void Describe(Class<Gesture>& type);
void Describe(Class<TapGesture>& type);
void Describe(Class<LongPressGesture>& type);
void Describe(Class<DragGesture>& type);

}  // namespace engine
