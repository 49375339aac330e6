/*
 * Derives a rectangle's size and local position from its anchors, pivot, size delta and anchored
 * position. Size is worked out at each call, up through the parents as far as the anchors need it.
 * Arrange turns these parts into a local position, and Place turns a local position back into
 * them.
 */
#include "engine/scene/RectTransform.h"

#include "engine/core/Cast.h"
#include "engine/core/Class.h"

namespace engine {

void RectTransform::SetOffsetMin(Vector2 offset) {
  // Taken before the setters change OffsetMin. With a pivot of 0.25, moving the left edge by 10
  // takes 10 off the width and moves the pivot by 7.5, so the right edge stays.
  const Vector2 by = offset - OffsetMin();
  SetSizeDelta(sizeDelta_ - by);
  SetAnchoredPosition(anchoredPosition_ + by * (Vector2{1, 1} - pivot_));
}

void RectTransform::SetOffsetMax(Vector2 offset) {
  // The mirror case: with a pivot of 0.25, 10 more on the right moves the pivot by 2.5, and the
  // left edge stays.
  const Vector2 by = offset - OffsetMax();
  SetSizeDelta(sizeDelta_ + by);
  SetAnchoredPosition(anchoredPosition_ + by * pivot_);
}

const RectTransform* RectTransform::ParentRect() const {
  return As<const RectTransform>(Parent());
}

// The part of the size that follows the parent's.
static Vector2 SizeBetweenAnchors(const RectTransform& rect) {
  const auto* parent = As<const RectTransform>(rect.Parent());
  const Vector2 share = rect.AnchorMax() - rect.AnchorMin();
  // Anchors at 0.25 and 0.75 under a parent 200 wide give 100. Where they coincide, the parent's
  // size isn't needed.
  return parent && share != Vector2{} ? share * parent->Size() : Vector2{};
}

Vector2 RectTransform::Size() const {
  return SizeBetweenAnchors(*this) + sizeDelta_;
}

// Not by the difference to the present size: rounded, it would never come to rest.
void RectTransform::SetWidth(float width) {
  SetSizeDelta({width - SizeBetweenAnchors(*this).x, sizeDelta_.y});
}
void RectTransform::SetHeight(float height) {
  SetSizeDelta({sizeDelta_.x, height - SizeBetweenAnchors(*this).y});
}

Rect RectTransform::Area() const {
  const Vector2 size = Size();
  return {-pivot_.x * size.x, -pivot_.y * size.y, size.x, size.y};
}

std::array<Vector3, 4> RectTransform::Corners() const {
  const Rect area = Area();
  const Matrix4& world = ToWorld();
  return {world.Point({area.Left(), area.Bottom()}), world.Point({area.Left(), area.Top()}),
          world.Point({area.Right(), area.Top()}), world.Point({area.Right(), area.Bottom()})};
}

void RectTransform::Arrange() const {
  Vector2 origin;
  if (const RectTransform* parent = ParentRect()) {
    const Rect area = parent->Area();
    // The pivot also picks the reference point between the anchors: with anchors 0.25 and 0.75 and
    // a pivot of 0.5 it is 0.5, the middle of the parent.
    const Vector2 anchor = anchorMin_ + (anchorMax_ - anchorMin_) * pivot_;
    origin = Vector2{area.x, area.y} + anchor * area.Size();
  }
  // The anchors say nothing of depth, so z stays.
  localPosition_ = {origin.x + anchoredPosition_.x, origin.y + anchoredPosition_.y, localPosition_.z};
}

void RectTransform::Place(const Vector3& localPosition) {
  // Brings localPosition_ up to date first, so that the difference is the real move: arranged at
  // 40 and wanted at 55, the anchored position grows by 15.
  Arrange();
  anchoredPosition_ += Vector2(localPosition - localPosition_);
  localPosition_ = localPosition;
}

void Describe(Class<RectTransform>& type) {
  using R = RectTransform;
  type.Base<Transform>()
      .Scriptable()
      .Field<&R::AnchorMin, &R::SetAnchorMin>()
      .Field<&R::AnchorMax, &R::SetAnchorMax>()
      .Field<&R::Pivot, &R::SetPivot>()
      .Field<&R::SizeDelta, &R::SetSizeDelta>()
      .Field<&R::AnchoredPosition, &R::SetAnchoredPosition>()
      .Property<&R::OffsetMin, &R::SetOffsetMin>()
      .Property<&R::OffsetMax, &R::SetOffsetMax>()
      .Property<&R::Size>()
      .Property<&R::Area>()
      .Method<[](const R& rect) {
        const auto corners = rect.Corners();
        return std::vector<Vector3>(corners.begin(), corners.end());
      }>("Corners")
      .Method<&R::SetWidth>()
      .Method<&R::SetHeight>();
}

}  // namespace engine
