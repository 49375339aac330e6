/*
 * Arranges child rectangles in rows, columns and grids, one axis at a time. SizesAlong tells what
 * a group needs, and Arrange gives each child its position through PlaceChild; both take their
 * children from Arranged, so they agree on who counts. The horizontal pass has to come first, as a
 * free grid that fills rows takes its columns from its present width and its height from them.
 * Changed settings, another size or another set of children mark the group for layout.
 */
#include "engine/ui/layout/LayoutGroups.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiTree.h"
#include "engine/ui/layout/Fitters.h"

namespace engine {

static float Of(Vector2 size, Axis axis) {
  return axis == Axis::Horizontal ? size.x : size.y;
}

// An element's wish to be ignored counts only while that element is enabled.
std::vector<RectTransform*> LayoutGroup::Arranged() const {
  std::vector<RectTransform*> arranged;
  for (Transform* child : GetRect().Children()) {
    auto* rect = As<RectTransform>(child);
    if (!rect || !child->Owner()->ActiveSelf()) continue;
    const Ref<LayoutElement> element = child->Owner()->Get<LayoutElement>();
    if (!element || !element->Enabled() || !element->IsIgnored()) arranged.push_back(rect);
  }
  return arranged;
}

// Touches the anchors, size and position of one axis and writes the other back as it was, so the
// two passes do not undo each other.
void LayoutGroup::PlaceChild(RectTransform& child, Axis axis, float from, float size) {
  const bool isWide = axis == Axis::Horizontal;
  Vector2 low = child.AnchorMin(), high = child.AnchorMax();
  // Children hang on the upper left corner.
  (isWide ? low.x : low.y) = (isWide ? high.x : high.y) = isWide ? 0 : 1;
  // Read before the anchors change, because the size of a stretched child depends on them.
  if (size < 0) size = Of(child.Size(), axis);
  child.SetAnchorMin(low);
  child.SetAnchorMax(high);

  Vector2 delta = child.SizeDelta(), position = child.AnchoredPosition();
  if (isWide) {
    delta.x = size;
    // The position is that of the pivot: from 10 with size 100 and pivot 0.5 it is 60.
    position.x = from + size * child.Pivot().x;
  } else {
    delta.y = size;
    // Heights grow upwards, so the distance from the upper edge turns negative: from 10 with size
    // 40 and pivot 0.5 gives -30.
    position.y = -from - size * (1 - child.Pivot().y);
  }
  child.SetSizeDelta(delta);
  child.SetAnchoredPosition(position);
}

float LayoutGroup::PaddingOf(Axis axis) const {
  return axis == Axis::Horizontal ? padding_.x + padding_.z : padding_.y + padding_.w;
}
float LayoutGroup::AnchorFraction(Axis axis) const {
  return axis == Axis::Horizontal ? FractionLeft(childAnchor_) : FractionAbove(childAnchor_);
}

void LayoutGroup::Enter() {
  UiPart::Enter();
  MarkForLayout(GetRect());
}
void LayoutGroup::Leave() {
  // A group that leaves because its object is no longer active asks for no layout.
  if (Owner()->ActiveInHierarchy()) MarkForLayout(GetRect());
  UiPart::Leave();
}
void LayoutGroup::Resized() {
  MarkForLayout(GetRect());
  OnResized();
}
void LayoutGroup::Join(UiNode& node) {
  node.layout = this;
}

// Folds the children into one number in which their order counts. It starts at 17 while
// seenChildren_ starts at 0, so the first look marks even a group without children.
void LayoutGroup::LookForChildren() {
  size_t children = 17;
  for (const RectTransform* child : Arranged())
    children = (children * 31 + reinterpret_cast<size_t>(child)) * 31 + child->ParentVersion();
  if (std::exchange(seenChildren_, children) != children) MarkForLayout(GetRect());
}

// ---------------------------------------------------------------- lines

std::vector<LineGroup::Child> LineGroup::Measured(Axis axis) const {
  const bool isWide = axis == Axis::Horizontal;
  std::vector<Child> children;
  for (RectTransform* rect : Arranged()) {
    const float present = Of(rect->Size(), axis);
    // A child whose size the group does not control can neither shrink nor grow: its present size
    // is both minimum and preferred.
    LayoutSizes sizes{present, present, 0};
    if (isWide ? controlsWidth_ : controlsHeight_) sizes = SizesOf(*rect, axis);
    // This also holds for children that are not controlled; their slot grows, and they keep their
    // size within it.
    if (isWide ? expandsWidth_ : expandsHeight_) sizes.flexible = std::max(sizes.flexible, 1.0f);
    children.push_back({rect, sizes});
  }
  return children;
}

// Along the line the sizes add up; across it the largest child decides.
LayoutSizes LineGroup::Sum(const std::vector<Child>& children, Axis axis) const {
  LayoutSizes sum{0, 0, 0};
  for (const auto& [rect, sizes] : children) {
    if (axis == along_) {
      sum.min += sizes.min;
      sum.preferred += sizes.preferred;
      sum.flexible += sizes.flexible;
    } else {
      sum.min = std::max(sum.min, sizes.min);
      sum.preferred = std::max(sum.preferred, sizes.preferred);
      sum.flexible = std::max(sum.flexible, sizes.flexible);
    }
  }
  float more = PaddingOf(axis);
  // Three children with a spacing of 5 add 10. Without the check for none, the unsigned count
  // minus one would wrap to a huge number.
  if (axis == along_ && !children.empty()) more += spacing_ * float(children.size() - 1);
  // The preferred size is raised to the minimum where it lies below, so Arrange gets no negative
  // span between them.
  return {sum.min + more, std::max(sum.min, sum.preferred) + more, sum.flexible};
}

void LineGroup::Arrange(Axis axis) {
  const bool controls = axis == Axis::Horizontal ? controlsWidth_ : controlsHeight_;
  const float room = Of(GetRect().Size(), axis) - PaddingOf(axis);
  const std::vector<Child> children = Measured(axis);

  if (axis != along_) {
    for (const auto& [rect, sizes] : children) {
      // Across the line a flexible child may fill the room, another one goes up to its preferred
      // size. With room 100, minimum 20 and preferred 60, the latter gets 60.
      const float most = controls && sizes.flexible > 0 ? room : sizes.preferred;
      // The inner maximum keeps the upper bound from falling below the lower one, which std::clamp
      // does not allow. A minimum above the room wins, and the child sticks out.
      const float size = std::clamp(room, sizes.min, std::max(sizes.min, most));
      PlaceChild(*rect, axis, PaddingBefore(axis) + (room - size) * AnchorFraction(axis),
                 controls ? size : -1);
    }
    return;
  }

  // Short of room, children shrink from the preferred size towards the minimum; with room to spare, they
  // share it as they are flexible.
  const LayoutSizes sum = Sum(children, axis);
  // The sums contain the padding, so it is added to the room again before they are compared.
  const float whole = room + PaddingOf(axis), spare = whole - sum.preferred;
  const float wished = sum.preferred - sum.min;
  // With 150 to give, a minimum of 100 and a preferred 200, growth is 0.5, and a child between 40
  // and 80 gets 60. If both sums are equal, 1 avoids a division by zero.
  const float growth = wished > 0 ? Clamp01((whole - sum.min) / wished) : 1;
  // A spare 60 among children with flexibilities 1 and 2 makes 20 for each unit, so they gain 20
  // and 40.
  const float each = spare > 0 && sum.flexible > 0 ? spare / sum.flexible : 0;
  float at = PaddingBefore(axis);
  // Nobody takes the spare room, so the anchor moves the whole line within it.
  if (spare > 0 && sum.flexible <= 0) at += spare * AnchorFraction(axis);
  for (const auto& [rect, sizes] : children) {
    const float size = Lerp(sizes.min, sizes.preferred, growth) + sizes.flexible * each;
    if (controls) {
      PlaceChild(*rect, axis, at, size);
    } else {
      // The child is anchored within its slot: one 50 wide in a slot of 80, with a fraction of
      // 0.5, starts 15 further on.
      PlaceChild(*rect, axis, at + (size - sizes.preferred) * AnchorFraction(axis));
    }
    at += size + spacing_;
  }
}

// ---------------------------------------------------------------- grids

float GridGroup::Length(Axis axis, int cells) const {
  // Counts a spacing with each cell and takes one off again: three cells of 100 with spacing 10
  // make 320, plus the padding.
  return float(cells) * (Of(cellSize_, axis) + Of(spacing_, axis)) - Of(spacing_, axis) + PaddingOf(axis);
}

static int CeilOf(int count, int by) {
  // Rounds up: 7 children by 3 need 3 lines. No children still make one line, and by must be above
  // 0.
  return std::max(1, (count + by - 1) / by);
}

// A fixed number of columns or rows shrinks to the number of children: 3 children under a limit of
// 5 columns make 3 columns, so the anchor aligns what is really there.
GridGroup::Shape GridGroup::ShapeFor(int count) const {
  if (constraint_ == Constraint::Columns)
    return {std::min(constraintCount_, std::max(count, 1)), CeilOf(count, constraintCount_)};
  if (constraint_ == Constraint::Rows)
    return {CeilOf(count, constraintCount_), std::min(constraintCount_, std::max(count, 1))};
  const auto fitting = [&](Axis axis) {
    const float step = Of(cellSize_, axis) + Of(spacing_, axis);
    // The last cell needs no spacing after it, so one is added to the room: 320 holds three cells
    // of 100 with spacing 10, as 330 / 110 is 3. The small extra keeps rounding from losing a cell
    // that just fits.
    const float room = Of(GetRect().Size(), axis) - PaddingOf(axis) + Of(spacing_, axis) + 0.001f;
    // Limited before the cast, since a float beyond the range of int has no defined result. A step
    // of 0 or below would fit endlessly many, so all children go into one line.
    return step > 0 ? static_cast<int>(std::fmin(std::fmax(room / step, 1), 1e6f)) : std::max(count, 1);
  };
  if (startAxis_ == Axis::Horizontal) {
    const int columns = std::min(fitting(Axis::Horizontal), std::max(count, 1));
    return {columns, CeilOf(count, columns)};
  }
  const int rows = std::min(fitting(Axis::Vertical), std::max(count, 1));
  return {CeilOf(count, rows), rows};
}

// A free grid prefers as many columns as the root of the count, rounded up: 4 for 10 children. Its
// height follows from ShapeFor, and so from the size the rectangle has at that moment.
LayoutSizes GridGroup::SizesAlong(Axis axis) const {
  const int count = static_cast<int>(Arranged().size());
  // A free grid can be as narrow as one column, and likes to be square.
  if (axis == Axis::Horizontal && constraint_ == Constraint::Flexible)
    return {Length(axis, 1), Length(axis, static_cast<int>(std::ceil(std::sqrt(float(std::max(count, 1)))))),
            -1};
  // ShapeFor would give an empty grid one cell; here it shrinks to its padding.
  if (count == 0) return {PaddingOf(axis), PaddingOf(axis), -1};
  const Shape shape = ShapeFor(count);
  const float length = Length(axis, axis == Axis::Horizontal ? shape.columns : shape.rows);
  return {length, length, -1};
}

void GridGroup::Arrange(Axis axis) {
  const std::vector<RectTransform*> children = Arranged();
  const Shape shape = ShapeFor(static_cast<int>(children.size()));
  const int cells = axis == Axis::Horizontal ? shape.columns : shape.rows;
  // Negative if the cells need more than there is; the anchor then decides on which side they
  // stick out.
  const float spare = Of(GetRect().Size(), axis) - Length(axis, cells);
  const float start = PaddingBefore(axis) + spare * AnchorFraction(axis);
  for (int i = 0; i < static_cast<int>(children.size()); ++i) {
    const int along = startAxis_ == Axis::Horizontal ? shape.columns : shape.rows;
    // The remainder counts within a line and the quotient counts the lines: with 3 columns filled
    // row by row, child 4 lands in column 1 and row 1, counted from 0.
    const int place = axis == startAxis_ ? i % along : i / along;
    PlaceChild(*children[i], axis, start + float(place) * (Of(cellSize_, axis) + Of(spacing_, axis)),
               Of(cellSize_, axis));
  }
}

// ---------------------------------------------------------------- descriptions

void Describe(Class<LayoutGroup>& type) {
  using enum Axis;
  type.Base<UiPart>()
      .Scriptable()
      .Enum<Horizontal, Vertical>()
      .Field<&LayoutGroup::Padding, &LayoutGroup::SetPadding>()
      .Field<&LayoutGroup::ChildAnchor, &LayoutGroup::SetChildAnchor>();
}
void Describe(Class<LineGroup>& type) {
  // The direction is no field here, as the constructors of the row and the column fix it.
  type.Base<LayoutGroup>()
      .Scriptable()
      .Field<&LineGroup::Spacing, &LineGroup::SetSpacing>()
      .Field<&LineGroup::ControlsWidth, &LineGroup::SetControlsWidth>()
      .Field<&LineGroup::ControlsHeight, &LineGroup::SetControlsHeight>()
      .Field<&LineGroup::ExpandsWidth, &LineGroup::SetExpandsWidth>()
      .Field<&LineGroup::ExpandsHeight, &LineGroup::SetExpandsHeight>();
}
void Describe(Class<HorizontalGroup>& type) {
  type.Base<LineGroup>().Scriptable();
}
void Describe(Class<VerticalGroup>& type) {
  type.Base<LineGroup>().Scriptable();
}
void Describe(Class<GridGroup>& type) {
  using enum GridGroup::Constraint;
  type.Base<LayoutGroup>()
      .Scriptable()
      .Enum<Flexible, Columns, Rows>()
      .Field<&GridGroup::CellSize, &GridGroup::SetCellSize>()
      .Field<&GridGroup::Spacing, &GridGroup::SetSpacing>()
      .Field<&GridGroup::GetConstraint, &GridGroup::SetConstraint>("Constraint")
      .Field<&GridGroup::ConstraintCount, &GridGroup::SetConstraintCount>()
      .Field<&GridGroup::StartAxis, &GridGroup::SetStartAxis>();
}

}  // namespace engine
