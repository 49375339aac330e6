#pragma once

#include "engine/ui/events/WidgetEvent.h"
#include "engine/ui/widgets/Selectable.h"

namespace engine {

// Chooses a number by dragging a handle. The fill and the handle are moved by their anchors.
class Slider : public Selectable, public DragHandler {
 public:
  enum class Direction { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

  // Raised during the call that changes the value.
  WidgetEvent<float> Changed;

  float Value() const { return value_; }
  void SetValue(float value) { Set(value, true); }
  void SetValueQuietly(float value) { Set(value, false); }
  // The value as a fraction of the range.
  float Fraction() const;
  void SetFraction(float fraction);

  float Min() const { return min_; }
  void SetMin(float min);
  float Max() const { return max_; }
  void SetMax(float max);
  bool WholeNumbers() const { return wholeNumbers_; }
  void SetWholeNumbers(bool whole);
  void SetRangeQuietly(float min, float max, bool wholeNumbers, float value);
  Direction GetDirection() const { return direction_; }
  void SetDirection(Direction direction);

  RectTransform* Fill() const { return fill_; }
  void SetFill(RectTransform* fill);
  RectTransform* Handle() const { return handle_; }
  void SetHandle(RectTransform* handle);

  void OnPointerDown(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;

 private:
  friend void Describe(Class<Slider>& type);
  void Enter() override;
  void Set(float value, bool tells);
  void ShowValue();
  void Follow(const PointerEvent& event);

  float value_ = 0, min_ = 0, max_ = 1;
  bool wholeNumbers_ = false;
  Direction direction_ = Direction::LeftToRight;
  Ref<RectTransform> fill_, handle_;
  Vector2 grip_;  // where on the handle it was taken
};

}  // namespace engine
