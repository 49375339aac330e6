#pragma once

#include "engine/ui/UiPart.h"
#include "engine/ui/events/PointerEvents.h"
#include "engine/ui/events/WidgetEvent.h"

namespace engine {

// Moves a content that is larger than the view. What lies outside its child "Viewport" is hidden.
class ScrollView : public UiPart, public DragHandler, public WheelHandler {
 public:
  // Beyond the ends: pulled as far as one likes, pulled against resistance and back again, not at all.
  enum class Movement { Unrestricted, Elastic, Clamped };

  // The new position, as Position gives it.
  WidgetEvent<Vector2> Changed;

  RectTransform* Content() const { return content_; }
  void SetContent(RectTransform* content) { content_ = content; }
  // None: the child "Viewport", or the own rectangle.
  RectTransform* Viewport() const;
  void SetViewport(RectTransform* viewport) { viewport_ = viewport; }

  bool ScrollsHorizontally() const { return scrollsHorizontally_; }
  void SetScrollsHorizontally(bool scrolls) { scrollsHorizontally_ = scrolls; }
  bool ScrollsVertically() const { return scrollsVertically_; }
  void SetScrollsVertically(bool scrolls) { scrollsVertically_ = scrolls; }
  Movement GetMovement() const { return movement_; }
  void SetMovement(Movement movement) { movement_ = movement; }
  bool HasInertia() const { return hasInertia_; }
  void SetHasInertia(bool has) { hasInertia_ = has; }
  // The share of the speed that is left after a second.
  float Deceleration() const { return deceleration_; }
  void SetDeceleration(float share) { deceleration_ = share; }

  // In units a second.
  Vector2 Velocity() const { return velocity_; }
  void SetVelocity(Vector2 velocity) { velocity_ = velocity; }
  void StopMoving() { velocity_ = {}; }

  // x runs from 0 = left to 1 = right, y from 1 = top to 0 = bottom; beyond them while pulled over an end.
  Vector2 Position() const;
  void SetPosition(Vector2 position);
  float HorizontalPosition() const { return Position().x; }
  void SetHorizontalPosition(float position) { SetPosition({position, Position().y}); }
  float VerticalPosition() const { return Position().y; }
  void SetVerticalPosition(float position) { SetPosition({Position().x, position}); }

  bool IsDragged() const { return isDragged_; }

  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnWheel(PointerEvent& event) override;

 protected:
  // The content's edges in the space of the view.
  virtual Rect ContentArea() const;
  Rect ViewArea() const;
  // Moves the content, as far as it may scroll.
  virtual void MoveContent(Vector2 by);

 private:
  friend void Describe(Class<ScrollView>& type);
  void OnLateStep() override;
  // How far the content must move to be back within its ends.
  Vector2 Overrun(Vector2 ahead = {}) const;
  void Tell();

  Ref<RectTransform> content_, viewport_;
  bool scrollsHorizontally_ = true, scrollsVertically_ = true;
  Movement movement_ = Movement::Elastic;
  bool hasInertia_ = true;
  float deceleration_ = 0.135f;
  Vector2 velocity_;
  bool isDragged_ = false;
  Vector2 lastPoint_;  // of the finger, in the view
  Vector2 pulled_;     // what resistance held back
  Vector2 lastPlace_;  // of the content
  Vector2 toldPosition_{-1, -1};
};

}  // namespace engine
