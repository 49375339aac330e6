/*
 * Checks the helpers that fit grids, rows, columns and plain rectangles to their children, that
 * scroll a list to one child, and that turn grid indexes and widgets into coordinates. The tests
 * build real widgets under the canvas of HelperStage and compare the results with sums that can be
 * done by hand. Sizes and settings carry over from one step to the next within a test, so the
 * order of the steps matters.
 */
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/ui/layout/Fitters.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/widgets/ScrollView.h"
#include "ui/HelperStage.h"

namespace {

using engine::GridGroup;
using engine::RectTransform;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using testing::ElementsAre;
using H = UI_Helper;

struct HelperLayoutTest : HelperStage {
  static RectTransform& Child(engine::Transform& parent, Vector2 size = {100, 80}) {
    RectTransform& child = *SceneObject::NewRect("child", &parent).GetRect();
    child.SetSizeDelta(size);
    return child;
  }
};

TEST_F(HelperLayoutTest, SizesGrids) {
  GridGroup& grid = Widget<GridGroup>("grid");
  RectTransform& rect = grid.GetRect();
  grid.SetCellSize({100, 80});
  grid.SetSpacing({20, 10});
  // In the sums below 3 + 4 = 7 goes into the width and 5 + 5 = 10 into the height.
  grid.SetPadding({3, 5, 4, 5});
  rect.SetSizeDelta({300, 170});
  rect.SetAnchoredPosition({7, 7});
  // Seven cells at a width of 300 make three columns and three rows: 3 * 80 + 2 * 10 + 10 = 270.
  // The width stays, while the y position goes to 0.
  H::ResetGridSize(&grid, false, 7, 0);
  EXPECT_EQ(rect.SizeDelta(), (Vector2{300, 270}));
  EXPECT_EQ(rect.AnchoredPosition(), (Vector2{7, 0}));
  rect.SetSizeDelta({300, 170});
  // Now the height of 170 gives two rows, so seven cells need four columns. The last argument, 2,
  // is added on top.
  H::ResetGridSize(&grid, true, 7, 2);
  EXPECT_EQ(rect.SizeDelta(), (Vector2{4 * 100 + 3 * 20 + 7 + 2, 170}));
  rect.SetSizeDelta({0, 0});
  H::ResetGridSize(&grid, false, 2, 0);
  EXPECT_EQ(rect.SizeDelta().y, 180) << "a narrow one has a column all the same";

  for (int i = 0; i < 10; ++i) Child(rect);
  rect.Children()[0]->Owner()->SetActive(false);
  rect.SetSizeDelta({300, 0});
  // Without a count the active children are taken, nine of ten here. Three rows of three give 270
  // again; the hidden one would have added a fourth row.
  H::ResetGridSize(&grid, false);
  EXPECT_EQ(rect.SizeDelta().y, 270);

  // By the constraint. A side that stretches with the parent keeps doing so.
  struct Case {
    GridGroup::Constraint constraint;
    Vector2 size;
  };
  // Nine cells, count 4. Columns makes 4 by 3, Rows makes 3 by 4: 3 * 100 + 2 * 20 + 7 = 347 wide,
  // 4 * 80 + 3 * 10 + 10 = 360 high. Flexible ignores the count: three columns would need 347, so
  // 300 holds two, and five rows follow.
  for (const Case& each :
       {Case{GridGroup::Constraint::Columns, {467, 270}}, Case{GridGroup::Constraint::Rows, {347, 360}},
        Case{GridGroup::Constraint::Flexible, {227, 450}}}) {
    grid.SetConstraint(each.constraint);
    grid.SetConstraintCount(4);
    rect.SetSizeDelta({300, 100});
    H::ResetGridLayoutSize(&grid);
    EXPECT_EQ(rect.SizeDelta(), each.size);
  }
  rect.SetAnchorMin({0, 0.5f});
  rect.SetAnchorMax({1, 0.5f});
  H::ResetGridLayoutSize(&grid, true, false);
  EXPECT_EQ(rect.SizeDelta(), (Vector2{0, 450}));

  // With cells of no size the three calls leave the rectangle alone, and between them they log one
  // message.
  grid.SetCellSize({0, 0});
  H::ResetGridSize(&grid, true, 5, 0);
  H::ResetGridSize(&grid, false, 5, 0);
  H::ResetGridLayoutSize(&grid);
  EXPECT_EQ(rect.SizeDelta(), (Vector2{0, 450}));
  EXPECT_THAT(log, ElementsAre("targetGrid.cellSize.x or .y should not be 0!"));
}

TEST_F(HelperLayoutTest, SizesRowsAndColumns) {
  auto& column = Widget<engine::VerticalGroup>("column");
  auto& row = Widget<engine::HorizontalGroup>("row");
  // Overwritten in the inner loop, so it ends up holding the child of size 70 of the column and of
  // the row.
  RectTransform* last[2];
  int next = 0;
  for (engine::LineGroup* line :
       {static_cast<engine::LineGroup*>(&column), static_cast<engine::LineGroup*>(&row)}) {
    line->SetSpacing(10);
    for (const float size : {50.0f, 60.0f, 70.0f}) last[next] = &Child(line->GetRect(), {size, size});
    ++next;
  }
  column.GetRect().SetLocalPosition({5, 5, 0});
  H::ResetVerticalLayoutSize(&column, true);
  H::ResetHorizontalLayoutSize(&row, false);
  EXPECT_EQ(column.GetRect().SizeDelta(), (Vector2{100, 200}));
  EXPECT_EQ(column.GetRect().LocalPosition(), (Vector3{5, 0, 0}));
  EXPECT_EQ(row.GetRect().SizeDelta(), (Vector2{200, 100}));
  last[0]->Owner()->SetActive(false);
  // 50 + 60 and two gaps of 10 make 130: the hidden child gives up its size but not its gap.
  H::ResetVerticalLayoutSize(&column, false);
  EXPECT_EQ(column.GetRect().SizeDelta().y, 130);
  H::ResetVerticalLayoutSize(nullptr, true);
}

TEST_F(HelperLayoutTest, SizesOtherRectangles) {
  RectTransform& outer = Child(canvas.GetTransform(), {10, 10});
  RectTransform& inner = Child(outer, {60, 40});
  inner.SetAnchorMin({0, 1});
  inner.SetAnchorMax({0, 1});
  // With anchor and pivot in the top left corner, outer must reach 5 + 60 = 65 to the right and 3
  // + 40 = 43 down.
  inner.SetPivot({0, 1});
  inner.SetAnchoredPosition({5, -3});
  H::ResetRectTransformSize(&outer, true, true);
  EXPECT_EQ(outer.SizeDelta(), (Vector2{65, 43}));
  // The parent gets the child's size plus 8, whatever the child's offset. A call changes one side,
  // and null stands for the child's own parent.
  H::ResetParentSizeByChild(inner.Owner(), 8, true, nullptr);
  H::ResetParentSizeByChild(inner.Owner(), 8, false, outer.Owner());
  EXPECT_EQ(outer.Size(), (Vector2{68, 48}));
}

TEST_F(HelperLayoutTest, ScrollsToChildren) {
  auto& view = Widget<engine::ScrollView>("view");
  view.GetRect().SetSizeDelta({100, 100});
  RectTransform& viewport = *SceneObject::NewRect("Viewport", &view.GetTransform()).GetRect();
  auto& column = Widget<engine::VerticalGroup>("content", &viewport);
  RectTransform& content = column.GetRect();
  view.SetContent(&content);
  RectTransform* children[5];
  for (RectTransform*& child : children) child = &Child(content, {100, 60});
  column.SetSpacing(10);
  view.SetVelocity({0, 500});
  H::ResetVerticalLayoutSize(&column, true);  // 340
  EXPECT_EQ(view.Velocity(), Vector2()) << "it doesn't glide on from there";
  // Scrolls to a child and returns the content's y. A child and its gap take 70, so child 2 is at
  // 140, and 99 stops at the end, 340 - 100 = 240.
  const auto heightAt = [&](int index) {
    view.SetVelocity({0, 500});
    H::SetVerticalLayoutPos(&column, index);
    EXPECT_EQ(view.Velocity(), Vector2());
    return content.LocalPosition().y;
  };
  EXPECT_EQ(heightAt(0), 0);
  EXPECT_EQ(heightAt(2), 140);
  EXPECT_EQ(heightAt(99), 240);
  content.SetHeight(50);
  EXPECT_EQ(heightAt(3), 0) << "all of it is seen";

  content.SetHeight(340);
  engine::Ui::Layout();
  view.SetPosition({0, 1});
  H::CenterOnItem(&view, children[2]);
  // The move takes time, so four seconds are played. The third of five children is the middle one,
  // hence 0.5.
  for (int i = 0; i < 40; ++i) app.Step(0.1f);
  EXPECT_NEAR(view.VerticalPosition(), 0.5f, 0.01f);
  EXPECT_NEAR(H::GetWidgetWorldPoint(children[2]).y, H::GetWidgetWorldPoint(&viewport).y, 1);
  EXPECT_TRUE(std::isfinite(content.LocalPosition().x)) << "there is nothing to scroll along that axis";

  const engine::Screen screen{engine::Screen::Kind::None, 800, 600};
  engine::Input input;
  H::CenterOnItem(&view, children[0]);
  input.Press({});
  app.Step(0.1f);
  engine::PointerEvent press;
  view.OnPossibleDrag(press);
  app.Step(0.1f);
  const float position = view.VerticalPosition();
  app.Step(1);
  EXPECT_EQ(view.VerticalPosition(), position) << "the player has it now";
}

TEST_F(HelperLayoutTest, FindsPlaces) {
  const engine::Screen screen{engine::Screen::Kind::None, 800, 600};
  // Three to a row puts index 5 at column 5 % 3 = 2, row 5 / 3 = 1. With false it fills columns of
  // two: column 5 / 2 = 2, row 5 % 2 = 1, the same spot.
  EXPECT_EQ(H::GetItemPosition(true, 5, 3, 0, {}, {10, 20}), (Vector3{20, 20, 0}));
  EXPECT_EQ(H::GetItemPosition(false, 5, 3, 2, {}, {10, 20}), (Vector3{20, 20, 0}));
  EXPECT_EQ(H::GetItemPosition(true, 2, 0, 0, {}, {10, 20}), (Vector3{0, 40, 0}))
      << "rows of none are of one";

  RectTransform& widget = Child(canvas.GetTransform(), {40, 20});
  widget.SetPivot({0, 0});
  const Vector3 middle = H::GetWidgetWorldPoint(&widget);
  EXPECT_EQ(middle, widget.Position() + Vector3(20, 10, 0));
  EXPECT_EQ(H::GetWorldPointInWidget(&widget, middle), (Vector3{20, 10, 0}));
  EXPECT_EQ(H::RectTransformToScreenSpace(&widget).Size(), (Vector2{40, 20}));

  EXPECT_EQ(H::GetScreenCoordinates(&widget), engine::Rect());
  auto& camera = SceneObject::New("2DUICamera").Add<engine::Camera>();
  camera.SetOrthographic(true);
  camera.SetOrthographicSize(300);  // a pixel is a unit
  camera.GetTransform().SetPosition({0, 0, -10});
  EXPECT_EQ(H::Camera2D(), &camera);
  const engine::Rect area = H::GetScreenCoordinates(&widget);
  EXPECT_NEAR(area.width, 40, 0.01f);
  EXPECT_NEAR(area.height, 20, 0.01f);
  // The camera stands at x 0, which falls on the middle of 800 pixels.
  EXPECT_NEAR(area.x, 400 + widget.Position().x, 0.01f);
}

}  // namespace
