#pragma once

#include <optional>

#include "engine/ui/UiPart.h"
#include "engine/ui/events/PointerEvents.h"
#include "engine/ui/events/WidgetEvent.h"

namespace engine {

// Moves a content that is larger than the view. The view is the child "Viewport", which has a ClipArea, or
// the own rectangle.
class ScrollView : public UiPart, public DragHandler, public WheelHandler {
 public:
  // How far it can be dragged beyond its ends: freely, elastically or not at all.
  enum class Movement { Unrestricted, Elastic, Clamped };

  // Raised with the new position.
  WidgetEvent<Vector2> Changed;
  // The wheel was turned: to this position, which may lie beyond an end. The content stops there.
  WidgetEvent<Vector2> Wheeled;

  const Ref<RectTransform>& Content() const { return content_; }
  void SetContent(RectTransform* content) { content_ = content; }
  const RectTransform& View() const;

  bool ScrollsHorizontally() const { return scrollsHorizontally_; }
  void SetScrollsHorizontally(bool scrolls) { scrollsHorizontally_ = scrolls; }
  bool ScrollsVertically() const { return scrollsVertically_; }
  void SetScrollsVertically(bool scrolls) { scrollsVertically_ = scrolls; }
  void SetMovement(Movement movement) { movement_ = movement; }
  // Whether it keeps moving after a drag.
  void SetHasInertia(bool has) { hasInertia_ = has; }

  // Of the content, in units a second.
  Vector2 Velocity() const { return velocity_; }
  void SetVelocity(Vector2 velocity) { velocity_ = velocity; }

  // x runs from 0 = left to 1 = right, y from 1 = top to 0 = bottom; beyond them while pulled over an end.
  Vector2 Position() const;
  void SetPosition(Vector2 position);
  float HorizontalPosition() const { return Position().x; }
  void SetHorizontalPosition(float position) { SetPosition({position, Position().y}); }
  float VerticalPosition() const { return Position().y; }
  void SetVerticalPosition(float position) { SetPosition({Position().x, position}); }

  bool IsDragged() const { return isDragged_; }
  // Whether a finger lies on it or on what it holds, to press or to drag.
  bool IsTouched() const;

  void OnPossibleDrag(PointerEvent& event) override;
  // Leaves drags along an axis that it doesn't scroll to the enclosing view.
  bool TakesDrag(const PointerEvent& event) const override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnWheel(PointerEvent& event) override;

 protected:
  // Both in the space of the view.
  Rect ViewArea() const { return View().Area(); }
  virtual Rect ContentArea() const;
  virtual void MoveContent(Vector2 by);
  // How far the content must move to lie within its ends again.
  Vector2 Overrun() const;

  void OnLateStep() override;
  void Leave() override;

 private:
  friend void Describe(Class<ScrollView>& type);
  void Follow(const PointerEvent& event);         // this finger, from now on
  Vector2 VelocityAfter(Vector2 movement) const;  // in this frame

  Ref<RectTransform> content_;
  bool scrollsHorizontally_ = true, scrollsVertically_ = true;
  Movement movement_ = Movement::Elastic;
  bool hasInertia_ = true;
  float deceleration_ = 0.135f;  // the fraction of the speed that is left after each second
  Vector2 velocity_;
  std::optional<int> touch_;  // the last one on it
  bool isDragged_ = false;
  int finger_ = 0;   // that drags it: of several the last one
  Vector2 held_;     // where that was, in the view
  Vector2 dragged_;  // in this frame
  Vector2 told_{-1, -1};
};

}  // namespace engine
