#pragma once

#include <deque>
#include <functional>

#include "engine/ui/layout/LayoutPart.h"
#include "engine/ui/widgets/ScrollView.h"

namespace engine {

// Where rows come from by the name of a template, and where they go back to: the program's pool of user
// interface parts.
struct RowSource {
  virtual ~RowSource() = default;
  virtual SceneObject* Take(const std::string& templateName, Transform* parent) = 0;
  virtual void GiveBack(SceneObject* row) = 0;
};

// A list that keeps only the rows in and near its view, and uses them again while it scrolls. Its content
// holds them, usually with a layout group. Its position runs from 0, the first row at the start of the view,
// to 1, the last one in view.
class RowList : public ScrollView {
 public:
  static void SetSource(RowSource* source);
  // Kept for scripts.
  static bool shiftOff;

  WidgetEvent<SceneObject*> Added;       // a row came into being
  WidgetEvent<SceneObject*, int> Bound;  // it must show this index now
  WidgetEvent<SceneObject*> Removed;     // it leaves the list
  WidgetEvent<> Touched;
  WidgetEvent<float> DragBegan, DragEnded;  // with the position

  Axis Direction() const { return axis_; }
  void SetDirection(Axis axis) { axis_ = axis; }

  int Count() const { return count_; }
  void SetCount(int count);
  // Binds the rows that show, and makes the missing ones.
  void Refresh();
  // From this row on, at the start of the view.
  void RefreshFrom(int index);
  // Gives every row back.
  void Clear();

  // Rows are made by the callback, or else by the template's name.
  const std::string& TemplateName() const { return templateName_; }
  void SetTemplateName(std::string name) { templateName_ = std::move(name); }
  void SetCreator(std::function<SceneObject*(int index)> creator) { creator_ = std::move(creator); }
  // The binder may put another object in the row's place.
  void Replace(SceneObject* row, SceneObject* with);

  // While it has fewer rows and the last one is in place, none is taken off at the start.
  int MinimumRows() const { return minimumRows_; }
  void SetMinimumRows(int rows) { minimumRows_ = rows; }

  // The rows that exist, and the index of the first.
  const std::deque<Ref<SceneObject>>& Rows() const { return rows_; }
  int FirstIndex() const { return first_; }

  float ListPosition() const;
  void SetListPosition(float position);

  void OnBeginDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

 private:
  friend void Describe(Class<RowList>& type);

  Axis axis_ = Axis::Vertical;
  int count_ = 0;
  int first_ = 0;
  int minimumRows_ = 0;
  std::deque<Ref<SceneObject>> rows_;
  std::string templateName_;
  std::function<SceneObject*(int)> creator_;
};

}  // namespace engine
