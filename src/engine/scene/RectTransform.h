#pragma once

#include <array>

#include "engine/scene/Transform.h"

namespace engine {

// A rectangle of the user interface. Its anchors are fractions of the parent's rectangle; what it adds to
// them is in units of the canvas. A read reflects every earlier write, without waiting for a frame.
class RectTransform : public Transform {
 public:
  Vector2 AnchorMin() const { return anchorMin_; }
  Vector2 AnchorMax() const { return anchorMax_; }
  void SetAnchorMin(Vector2 anchor) { Set(anchorMin_, anchor); }
  void SetAnchorMax(Vector2 anchor) { Set(anchorMax_, anchor); }
  Vector2 Pivot() const { return pivot_; }
  void SetPivot(Vector2 pivot) { Set(pivot_, pivot); }
  // The pivot's offset from its reference point between the anchors.
  Vector2 AnchoredPosition() const { return anchoredPosition_; }
  void SetAnchoredPosition(Vector2 position) { Set(anchoredPosition_, position); }
  // What the size adds to the distance of the anchors.
  Vector2 SizeDelta() const { return sizeDelta_; }
  void SetSizeDelta(Vector2 size) { Set(sizeDelta_, size); }
  // From the lower anchor to the lower left corner, and from the upper anchor to the upper right one.
  Vector2 OffsetMin() const { return anchoredPosition_ - sizeDelta_ * pivot_; }
  void SetOffsetMin(Vector2 offset);
  Vector2 OffsetMax() const { return anchoredPosition_ + sizeDelta_ * (Vector2{1, 1} - pivot_); }
  void SetOffsetMax(Vector2 offset);

  Vector2 Size() const;
  void SetWidth(float width);  // keeps the anchors
  void SetHeight(float height);
  // In own space, around the pivot.
  Rect Area() const;
  // In the world: bottom left, top left, top right, bottom right.
  std::array<Vector3, 4> Corners() const;

 private:
  friend void Describe(Class<RectTransform>& type);

  void Arrange() const override;
  void Place(const Vector3& localPosition) override;
  const RectTransform* ParentRect() const;
  void Set(Vector2& part, Vector2 value) {
    if (part == value) return;
    part = value;
    Changed();
  }

  Vector2 anchorMin_{0.5f, 0.5f}, anchorMax_{0.5f, 0.5f}, pivot_{0.5f, 0.5f};
  Vector2 anchoredPosition_, sizeDelta_{100, 100};
};

}  // namespace engine
