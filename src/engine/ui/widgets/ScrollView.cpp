#include "engine/ui/widgets/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Ui.h"

namespace engine {

const RectTransform& ScrollView::View() const {
  const auto* viewport = dynamic_cast<const RectTransform*>(GetTransform().Child("Viewport").Get());
  return viewport ? *viewport : GetRect();
}

Rect ScrollView::ContentArea() const {
  if (!content_) return ViewArea();
  const Matrix4 toView = View().ToWorld().Inverse();
  const auto corners = content_->Corners();
  const Vector3 low = toView.Point(corners[0]), high = toView.Point(corners[2]);
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void ScrollView::MoveContent(Vector2 by) {
  if (!content_ || by == Vector2()) return;
  content_->SetAnchoredPosition(content_->AnchoredPosition() + by);
}

// ---------------------------------------------------------------- positions

Vector2 ScrollView::Position() const {
  const Rect view = ViewArea(), content = ContentArea();
  const float spareWidth = content.width - view.width, spareHeight = content.height - view.height;
  return {spareWidth > 0 ? (view.Left() - content.Left()) / spareWidth : 0,
          spareHeight > 0 ? (view.Bottom() - content.Bottom()) / spareHeight : 1};
}

void ScrollView::SetPosition(Vector2 position) {
  const Rect view = ViewArea(), content = ContentArea();
  const Vector2 spare{std::max(0.0f, content.width - view.width),
                      std::max(0.0f, content.height - view.height)};
  velocity_ = {};
  MoveContent({scrollsHorizontally_ ? view.Left() - spare.x * position.x - content.Left() : 0,
               scrollsVertically_ ? (spare.y > 0 ? view.Bottom() - spare.y * position.y - content.Bottom()
                                                 : view.Top() - content.Top())
                                  : 0});
}

// A content that is smaller than the view keeps to its left and upper edge.
static float Overrun(float contentLow, float contentHigh, float viewLow, float viewHigh, bool keepsHigh) {
  if (contentHigh - contentLow <= viewHigh - viewLow)
    return keepsHigh ? viewHigh - contentHigh : viewLow - contentLow;
  if (contentLow > viewLow) return viewLow - contentLow;
  if (contentHigh < viewHigh) return viewHigh - contentHigh;
  return 0;
}

Vector2 ScrollView::Overrun() const {
  if (movement_ == Movement::Unrestricted || !content_) return {};
  const Rect view = ViewArea(), content = ContentArea();
  const auto real = [](float distance) { return std::abs(distance) < 0.01f ? 0 : distance; };
  return {scrollsHorizontally_
              ? real(engine::Overrun(content.Left(), content.Right(), view.Left(), view.Right(), false))
              : 0,
          scrollsVertically_
              ? real(engine::Overrun(content.Bottom(), content.Top(), view.Bottom(), view.Top(), true))
              : 0};
}

// ---------------------------------------------------------------- movement

void ScrollView::OnPossibleDrag(PointerEvent& event) {
  velocity_ = {};  // a touch stops it
  touch_ = event.id;
}

bool ScrollView::IsTouched() const {
  const Touch* touch = touch_ ? Input::Current().FindTouch(*touch_) : nullptr;
  return touch && !touch->IsOver();
}

bool ScrollView::TakesDrag(const PointerEvent& event) const {
  const Vector2 way = event.position - event.pressPosition;
  return std::abs(way.x) > std::abs(way.y) ? scrollsHorizontally_ : scrollsVertically_;
}

void ScrollView::Follow(const PointerEvent& event) {
  finger_ = event.id;
  isDragged_ = ScreenToLocal(View(), event.position - event.movement, event.camera, held_);
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
  dragged_ = {};
  Follow(event);
}

void ScrollView::OnDrag(PointerEvent& event) {
  if (!isDragged_) Follow(event);  // the last finger has let go, an earlier one goes on
  Vector2 now;
  if (!isDragged_ || event.id != finger_ || !ScreenToLocal(View(), event.position, event.camera, now)) return;
  Vector2 by = now - std::exchange(held_, now);
  if (!scrollsHorizontally_) by.x = 0;
  if (!scrollsVertically_) by.y = 0;

  // The further it is pulled over an end, the less it follows.
  const Vector2 overrun = Overrun(), size = ViewArea().Size();
  const auto resist = [&](float& way, float back, float length) {
    if (movement_ == Movement::Elastic && way * back < 0 && length > 0)
      way *= 0.55f * (1 - std::min(1.0f, std::abs(back) / length));
  };
  resist(by.x, overrun.x, size.x);
  resist(by.y, overrun.y, size.y);
  MoveContent(by);
  if (movement_ == Movement::Clamped) MoveContent(Overrun());
  dragged_ += by;
}

void ScrollView::OnEndDrag(PointerEvent& event) {
  if (event.id != finger_) return;
  isDragged_ = false;
  // A quick flick may lie within this frame. Anything shorter is the last bit of a slower drag.
  constexpr float shortestFlick = 20;
  const Vector2 flick = std::exchange(dragged_, {});
  if (flick.Length() < shortestFlick) return;
  const Vector2 velocity = VelocityAfter(flick);
  if (velocity.Length() > velocity_.Length()) velocity_ = velocity;
}

// Smoothed, for fingers tremble.
Vector2 ScrollView::VelocityAfter(Vector2 movement) const {
  const float seconds = Clock::UnscaledDelta();
  if (seconds <= 0) return velocity_;
  return hasInertia_ ? Lerp(velocity_, movement / seconds, Clamp01(seconds * 10)) : Vector2();
}

void ScrollView::Leave() {
  isDragged_ = false;  // nobody tells it of the drag's end now
  velocity_ = {};
  UiPart::Leave();
}

void ScrollView::OnWheel(PointerEvent& event) {
  constexpr float unitsAStep = 180;
  const bool isSideways = !scrollsVertically_;
  velocity_ = {};
  MoveContent({isSideways ? event.wheel.y * unitsAStep : 0, isSideways ? 0 : -event.wheel.y * unitsAStep});
  const Vector2 position = Position();
  MoveContent(Overrun());
  Wheeled.Raise(position);
}

void ScrollView::OnLateStep() {
  if (!IsTouched()) touch_.reset();
  if (!content_) return;
  const float seconds = Clock::UnscaledDelta();
  if (isDragged_) {
    velocity_ = VelocityAfter(std::exchange(dragged_, {}));
  } else if (seconds > 0) {
    const Vector2 overrun = Overrun();
    const auto step = [&](float& velocity, float back) {
      constexpr float springBack = 14;  // a second
      if (back != 0) {
        velocity = 0;
        return std::abs(back) < 0.5f ? back : back * (1 - std::exp(-springBack * seconds));
      }
      velocity *= std::pow(deceleration_, seconds);
      if (!hasInertia_ || std::abs(velocity) < 1) velocity = 0;
      return velocity * seconds;
    };
    MoveContent({step(velocity_.x, overrun.x), step(velocity_.y, overrun.y)});
    if (movement_ == Movement::Clamped) MoveContent(Overrun());
  }
  const Vector2 position = Position();
  if (std::exchange(told_, position) != position) Changed.Raise(position);
}

void Describe(Class<ScrollView>& type) {
  using S = ScrollView;
  using enum ScrollView::Movement;
  type.Base<UiPart>()
      .Scriptable()
      .Enum<Unrestricted, Elastic, Clamped>()
      .Field<&S::content_>("Content")
      .Field<&S::scrollsHorizontally_>("ScrollsHorizontally")
      .Field<&S::scrollsVertically_>("ScrollsVertically")
      .Field<&S::movement_>("Movement")
      .Field<&S::hasInertia_>("HasInertia")
      .Field<&S::deceleration_>("Deceleration")
      .Field<&S::Changed>()
      .Property<&S::Position, &S::SetPosition>()
      .Property<&S::HorizontalPosition, &S::SetHorizontalPosition>()
      .Property<&S::VerticalPosition, &S::SetVerticalPosition>()
      .Property<&S::Velocity, &S::SetVelocity>()
      .Property<&S::IsDragged>();
}

}  // namespace engine
