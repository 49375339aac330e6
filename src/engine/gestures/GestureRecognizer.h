#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "engine/gestures/Gestures.h"

namespace engine {

struct Touch;

// Turns the touches and the wheel into gestures, before the steps of each frame. One finger taps, presses or
// drags; a second one ends that and begins a pinch. Gestures over the user interface are reported, too.
class GestureRecognizer : public Object {
 public:
  static constexpr float dragThreshold = 10;  // in pixels
  static constexpr float longPressSeconds = 1;

  // Made when it is first asked for, which must be after the Input.
  static GestureRecognizer& Instance();
  GestureRecognizer();

  // Whether what fingers and the mouse do in this frame began on the user interface. Who reads them from the
  // Input for a scene, asks here first.
  bool IsForUi() const { return isForUi_; }

  // Touch cameras listen at the end: use AddFirst for a listener that may take a gesture from them.
  Event<const TapGesture&> Tapped;  // also after a long press
  Event<const LongPressGesture&> LongPressed;
  Event<const DragGesture&> Dragged;
  Event<const PinchGesture&> Pinched;

 private:
  struct Finger {
    int id = 0;
    Gesture gesture;
    bool dragsUi = false;
    bool canTap = true;
    bool isDragging = false;
    bool wasLongPress = false;
    float secondsDown = 0;
    Vector2 lastMovement;   // in the latest frames; the older, the less they count
    float lastSeconds = 0;  // that these took, counted alike
  };

  void Step();
  bool OtherButtonIsForUi();
  void FollowPinch();
  void Follow(Finger& finger, const Touch& touch);
  void Measure(Finger& finger, const Touch& touch);
  void Drag(const Finger& finger, GesturePhase phase, Vector2 movement = {}, float seconds = 0);
  void Pinch(GesturePhase phase, float change);

  std::optional<Finger> finger_;
  std::optional<Gesture> pinch_;
  bool isForUi_ = false;
  bool otherButtonBeganOnUi_ = false;
  float wheelSecondsLeft_ = 0;  // until a pinch by the wheel ends
};

}  // namespace engine
