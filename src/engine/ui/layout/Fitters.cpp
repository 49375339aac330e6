/*
 * Holds the parts that influence the size of a single rectangle. LayoutElement and ContentFitter
 * mark their rectangle for layout when something changes, and the fitter's size is set when
 * FitAlong is called. AspectFitter does not wait: its setters and each resize lead straight to
 * FitNow.
 */
#include "engine/ui/layout/Fitters.h"

#include "engine/core/Class.h"

namespace engine {

void LayoutElement::Enter() {
  UiPart::Enter();
  MarkForLayout(GetRect());
}
void LayoutElement::Leave() {
  MarkForLayout(GetRect());
  UiPart::Leave();
}

void ContentFitter::SetHorizontal(Fit fit) {
  horizontal_ = fit;
  MarkForLayout(GetRect());
}
void ContentFitter::SetVertical(Fit fit) {
  vertical_ = fit;
  MarkForLayout(GetRect());
}
void ContentFitter::Enter() {
  UiPart::Enter();
  MarkForLayout(GetRect());
}
void ContentFitter::Resized() {
  MarkForLayout(GetRect());
  OnResized();
}

// Each axis is fitted by itself, from the sizes that the parts of the same object report; an
// unchanged axis keeps what it has.
void ContentFitter::FitAlong(Axis axis) {
  const bool isWide = axis == Axis::Horizontal;
  const Fit fit = isWide ? horizontal_ : vertical_;
  if (fit == Fit::Unchanged) return;
  const LayoutSizes sizes = SizesOf(GetRect(), axis);
  const float size = fit == Fit::Min ? sizes.min : sizes.preferred;
  isWide ? GetRect().SetWidth(size) : GetRect().SetHeight(size);
}

void AspectFitter::SetMode(Mode mode) {
  mode_ = mode;
  FitNow();
}
void AspectFitter::SetRatio(float widthByHeight) {
  ratio_ = widthByHeight;
  FitNow();
}
void AspectFitter::Resized() {
  FitNow();
  OnResized();
}

void AspectFitter::FitNow() {
  // A ratio of 0 or below would give an endless or negative side.
  if (ratio_ <= 0 || mode_ == Mode::None || !Owner()) return;
  RectTransform& rect = GetRect();
  // One side is read and the other written, so a second run gives the same size: 300 wide at a
  // ratio of 1.5 is 200 high.
  if (mode_ == Mode::WidthControlsHeight) return rect.SetHeight(rect.Size().x / ratio_);
  if (mode_ == Mode::HeightControlsWidth) return rect.SetWidth(rect.Size().y * ratio_);

  const auto* parent = As<const RectTransform>(rect.Parent());
  if (!parent) return;
  // It hangs on the parent's edges, so that it hears of another size.
  rect.SetAnchorMin({0, 0});
  rect.SetAnchorMax({1, 1});
  rect.SetAnchoredPosition({});
  const Vector2 room = parent->Size();
  // The first comparison asks whether the parent is narrower than the ratio. Fitting then takes
  // its width, covering its height. In a parent of 400 by 200 with ratio 1, fitting gives 200 by
  // 200 and covering 400 by 400.
  const bool followsWidth = (room.x < room.y * ratio_) == (mode_ == Mode::FitInParent);
  const Vector2 size = followsWidth ? Vector2{room.x, room.x / ratio_} : Vector2{room.y * ratio_, room.y};
  // With the anchors on the parent's edges, the size delta is the difference from the parent's
  // size: for the fitted square above -200 by 0.
  rect.SetSizeDelta(size - room);
}

void Describe(Class<LayoutElement>& type) {
  using L = LayoutElement;
  type.Base<UiPart>()
      .Scriptable()
      .Field<&L::IsIgnored, &L::SetIsIgnored>()
      .Field<&L::MinWidth, &L::SetMinWidth>()
      .Field<&L::MinHeight, &L::SetMinHeight>()
      .Field<&L::PreferredWidth, &L::SetPreferredWidth>()
      .Field<&L::PreferredHeight, &L::SetPreferredHeight>()
      .Field<&L::FlexibleWidth, &L::SetFlexibleWidth>()
      .Field<&L::FlexibleHeight, &L::SetFlexibleHeight>();
}
void Describe(Class<ContentFitter>& type) {
  using enum ContentFitter::Fit;
  type.Base<UiPart>()
      .Enum<Unchanged, Min, Preferred>()
      .Field<&ContentFitter::Horizontal, &ContentFitter::SetHorizontal>()
      .Field<&ContentFitter::Vertical, &ContentFitter::SetVertical>()
      .Method<&ContentFitter::FitHorizontally>()
      .Method<&ContentFitter::FitVertically>();
}
void Describe(Class<AspectFitter>& type) {
  using enum AspectFitter::Mode;
  type.Base<UiPart>()
      .Enum<None, WidthControlsHeight, HeightControlsWidth, FitInParent, CoverParent>()
      .Field<&AspectFitter::GetMode, &AspectFitter::SetMode>("Mode")
      .Field<&AspectFitter::Ratio, &AspectFitter::SetRatio>();
}

}  // namespace engine
