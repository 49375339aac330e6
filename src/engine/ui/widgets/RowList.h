#pragma once

#include <deque>
#include <string>

#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/LayoutPart.h"
#include "engine/ui/widgets/ScrollView.h"

namespace engine {

// Gives rows by the name of their template and takes them back: the program's pool of interface parts.
struct RowSource {
  virtual ~RowSource() = default;
  virtual SceneObject* Take(const std::string& templateName, Transform* parent) = 0;
  virtual void GiveBack(SceneObject* row) = 0;
};

// A list that has objects only for the rows in its view. The content's layout group arranges them; with a
// grid, a line holds several. Its own position runs from 0, the first row at the start of the view, to 1, the
// last one in view.
class RowList : public ScrollView, public PointerDownHandler {
 public:
  RowList() { SetScrollsHorizontally(false); }

  static void SetSource(RowSource* source);
  static bool shiftOff;  // kept for scripts

  WidgetEvent<SceneObject*> Added;       // a row came
  WidgetEvent<SceneObject*, int> Bound;  // it must show this index now
  WidgetEvent<SceneObject*> Removed;     // a row is removed; its creator may recycle it here
  WidgetEvent<> Touched;
  // At this position. Turns of the wheel count as one drag until it rests for a moment.
  WidgetEvent<float> DragBegan, DragEnded;

  Axis Direction() const { return axis_; }
  void SetDirection(Axis axis);

  // Both take effect with the next Refresh.
  int Count() const { return count_; }
  void SetCount(int count) { count_ = count < 0 ? 0 : count; }
  // Rows are made by the callback, or else from the template.
  const std::string& TemplateName() const { return templateName_; }
  void SetTemplateName(const std::string& name) { templateName_ = name; }
  void SetCreator(Callback<SceneObject*(int)> creator) { creator_ = std::move(creator); }

  // These three take effect with the next frame when a row's own events call them.

  // Binds every row in view again and adds those that are missing. The binder may put another object in a
  // row's place.
  void Refresh();
  // The same, with this row at the start of the view.
  void RefreshFrom(int index);
  // Gives every row back; nothing shows until the next Refresh.
  void Clear();
  // Refreshes after the rows in view have moved on by so many indices. The last of them stays in its place.
  void RefreshMoved(int by);

  // While it has fewer rows and the last one is in place, none is taken off at the start.
  int MinimumRows() const { return minimumRows_; }
  void SetMinimumRows(int rows) { minimumRows_ = rows; }

  // The objects of the rows in view, from the first index on.
  const std::deque<Ref<SceneObject>>& Rows() const { return rows_; }
  int FirstIndex() const { return first_; }

  bool ShowsStart() const;  // whether the view has reached the first row
  bool ShowsEnd() const;    // the last one
  float ListPosition() const { return axis_ == Axis::Vertical ? 1 - Position().y : Position().x; }
  void SetListPosition(float position);

  void OnPointerDown(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnWheel(PointerEvent& event) override;

 protected:
  Rect ContentArea() const override;  // as if every row were there
  void MoveContent(Vector2 by) override;
  void OnLateStep() override;

 private:
  friend void Describe(Class<RowList>& type);

  // An area's ends along the list, counted from the start of the view onwards.
  struct Span {
    float start = 0, end = 0;
  };
  Span SpanOf(const Rect& area) const;
  Span Present() const { return SpanOf(ScrollView::ContentArea()); }
  float ViewLength() const;
  void Shift(float onwards);

  int RowsPerLine() const;
  float LineLength() const;  // with the gap behind it
  void Fill();
  bool AddLine(bool atStart);
  void RemoveLine(bool atStart);
  Ref<SceneObject> Make(int index, bool atStart);
  Ref<SceneObject> Bind(SceneObject& row, int index);
  void GiveBack(const Ref<SceneObject>& row);
  void FitContent(bool keepsStart);
  void Jump(float offset);

  Axis axis_ = Axis::Vertical;
  int count_ = 0, first_ = 0, minimumRows_ = 0;
  bool isShown_ = false;
  bool isFilling_ = false;  // rows come and go
  bool clearsLater_ = false, refreshesLater_ = false;
  bool keepsEnd_ = false;  // by the next Refresh
  int startsLater_ = 0;
  float wheelPause_ = 0;  // until its turns count as ended
  std::deque<Ref<SceneObject>> rows_;
  std::string templateName_;
  Callback<SceneObject*(int)> creator_;
};

}  // namespace engine
