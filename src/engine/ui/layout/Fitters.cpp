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
  if (ratio_ <= 0 || mode_ == Mode::None || !Owner()) return;
  RectTransform& rect = GetRect();
  if (mode_ == Mode::WidthControlsHeight) return rect.SetHeight(rect.Size().x / ratio_);
  if (mode_ == Mode::HeightControlsWidth) return rect.SetWidth(rect.Size().y * ratio_);

  const auto* parent = dynamic_cast<const RectTransform*>(rect.Parent());
  if (!parent) return;
  // It hangs on the parent's edges, so that it hears of another size.
  rect.SetAnchorMin({0, 0});
  rect.SetAnchorMax({1, 1});
  rect.SetAnchoredPosition({});
  const Vector2 room = parent->Size();
  const bool followsWidth = (room.x < room.y * ratio_) == (mode_ == Mode::FitInParent);
  const Vector2 size = followsWidth ? Vector2{room.x, room.x / ratio_} : Vector2{room.y * ratio_, room.y};
  rect.SetSizeDelta(size - room);
}

void Describe(Class<LayoutElement>& type) {
  using L = LayoutElement;
  type.Base<UiPart>()
      .Field<&L::IsIgnored, &L::SetIsIgnored>("IsIgnored")
      .Field<&L::MinWidth, &L::SetMinWidth>("MinWidth")
      .Field<&L::MinHeight, &L::SetMinHeight>("MinHeight")
      .Field<&L::PreferredWidth, &L::SetPreferredWidth>("PreferredWidth")
      .Field<&L::PreferredHeight, &L::SetPreferredHeight>("PreferredHeight")
      .Field<&L::FlexibleWidth, &L::SetFlexibleWidth>("FlexibleWidth")
      .Field<&L::FlexibleHeight, &L::SetFlexibleHeight>("FlexibleHeight");
}
void Describe(Class<ContentFitter>& type) {
  type.Base<UiPart>()
      .Field<&ContentFitter::Horizontal, &ContentFitter::SetHorizontal>("Horizontal")
      .Field<&ContentFitter::Vertical, &ContentFitter::SetVertical>("Vertical")
      .Method<&ContentFitter::FitHorizontally>("FitHorizontally")
      .Method<&ContentFitter::FitVertically>("FitVertically");
}
void Describe(Class<AspectFitter>& type) {
  type.Base<UiPart>()
      .Field<&AspectFitter::GetMode, &AspectFitter::SetMode>("Mode")
      .Field<&AspectFitter::Ratio, &AspectFitter::SetRatio>("Ratio");
}

}  // namespace engine
