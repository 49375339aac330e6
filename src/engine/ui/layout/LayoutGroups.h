#pragma once

#include <vector>

#include "engine/ui/Anchor.h"
#include "engine/ui/UiPart.h"
#include "engine/ui/layout/LayoutPart.h"

namespace engine {

// Arranges the active children of its object. Layout runs once a frame, or at once by LayoutNow.
class LayoutGroup : public UiPart, public LayoutPart {
 public:
  // Left, bottom, right, top.
  const Vector4& Padding() const { return padding_; }
  void SetPadding(const Vector4& padding) { Set(padding_, padding); }
  Anchor ChildAnchor() const { return childAnchor_; }
  void SetChildAnchor(Anchor anchor) { Set(childAnchor_, anchor); }

  // Places the children along one axis; the horizontal one comes first.
  virtual void Arrange(Axis axis) = 0;

 protected:
  // Those that take room, in order.
  std::vector<RectTransform*> Arranged() const;
  // Puts a child so far from the left or upper edge; a size below 0 leaves it as it is.
  static void PlaceChild(RectTransform& child, Axis axis, float from, float size = -1);
  float PaddingBefore(Axis axis) const { return axis == Axis::Horizontal ? padding_.x : padding_.w; }
  float PaddingOf(Axis axis) const;
  // The fraction of the spare room that comes before the children.
  float AnchorFraction(Axis axis) const;

  template <class T>
  void Set(T& part, const T& value) {
    if (part == value) return;
    part = value;
    MarkForLayout(GetRect());
  }

 private:
  friend void Describe(Class<LayoutGroup>& type);
  friend class UiTree;
  void Enter() override;
  void Leave() override;
  void Resized() override;
  void Join(UiNode& node) override;
  void LookForChildren();  // that came, went or changed places

  Vector4 padding_;
  Anchor childAnchor_ = Anchor::UpperLeft;
  size_t seenChildren_ = 0;
};

// Arranges the children in a row or a column.
class LineGroup : public LayoutGroup {
 public:
  float Spacing() const { return spacing_; }
  void SetSpacing(float spacing) { Set(spacing_, spacing); }
  // Whether the group sets the children's sizes, and whether it shares spare room among them.
  bool ControlsWidth() const { return controlsWidth_; }
  void SetControlsWidth(bool controls) { Set(controlsWidth_, controls); }
  bool ControlsHeight() const { return controlsHeight_; }
  void SetControlsHeight(bool controls) { Set(controlsHeight_, controls); }
  bool ExpandsWidth() const { return expandsWidth_; }
  void SetExpandsWidth(bool expands) { Set(expandsWidth_, expands); }
  bool ExpandsHeight() const { return expandsHeight_; }
  void SetExpandsHeight(bool expands) { Set(expandsHeight_, expands); }

  void Arrange(Axis axis) override;
  LayoutSizes SizesAlong(Axis axis) const override { return Sum(Measured(axis), axis); }

 protected:
  explicit LineGroup(Axis along) : along_(along) {}

 private:
  friend void Describe(Class<LineGroup>& type);
  struct Child {
    RectTransform* rect;
    LayoutSizes sizes;
  };
  std::vector<Child> Measured(Axis axis) const;
  LayoutSizes Sum(const std::vector<Child>& children, Axis axis) const;

  Axis along_;
  float spacing_ = 0;
  bool controlsWidth_ = false, controlsHeight_ = false;
  bool expandsWidth_ = true, expandsHeight_ = true;
};

class HorizontalGroup : public LineGroup {
 public:
  HorizontalGroup() : LineGroup(Axis::Horizontal) {}

 private:
  friend void Describe(Class<HorizontalGroup>& type);
};

class VerticalGroup : public LineGroup {
 public:
  VerticalGroup() : LineGroup(Axis::Vertical) {}

 private:
  friend void Describe(Class<VerticalGroup>& type);
};

// Arranges the children in cells of one size.
class GridGroup : public LayoutGroup {
 public:
  enum class Constraint { Flexible = 0, Columns = 1, Rows = 2 };

  Vector2 CellSize() const { return cellSize_; }
  void SetCellSize(Vector2 size) { Set(cellSize_, size); }
  Vector2 Spacing() const { return spacing_; }
  void SetSpacing(Vector2 spacing) { Set(spacing_, spacing); }
  Constraint GetConstraint() const { return constraint_; }
  void SetConstraint(Constraint constraint) { Set(constraint_, constraint); }
  int ConstraintCount() const { return constraintCount_; }
  void SetConstraintCount(int count) { Set(constraintCount_, count < 1 ? 1 : count); }
  // Along which axis the cells follow each other first.
  Axis StartAxis() const { return startAxis_; }
  void SetStartAxis(Axis axis) { Set(startAxis_, axis); }

  // For so many cells in the present width.
  struct Shape {
    int columns = 1, rows = 1;
  };
  Shape ShapeFor(int count) const;

  void Arrange(Axis axis) override;
  LayoutSizes SizesAlong(Axis axis) const override;

 private:
  friend void Describe(Class<GridGroup>& type);
  float Length(Axis axis, int cells) const;

  Vector2 cellSize_{100, 100};
  Vector2 spacing_;
  Constraint constraint_ = Constraint::Flexible;
  int constraintCount_ = 2;
  Axis startAxis_ = Axis::Horizontal;
};

}  // namespace engine
