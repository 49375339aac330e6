#include "engine/ui/Images.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/layout/Fitters.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/text/Text.h"

namespace engine {
namespace {

struct LayoutTest : UiTest {
  // Where it lies within the group, counted from its upper left corner.
  static Rect PlaceOf(const UiPart& part) {
    const auto* group = dynamic_cast<const RectTransform*>(part.GetTransform().Parent());
    const Vector3 corner = part.GetRect().Corners()[1], origin = group->Corners()[1];
    const Vector2 size = part.GetRect().Size();
    return {std::round(corner.x - origin.x), std::round(origin.y - corner.y), size.x, size.y};
  }
};

TEST_F(LayoutTest, ArrangesARow) {
  HorizontalGroup& group = Add<HorizontalGroup>({0, 0, 300, 100});
  group.SetSpacing(10);
  group.SetPadding({5, 0, 5, 0});
  group.SetExpandsWidth(false);
  group.SetExpandsHeight(false);
  Image& a = Add<Image>({0, 0, 40, 20}, &group.GetTransform());
  Image& b = Add<Image>({0, 0, 60, 30}, &group.GetTransform());
  Image& c = Add<Image>({0, 0, 50, 30}, &group.GetTransform());
  Step();
  EXPECT_EQ(PlaceOf(b), (Rect{55, 0, 60, 30}));
  EXPECT_EQ(PlaceOf(c), (Rect{125, 0, 50, 30}));

  a.Owner()->SetActive(false);  // takes no room
  group.SetChildAnchor(Anchor::MiddleRight);
  Step();
  EXPECT_EQ(PlaceOf(c), (Rect{245, 35, 50, 30}));
  EXPECT_EQ(PlaceOf(b), (Rect{175, 35, 60, 30}));
  c.GetTransform().MakeFirst();
  Step();
  EXPECT_EQ(PlaceOf(b).x, 235);

  // As a pool takes it and gives it again.
  b.GetTransform().SetParent(nullptr);
  b.GetRect().SetAnchoredPosition({});
  b.GetTransform().SetParent(&group.GetTransform(), false);
  Step();
  EXPECT_EQ(PlaceOf(b).x, 235);
}

TEST_F(LayoutTest, SharesTheRoom) {
  VerticalGroup& group = Add<VerticalGroup>({0, 0, 100, 200});
  group.SetControlsWidth(true);
  group.SetControlsHeight(true);
  group.SetExpandsHeight(false);
  const auto add = [&](float min, float preferred, float flexible) -> LayoutElement& {
    LayoutElement& element = Add<LayoutElement>({0, 0, 1, 1}, &group.GetTransform());
    element.SetMinHeight(min);
    element.SetPreferredHeight(preferred);
    element.SetFlexibleHeight(flexible);
    return element;
  };
  LayoutElement &a = add(20, 60, 0), &b = add(0, 40, 1), &c = add(0, 0, 3);
  Step();
  EXPECT_EQ(PlaceOf(a), (Rect{0, 0, 100, 60}));
  EXPECT_EQ(PlaceOf(b), (Rect{0, 60, 100, 65}));
  EXPECT_EQ(PlaceOf(c), (Rect{0, 125, 100, 75}));
  group.GetRect().SetHeight(60);  // half way between the least and the preferred
  Step();
  EXPECT_EQ(PlaceOf(a).height, 40);
  EXPECT_EQ(PlaceOf(b).height, 20);
  b.SetIsIgnored(true);
  Step();
  EXPECT_EQ(PlaceOf(a).height, 60);
}

TEST_F(LayoutTest, FillsAGrid) {
  GridGroup& grid = Add<GridGroup>({0, 0, 330, 100});
  grid.SetCellSize({100, 20});
  grid.SetSpacing({10, 5});
  std::vector<Image*> cells;
  for (int i = 0; i < 5; ++i) cells.push_back(&Add<Image>({0, 0, 1, 1}, &grid.GetTransform()));
  ContentFitter& fitter = grid.Owner()->Add<ContentFitter>();
  fitter.SetVertical(ContentFitter::Fit::Preferred);
  Step();
  EXPECT_EQ(PlaceOf(*cells[2]), (Rect{220, 0, 100, 20}));
  EXPECT_EQ(PlaceOf(*cells[4]), (Rect{110, 25, 100, 20}));
  EXPECT_EQ(grid.GetRect().Size().y, 45);
  grid.SetConstraint(GridGroup::Constraint::Columns);
  grid.SetConstraintCount(1);
  LayoutNow(grid.GetRect());  // at once
  EXPECT_EQ(PlaceOf(*cells[4]), (Rect{0, 100, 100, 20}));
  EXPECT_EQ(grid.GetRect().Size().y, 120);
}

TEST_F(LayoutTest, GrowsWithItsTextInTheSameFrame) {
  VerticalGroup& column = Add<VerticalGroup>({0, 0, 200, 10});
  column.SetControlsHeight(true);
  column.SetControlsWidth(true);
  column.SetExpandsHeight(false);
  column.Owner()->Add<ContentFitter>().SetVertical(ContentFitter::Fit::Preferred);
  Text& text = Add<Text>({0, 0, 1, 1}, &column.GetTransform());
  Image& below = Add<Image>({0, 0, 1, 1}, &column.GetTransform());
  below.Owner()->Add<LayoutElement>().SetPreferredHeight(10);
  text.SetContent("one line");
  Step();
  const float line = text.GetRect().Size().y;
  EXPECT_GT(line, 10);
  text.SetContent("this is a text that needs more than only one single line");
  Step();
  EXPECT_EQ(text.GetRect().Size().y, 2 * line);
  EXPECT_EQ(PlaceOf(below).y, 2 * line);
  EXPECT_EQ(column.GetRect().Size().y, 2 * line + 10);
}

TEST_F(LayoutTest, GivesTextsOtherHeightsAtAnotherScale) {
  VerticalGroup& column = Add<VerticalGroup>({0, 0, 110, 100});
  column.SetControlsWidth(true);
  column.SetControlsHeight(true);
  column.SetExpandsHeight(false);
  Text& text = Add<Text>({0, 0, 1, 1}, &column.GetTransform());
  text.SetContent("the letters of small sizes are wider");
  for (const float scale : {1.0f, 0.8f, 0.6f, 1.3f}) {  // as when the window gets another size
    canvas->SetScaleFactor(scale);
    Step();
    EXPECT_EQ(text.GetRect().Size().y, text.PreferredHeight()) << scale;
  }
}

TEST_F(LayoutTest, AsksEachPartOnlyAFewTimes) {
  struct Leaf : UiPart, LayoutPart {
    mutable int questions = 0;
    LayoutSizes SizesAlong(Axis) const override {
      ++questions;
      return {10, 10, 0};
    }
  };
  constexpr int depth = 12;
  Transform* parent = &canvas->GetTransform();
  for (int i = 0; i < depth; ++i) {
    VerticalGroup& group = Add<VerticalGroup>({0, 0, 100, 100}, parent);
    group.SetControlsHeight(true);
    parent = &group.GetTransform();
  }
  const Leaf& leaf = Add<Leaf>({0, 0, 1, 1}, parent);
  Step();
  EXPECT_LT(leaf.questions, 10 * depth);
}

TEST_F(LayoutTest, KeepsTheAspectWithinItsParent) {
  Image& frame = Add<Image>({0, 0, 200, 100});
  AspectFitter& fitter = Add<AspectFitter>({0, 0, 10, 10}, &frame.GetTransform());
  fitter.SetRatio(1);
  fitter.SetMode(AspectFitter::Mode::FitInParent);
  Step();
  EXPECT_EQ(fitter.GetRect().Size(), Vector2(100, 100));
  frame.GetRect().SetSizeDelta({50, 100});
  Step();
  EXPECT_EQ(fitter.GetRect().Size(), Vector2(50, 50));
  fitter.SetMode(AspectFitter::Mode::CoverParent);
  EXPECT_EQ(fitter.GetRect().Size(), Vector2(100, 100));
}

TEST_F(LayoutTest, ScalesWithTheScreen) {
  CanvasScaler& scaler = canvas->Owner()->Add<CanvasScaler>();
  scaler.SetReferenceSize({400, 100});
  Step();
  EXPECT_FLOAT_EQ(canvas->ScaleFactor(), 2);  // as wide
  EXPECT_EQ(canvas->GetRect().Size(), Vector2(400, 300));
  scaler.SetMatch(1);
  Step();
  EXPECT_FLOAT_EQ(canvas->ScaleFactor(), 6);  // as high
  screen.SetSize(800, 200);
  Step();
  EXPECT_EQ(canvas->GetRect().Size(), Vector2(400, 100));
}

}  // namespace
}  // namespace engine
