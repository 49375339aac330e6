#include "engine/ui/widgets/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Class.h"
#include "engine/ui/Ui.h"

namespace engine {

void Slider::Set(float value, bool tells) {
  value = std::clamp(value, std::min(min_, max_), std::max(min_, max_));
  if (wholeNumbers_) value = std::round(value);
  if (value_ == value || std::isnan(value)) return;
  value_ = value;
  ShowValue();
  if (tells) Changed.Raise(value);
}

float Slider::Fraction() const {
  return min_ == max_ ? 0 : (value_ - min_) / (max_ - min_);
}
void Slider::SetFraction(float fraction) {
  SetValue(Lerp(min_, max_, Clamp01(fraction)));
}

void Slider::SetMin(float min) {
  min_ = min;
  SetValue(value_);
  ShowValue();
}
void Slider::SetMax(float max) {
  max_ = max;
  SetValue(value_);
  ShowValue();
}
void Slider::SetWholeNumbers(bool whole) {
  wholeNumbers_ = whole;
  SetValue(value_);
}
void Slider::SetRangeQuietly(float min, float max, bool wholeNumbers, float value) {
  min_ = min;
  max_ = max;
  wholeNumbers_ = wholeNumbers;
  SetValueQuietly(value);
  ShowValue();
}
void Slider::SetDirection(Direction direction) {
  direction_ = direction;
  ShowValue();
}
void Slider::SetFill(RectTransform* fill) {
  fill_ = fill;
  ShowValue();
}
void Slider::SetHandle(RectTransform* handle) {
  handle_ = handle;
  ShowValue();
}
void Slider::Enter() {
  Selectable::Enter();
  ShowValue();
}

// The parts lie in areas of their own, of which they take a fraction.
void Slider::ShowValue() {
  if (!Owner()) return;
  const bool isUpright = direction_ >= Direction::BottomToTop;
  const bool isReversed = direction_ == Direction::RightToLeft || direction_ == Direction::TopToBottom;
  const float fraction = isReversed ? 1 - Fraction() : Fraction();
  const auto stretch = [&](RectTransform& part, float from, float to) {
    Vector2 low = part.AnchorMin(), high = part.AnchorMax();
    (isUpright ? low.y : low.x) = from;
    (isUpright ? high.y : high.x) = to;
    part.SetAnchorMin(low);
    part.SetAnchorMax(high);
  };
  if (fill_) stretch(*fill_, isReversed ? fraction : 0, isReversed ? 1 : fraction);
  if (handle_) stretch(*handle_, fraction, fraction);
}

void Slider::Follow(const PointerEvent& event) {
  const Transform* area = handle_ ? handle_->Parent() : fill_ ? fill_->Parent() : &GetTransform();
  const auto* rect = dynamic_cast<const RectTransform*>(area);
  Vector2 point;
  if (!rect || !ScreenToLocal(*rect, event.position, event.camera, point)) return;
  const Rect room = rect->Area();
  const bool isUpright = direction_ >= Direction::BottomToTop;
  const float length = isUpright ? room.height : room.width;
  if (length <= 0) return;
  point -= grip_;
  const float fraction = (isUpright ? point.y - room.y : point.x - room.x) / length;
  SetFraction(direction_ == Direction::RightToLeft || direction_ == Direction::TopToBottom ? 1 - fraction
                                                                                           : fraction);
}

void Slider::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  if (!IsUsable()) return;
  grip_ = {};
  Vector2 point;
  if (handle_ && ScreenToLocal(*handle_, event.position, event.camera, point) &&
      handle_->Area().Contains(point))
    grip_ = point - handle_->Area().Center();  // a handle doesn't jump under the finger
  else
    Follow(event);
}
void Slider::OnDrag(PointerEvent& event) {
  if (IsUsable()) Follow(event);
}

void Describe(Class<Slider>& type) {
  using enum Slider::Direction;
  type.Base<Selectable>()
      .Scriptable()
      .Enum<LeftToRight, RightToLeft, BottomToTop, TopToBottom>()
      .Field<&Slider::min_>("Min")
      .Field<&Slider::max_>("Max")
      .Field<&Slider::wholeNumbers_>("WholeNumbers")
      .Field<&Slider::value_>("Value")
      .Field<&Slider::direction_>("Direction")
      .Field<&Slider::fill_>("Fill")
      .Field<&Slider::handle_>("Handle")
      .Field<&Slider::Changed>()
      // Templates write the fields in any order; scripts reach these in place of them.
      .Property<&Slider::Min, &Slider::SetMin>()
      .Property<&Slider::Max, &Slider::SetMax>()
      .Property<&Slider::WholeNumbers, &Slider::SetWholeNumbers>()
      .Property<&Slider::Value, &Slider::SetValue>()
      .Property<&Slider::GetDirection, &Slider::SetDirection>("Direction")
      .Property<&Slider::Fraction, &Slider::SetFraction>()
      .Method<&Slider::SetValue>()
      .Method<&Slider::SetValueQuietly>();
}

}  // namespace engine
