#include "engine/gestures/GestureRecognizer.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Singletons.h"
#include "engine/gestures/GesturePicker.h"
#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Ui.h"
#include "engine/ui/events/TapOnly.h"

namespace engine {
namespace {

constexpr float wheelPauseSeconds = 0.15f;

Gesture Begin(Vector2 point) {
  return {GesturePhase::Started, point, point, GesturePicker::Pick(point), !Ui::Pick(point).empty()};
}

// Whether drags and pinches that begin there are the user interface's.
bool IsHeldByUi(Vector2 point) {
  const auto hits = Ui::Pick(point);
  return !hits.empty() && !hits.front()->Get<TapOnly>();
}

}  // namespace

GestureRecognizer& GestureRecognizer::Instance() {
  return *PerApp<GestureRecognizer>();
}

GestureRecognizer::GestureRecognizer() {
  App::Current().At(App::Phase::Input).Add(Bind<&GestureRecognizer::Step>(this));
}

void GestureRecognizer::Step() {
  const std::vector<Touch>& touches = Input::Current().Touches();
  if (finger_ && (touches.size() != 1 || touches[0].id != finger_->id)) {
    if (finger_->isDragging) Drag(*finger_, GesturePhase::Ended);
    finger_.reset();
  }
  FollowPinch();
  isForUi_ = OtherButtonIsForUi() || (pinch_ && pinch_->beganOnUi);
  if (touches.size() != 1) return;

  const Touch& touch = touches[0];
  if (!finger_) {
    // The finger that a pinch leaves behind may drag, but it doesn't tap.
    const bool canTap = touch.phase == Touch::Phase::Began && Ui::HasTakenPress(touch.id);
    finger_ = Finger{touch.id, Begin(touch.position), IsHeldByUi(touch.position), canTap};
    finger_->lastSeconds = Clock::UnscaledDelta() / 2;  // it came somewhere within this frame
  } else {
    Follow(*finger_, touch);
  }
  isForUi_ = finger_->dragsUi;
  if (touch.IsOver()) finger_.reset();
}

// They make no gestures, but turn cameras.
bool GestureRecognizer::OtherButtonIsForUi() {
  const Input& input = Input::Current();
  bool isHeld = false;
  for (const int button : {1, 2}) {
    if (input.IsButtonPressed(button)) otherButtonBeganOnUi_ = IsHeldByUi(input.Pointer());
    isHeld |= input.IsButtonHeld(button);
  }
  return isHeld && otherButtonBeganOnUi_;
}

void GestureRecognizer::FollowPinch() {
  // One that has ended is kept for the rest of that frame, so that IsForUi still knows of it.
  if (pinch_ && pinch_->phase == GesturePhase::Ended) pinch_.reset();
  const Input& input = Input::Current();
  const std::vector<Touch>& touches = input.Touches();
  const bool hasTwoFingers = touches.size() == 2 && std::ranges::none_of(touches, &Touch::IsOver);
  wheelSecondsLeft_ = input.Wheel().y != 0 ? wheelPauseSeconds : wheelSecondsLeft_ - Clock::UnscaledDelta();

  if (const float change = input.Pinch(); change != 0) {
    const Vector2 center =
        touches.size() == 2 ? (touches[0].position + touches[1].position) / 2 : input.Pointer();
    if (!pinch_) {
      pinch_ = Begin(center);
      pinch_->beganOnUi = IsHeldByUi(center);
      Pinch(GesturePhase::Started, 0);
    }
    pinch_->position = center;
    Pinch(GesturePhase::Updated, change);
  }
  if (pinch_ && !hasTwoFingers && wheelSecondsLeft_ <= 0) Pinch(GesturePhase::Ended, 0);
}

void GestureRecognizer::Follow(Finger& finger, const Touch& touch) {
  Gesture& gesture = finger.gesture;
  Measure(finger, touch);
  finger.secondsDown += Clock::UnscaledDelta();
  if (!finger.isDragging && (touch.position - gesture.startPosition).Length() > dragThreshold) {
    finger.isDragging = true;
    Drag(finger, GesturePhase::Started);
  }

  if (finger.isDragging) {
    const Vector2 movement = touch.position - std::exchange(gesture.position, touch.position);
    if (movement != Vector2()) Drag(finger, GesturePhase::Updated, movement);
    if (touch.phase == Touch::Phase::Ended)
      Drag(finger, GesturePhase::Ended, finger.lastMovement, finger.lastSeconds);
    else if (touch.IsOver())
      Drag(finger, GesturePhase::Ended);
    return;
  }

  if (!finger.canTap) return;
  Gesture press = gesture;
  press.phase = GesturePhase::Ended;
  press.position = touch.position;
  if (touch.phase == Touch::Phase::Ended)
    Tapped.RaiseGuarded({press, finger.secondsDown});
  else if (finger.secondsDown >= longPressSeconds && !std::exchange(finger.wasLongPress, true))
    LongPressed.RaiseGuarded({press});
}

// Keeps how fast the finger has been lately. The frame in which it is lifted seems slow if that happened at
// its start, and so counts only if it was faster.
void GestureRecognizer::Measure(Finger& finger, const Touch& touch) {
  constexpr float fadeSeconds = 0.03f;
  const float frame = Clock::UnscaledDelta();
  const bool isFirst = finger.secondsDown == 0;  // has the movement of the press's frame, too
  const float kept = isFirst ? 1 : std::exp(-frame / fadeSeconds);
  const Vector2 movement = finger.lastMovement * kept + touch.movement;
  const float seconds = finger.lastSeconds * kept + frame;
  const bool isSlower = movement.Length() / seconds < finger.lastMovement.Length() / finger.lastSeconds;
  if (touch.IsOver() && isSlower) return;
  finger.lastMovement = movement;
  finger.lastSeconds = seconds;
}

void GestureRecognizer::Drag(const Finger& finger, GesturePhase phase, Vector2 movement, float seconds) {
  DragGesture drag{finger.gesture, movement, seconds};
  drag.phase = phase;
  drag.beganOnUi = finger.dragsUi;
  Dragged.RaiseGuarded(drag);
}

void GestureRecognizer::Pinch(GesturePhase phase, float change) {
  pinch_->phase = phase;
  Pinched.RaiseGuarded({*pinch_, change});
}

}  // namespace engine
