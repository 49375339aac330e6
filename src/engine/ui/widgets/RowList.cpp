#include "engine/ui/widgets/RowList.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/ui/layout/LayoutGroups.h"

namespace engine {

static RowSource* source = nullptr;

void RowList::SetSource(RowSource* rows) {
  source = rows;
}
bool RowList::shiftOff = false;

void RowList::SetDirection(Axis axis) {
  axis_ = axis;
  SetScrollsHorizontally(axis == Axis::Horizontal);
  SetScrollsVertically(axis == Axis::Vertical);
}

// ---------------------------------------------------------------- lengths

RowList::Span RowList::SpanOf(const Rect& area) const {
  const Rect view = ViewArea();
  if (axis_ == Axis::Vertical) return {view.Top() - area.Top(), view.Top() - area.Bottom()};
  return {area.Left() - view.Left(), area.Right() - view.Left()};
}
float RowList::ViewLength() const {
  return axis_ == Axis::Vertical ? ViewArea().height : ViewArea().width;
}
void RowList::Shift(float onwards) {
  ScrollView::MoveContent(axis_ == Axis::Vertical ? Vector2{0, -onwards} : Vector2{onwards, 0});
}

int RowList::RowsPerLine() const {
  const Ref<GridGroup> grid = Content() ? Content()->Get<GridGroup>() : nullptr;
  if (!grid) return 1;
  const GridGroup::Shape shape = grid->ShapeFor(count_);
  return axis_ == Axis::Vertical ? shape.columns : shape.rows;
}

float RowList::LineLength() const {
  if (rows_.empty()) return 0;
  float gap = 0, padding = 0;
  if (const Ref<LayoutGroup> group = Content()->Get<LayoutGroup>()) {
    const Vector4& sides = group->Padding();
    padding = axis_ == Axis::Vertical ? sides.y + sides.w : sides.x + sides.z;
  }
  if (const Ref<LineGroup> line = Content()->Get<LineGroup>()) gap = line->Spacing();
  if (const Ref<GridGroup> grid = Content()->Get<GridGroup>())
    gap = axis_ == Axis::Vertical ? grid->Spacing().y : grid->Spacing().x;
  const int perLine = RowsPerLine();
  const auto lines = static_cast<float>((static_cast<int>(rows_.size()) + perLine - 1) / perLine);
  const Span present = Present();
  return std::max(0.0f, (present.end - present.start - padding + gap) / lines);
}

Rect RowList::ContentArea() const {
  Rect area = ScrollView::ContentArea();
  if (rows_.empty()) return area;
  const int perLine = RowsPerLine(), after = count_ - first_ - static_cast<int>(rows_.size());
  const float length = LineLength();
  const float before = float(first_ / perLine) * length;
  const float behind = float((std::max(0, after) + perLine - 1) / perLine) * length;
  if (axis_ == Axis::Vertical) {
    area.y -= behind;
    area.height += before + behind;
  } else {
    area.x -= before;
    area.width += before + behind;
  }
  return area;
}

bool RowList::ShowsStart() const {
  return first_ == 0 && Present().start >= -1;
}
bool RowList::ShowsEnd() const {
  return first_ + static_cast<int>(rows_.size()) >= count_ && Present().end <= ViewLength() + 1;
}

void RowList::SetListPosition(float position) {
  // Rows that come into view may be of other sizes than was thought.
  for (int attempt = 0; attempt < 5 && std::abs(ListPosition() - position) > 1e-5f; ++attempt)
    SetPosition(axis_ == Axis::Vertical ? Vector2{Position().x, 1 - position}
                                        : Vector2{position, Position().y});
}

// ---------------------------------------------------------------- rows come and go

// What the listeners of rows do wrong, or to the list, must not leave it half-way.

void RowList::Refresh() {
  refreshesLater_ = isFilling_;
  if (isFilling_ || !Content()) return;
  isShown_ = isFilling_ = true;
  if (!Content()->Get<LayoutGroup>()) {
    LineGroup* group = axis_ == Axis::Vertical
                           ? static_cast<LineGroup*>(&Content()->Owner()->Add<VerticalGroup>())
                           : &Content()->Owner()->Add<HorizontalGroup>();
    group->SetExpandsWidth(false);
    group->SetExpandsHeight(false);
  }
  while (!rows_.empty() && first_ + static_cast<int>(rows_.size()) > count_) {
    GiveBack(rows_.back());
    rows_.pop_back();
  }
  if (rows_.empty()) {
    const int perLine = RowsPerLine();
    first_ = std::clamp(first_, 0, std::max(0, count_ - 1)) / perLine * perLine;
    FitContent(true);
    Shift(-Present().start);
  }
  for (size_t i = 0; i < rows_.size(); ++i)
    if (rows_[i]) rows_[i] = Bind(*rows_[i], first_ + static_cast<int>(i));
  FitContent(!std::exchange(keepsEnd_, false));
  isFilling_ = false;
  Fill();
  // Fewer rows than before may leave the view beyond the end; it doesn't glide back from there.
  for (int attempt = 0; attempt < 3 && !IsDragged() && Overrun() != Vector2(); ++attempt)
    MoveContent(Overrun());
}

void RowList::RefreshFrom(int index) {
  Clear();
  (isFilling_ ? startsLater_ : first_) = index;
  Refresh();
}

void RowList::RefreshMoved(int by) {
  first_ = static_cast<int>(std::clamp<int64_t>(int64_t{first_} + by, 0, INT32_MAX));
  keepsEnd_ = by != 0;
  Refresh();
}

void RowList::Clear() {
  refreshesLater_ = false;
  clearsLater_ = isFilling_;
  startsLater_ = 0;
  if (isFilling_) return;
  isFilling_ = true;
  for (const Ref<SceneObject>& row : std::exchange(rows_, {})) GiveBack(row);
  SetVelocity({});  // or it would glide on from where it begins anew
  first_ = 0;
  isShown_ = isFilling_ = false;
}

Ref<SceneObject> RowList::Make(int index, bool atStart) {
  SceneObject* made = nullptr;
  Guarded(*this, [&] {
    made = creator_ ? creator_(index) : source ? source->Take(templateName_, Content()) : nullptr;
  });
  if (!made) {
    Log::Error("No row could be made for " + Label());
    return {};
  }
  Ref<SceneObject> row = made;
  if (row->GetTransform().Parent() != Content()) row->GetTransform().SetParent(Content(), false);
  if (atStart)
    row->GetTransform().MakeFirst();
  else
    row->GetTransform().MakeLast();
  row->SetActive(true);
  Guarded(*this, [&] { Added.Raise(row); });
  return row ? Bind(*row, index) : row;
}

Ref<SceneObject> RowList::Bind(SceneObject& row, int index) {
  const Ref<SceneObject> bound = &row;
  const int place = row.GetTransform().SiblingIndex();
  Guarded(*this, [&] { Bound.Raise(&row, index); });
  if (!bound || bound->GetTransform().Parent() != Content()) {
    const Transform* other = Content() ? Content()->ChildAt(place) : nullptr;
    return other ? other->Owner() : nullptr;
  }
  return bound;
}

void RowList::GiveBack(const Ref<SceneObject>& row) {
  if (!row) return;
  Guarded(*this, [&] { Removed.Raise(row); });
  if (!row || row->GetTransform().Parent() != Content()) return;  // somebody took it
  row->SetActive(false);
  if (!creator_ && source)
    source->GiveBack(row);
  else
    Destroy(row);
}

// Sizes the content after its rows; one end of it stays where it is.
void RowList::FitContent(bool keepsStart) {
  if (!Content()) return;  // a listener closed the list
  const Span before = Present();
  for (const Ref<SceneObject>& row : rows_)
    if (row && row->GetRect()) LayoutNow(*row->GetRect());
  const float length = SizesOf(*Content(), axis_).preferred;
  axis_ == Axis::Vertical ? Content()->SetHeight(length) : Content()->SetWidth(length);
  LayoutNow(*Content());
  const Span after = Present();
  Shift(keepsStart ? before.start - after.start : before.end - after.end);
}

bool RowList::AddLine(bool atStart) {
  const int perLine = RowsPerLine();
  const int from = atStart ? std::max(0, first_ - perLine) : first_ + static_cast<int>(rows_.size());
  const int to = atStart ? first_ : std::min(count_, from / perLine * perLine + perLine);
  std::vector<Ref<SceneObject>> line;
  for (int i = 0; i < to - from; ++i) {
    const Ref<SceneObject> row = Make(atStart ? to - 1 - i : from + i, atStart);
    if (!row) {
      for (const Ref<SceneObject>& made : line) GiveBack(made);
      isShown_ = false;  // or it would fail anew in every frame
      return false;
    }
    line.push_back(row);
  }
  for (const Ref<SceneObject>& row : line) atStart ? rows_.push_front(row) : rows_.push_back(row);
  if (atStart) first_ = from;
  const Span before = Present();
  FitContent(!atStart);
  const Span after = Present();
  return after.end - after.start > before.end - before.start;  // rows without a length would never fill it
}

void RowList::RemoveLine(bool atStart) {
  const int perLine = RowsPerLine(), count = static_cast<int>(rows_.size());
  const int last = (count - 1) / perLine * perLine;
  for (int i = atStart ? std::min(perLine, count) : count - last; i > 0; --i) {
    const Ref<SceneObject> row = atStart ? rows_.front() : rows_.back();
    atStart ? rows_.pop_front() : rows_.pop_back();
    if (atStart) ++first_;
    GiveBack(row);
  }
  FitContent(!atStart);
}

void RowList::Fill() {
  if (isFilling_ || !isShown_ || !Content()) return;
  isFilling_ = true;
  const float view = ViewLength();
  const auto spanOf = [&](const Ref<SceneObject>& row) {
    const Vector3 low = View().ToLocal(row->GetRect()->Corners()[0]),
                  high = View().ToLocal(row->GetRect()->Corners()[2]);
    return SpanOf({low.x, low.y, high.x - low.x, high.y - low.y});
  };
  while (first_ + static_cast<int>(rows_.size()) < count_ && Present().end < view && AddLine(false)) {
  }
  while (first_ > 0 && Present().start > 0 && AddLine(true)) {
  }
  const auto isLastInPlace = [&] { return first_ + static_cast<int>(rows_.size()) == count_; };
  const auto perLine = static_cast<size_t>(RowsPerLine());
  while (rows_.size() > perLine && rows_.front() && spanOf(rows_.front()).end <= 0 &&
         !(static_cast<int>(rows_.size()) < minimumRows_ && isLastInPlace()))
    RemoveLine(true);
  while (rows_.size() > perLine && rows_.back() && spanOf(rows_.back()).start >= view) RemoveLine(false);
  isFilling_ = false;
}

// ---------------------------------------------------------------- movement

void RowList::MoveContent(Vector2 by) {
  const float onwards = axis_ == Axis::Vertical ? by.y : -by.x;
  if (!isFilling_ && !rows_.empty() && std::abs(onwards) > 2 * ViewLength())
    Jump(onwards - SpanOf(ContentArea()).start);
  else
    ScrollView::MoveContent(by);
  Fill();
}

// Shows what lies so far from the list's start, without making the rows on the way there.
void RowList::Jump(float offset) {
  const float length = LineLength();
  if (length <= 0) return;
  const int perLine = RowsPerLine(), lastLine = (count_ - 1) / perLine;
  const int line = std::clamp(static_cast<int>(offset / length), 0, lastLine);
  isFilling_ = true;
  for (const Ref<SceneObject>& row : std::exchange(rows_, {})) GiveBack(row);
  first_ = line * perLine;
  AddLine(false);
  Shift(float(line) * length - offset - Present().start);
  isFilling_ = false;
}

void RowList::OnLateStep() {
  const bool refreshes = refreshesLater_;
  if (clearsLater_) {
    const int start = startsLater_;
    Clear();
    first_ = start;
  }
  if (refreshes) Refresh();
  Fill();
  ScrollView::OnLateStep();
  if (wheelPause_ > 0 && (wheelPause_ -= Clock::UnscaledDelta()) <= 0) DragEnded.Raise(ListPosition());
}

void RowList::OnPointerDown(PointerEvent&) {
  Touched.Raise();
}
void RowList::OnBeginDrag(PointerEvent& event) {
  ScrollView::OnBeginDrag(event);
  DragBegan.Raise(ListPosition());
}
void RowList::OnEndDrag(PointerEvent& event) {
  ScrollView::OnEndDrag(event);
  DragEnded.Raise(ListPosition());
}
void RowList::OnWheel(PointerEvent& event) {
  constexpr float pause = 0.2f;
  if (std::exchange(wheelPause_, pause) <= 0) DragBegan.Raise(ListPosition());
  ScrollView::OnWheel(event);
}

void Describe(Class<RowList>& type) {
  using R = RowList;
  type.Base<ScrollView>()
      .Scriptable()
      .Field<&R::Direction, &R::SetDirection>()
      .Field<&R::templateName_>("TemplateName")
      .Field<&R::minimumRows_>("MinimumRows")
      .Field<&R::Added>()
      .Field<&R::Bound>()
      .Field<&R::Removed>()
      .Field<&R::Touched>()
      .Field<&R::DragBegan>()
      .Field<&R::DragEnded>()
      .Property<&R::Count, &R::SetCount>()
      .Property<&R::FirstIndex>()
      .Property<[](const R& list) {
        return std::vector<Ref<SceneObject>>(list.rows_.begin(), list.rows_.end());
      }>("Rows")
      .Property<&R::ListPosition, &R::SetListPosition>()
      .Static<&R::shiftOff>()
      .Method<&R::SetCreator>()
      .Method<&R::Refresh>()
      .Method<&R::RefreshFrom>()
      .Method<&R::RefreshMoved>()
      .Method<&R::Clear>();
}

}  // namespace engine
