#pragma once

#include "engine/ui/UiPart.h"
#include "engine/ui/layout/LayoutPart.h"

namespace engine {

// Overrides the sizes that layout groups use for its object. Sizes below 0 are left to the other parts.
class LayoutElement : public UiPart, public LayoutPart {
 public:
  bool IsIgnored() const { return isIgnored_; }  // takes no part in the layout
  void SetIsIgnored(bool is) { Set(isIgnored_, is); }
  float MinWidth() const { return min_.x; }
  void SetMinWidth(float width) { Set(min_.x, width); }
  float MinHeight() const { return min_.y; }
  void SetMinHeight(float height) { Set(min_.y, height); }
  float PreferredWidth() const { return preferred_.x; }
  void SetPreferredWidth(float width) { Set(preferred_.x, width); }
  float PreferredHeight() const { return preferred_.y; }
  void SetPreferredHeight(float height) { Set(preferred_.y, height); }
  float FlexibleWidth() const { return flexible_.x; }
  void SetFlexibleWidth(float width) { Set(flexible_.x, width); }
  float FlexibleHeight() const { return flexible_.y; }
  void SetFlexibleHeight(float height) { Set(flexible_.y, height); }

  LayoutSizes SizesAlong(Axis axis) const override {
    return {Part(min_, axis), Part(preferred_, axis), Part(flexible_, axis)};
  }
  int LayoutPriority() const override { return 1; }

 private:
  friend void Describe(Class<LayoutElement>& type);
  void Enter() override;
  void Leave() override;
  static float Part(Vector2 sizes, Axis axis) { return axis == Axis::Horizontal ? sizes.x : sizes.y; }
  template <class T>
  void Set(T& part, T value) {
    if (part == value) return;
    part = value;
    MarkForLayout(GetRect());
  }

  bool isIgnored_ = false;
  Vector2 min_{-1, -1}, preferred_{-1, -1}, flexible_{-1, -1};
};

// Gives its own rectangle the size that its content asks for.
class ContentFitter : public UiPart {
 public:
  enum class Fit { Unchanged, Min, Preferred };

  Fit Horizontal() const { return horizontal_; }
  void SetHorizontal(Fit fit);
  Fit Vertical() const { return vertical_; }
  void SetVertical(Fit fit);

  // What the layout does along each axis; may also be called at any time.
  void FitHorizontally() { FitAlong(Axis::Horizontal); }
  void FitVertically() { FitAlong(Axis::Vertical); }
  void FitAlong(Axis axis);

 private:
  friend void Describe(Class<ContentFitter>& type);
  void Enter() override;
  void Resized() override;

  Fit horizontal_ = Fit::Unchanged, vertical_ = Fit::Unchanged;
};

// Keeps the ratio of width to height.
class AspectFitter : public UiPart {
 public:
  enum class Mode { None, WidthControlsHeight, HeightControlsWidth, FitInParent, CoverParent };

  Mode GetMode() const { return mode_; }
  void SetMode(Mode mode);
  float Ratio() const { return ratio_; }
  void SetRatio(float widthByHeight);

 private:
  friend void Describe(Class<AspectFitter>& type);
  void Resized() override;
  void FitNow();

  Mode mode_ = Mode::None;
  float ratio_ = 1;
};

}  // namespace engine
