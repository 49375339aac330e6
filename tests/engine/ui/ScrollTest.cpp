#include "engine/core/Log.h"
#include "engine/ui/Images.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/widgets/RowList.h"
#include "engine/ui/widgets/SnapScroller.h"

namespace engine {
namespace {

using testing::ElementsAre;

struct ScrollTest : UiTest {
  // A view of 200 x 100 with a content below its upper edge.
  template <class T>
  T& AddView(Vector2 contentSize, Transform* parent = nullptr) {
    T& view = Add<T>({0, 0, 200, 100}, parent);
    view.Owner()->template Add<Image>();
    RectTransform& viewport = *SceneObject::NewRect("Viewport", &view.GetTransform()).GetRect();
    viewport.SetAnchorMin({0, 0});
    viewport.SetAnchorMax({1, 1});
    viewport.SetSizeDelta({0, 0});
    viewport.Owner()->Add<ClipArea>();
    RectTransform& content = *SceneObject::NewRect("Content", &viewport).GetRect();
    content.SetAnchorMin({0, 1});
    content.SetAnchorMax({0, 1});
    content.SetPivot({0, 1});
    content.SetSizeDelta(contentSize);
    view.SetContent(&content);
    return view;
  }
};

TEST_F(ScrollTest, RunsFromTopToBottom) {
  ScrollView& view = AddView<ScrollView>({200, 300});
  std::vector<Vector2> heard;
  Step(2);
  view.Changed.Add({&view, [&](Vector2 position) { heard.push_back(position); }});
  EXPECT_EQ(view.VerticalPosition(), 1);
  view.SetVerticalPosition(0);
  EXPECT_EQ(view.Content()->AnchoredPosition().y, 200);
  Step();
  EXPECT_THAT(heard, ElementsAre(Vector2(0, 0)));

  Press({100, 50});
  Move({100, 20});  // pulls the content down, away from its end
  EXPECT_FLOAT_EQ(view.VerticalPosition(), 30.0f / 200);
  Move({100, 95});
  EXPECT_LT(view.VerticalPosition(), 0);  // over the end
  Release();
  Step(60);
  EXPECT_NEAR(view.VerticalPosition(), 0, 0.001f);
}

TEST_F(ScrollTest, GoesOnAfterASwipe) {
  ScrollView& view = AddView<ScrollView>({200, 3000});
  Step();
  Press({100, 10});
  for (float y = 20; y < 90; y += 10) Move({100, y});
  const float position = view.Content()->AnchoredPosition().y;
  EXPECT_GT(view.Velocity().y, 100);
  Release();
  Step(10);
  EXPECT_GT(view.Content()->AnchoredPosition().y, position + 20);
  Press({100, 50});
  EXPECT_EQ(view.Velocity(), Vector2()) << "a touch stops it";
  Release();
  view.SetVelocity({0, 100});
  Step(300);
  EXPECT_EQ(view.Velocity(), Vector2());
}

TEST_F(ScrollTest, GlidesAfterAQuickFlickButNotAfterARest) {
  ScrollView& view = AddView<ScrollView>({200, 3000});
  Step();
  for (const float seconds : {1 / 60.0f, 0.1f}) {
    const auto glideAfter = [&](float movement) {
      input.Move({100, 10 + movement});
      input.Release();
      Step(2, seconds);
      const float position = view.Content()->AnchoredPosition().y;
      Step(30, seconds);
      return view.Content()->AnchoredPosition().y - position;
    };
    input.Press({100, 10});
    EXPECT_GT(glideAfter(60), 20) << seconds;
    Press({100, 40});
    Move({100, 10});
    Step(40, seconds);  // it rests
    EXPECT_EQ(glideAfter(5), 0) << seconds;
  }
}

TEST_F(ScrollTest, FollowsOneFingerAtATime) {
  ScrollView& view = AddView<ScrollView>({200, 3000});
  view.SetHasInertia(false);
  const auto place = [&] { return view.Content()->AnchoredPosition().y; };
  const auto move = [&](float y, int finger) {
    input.Move({float(finger) * 50, y}, finger);
    Step();
  };
  Step();
  input.Press({50, 10}, 1);
  input.Press({100, 50}, 2);
  Step();
  move(30, 1);
  const float start = place();
  move(70, 2);  // leads from now on
  move(40, 1);
  move(80, 2);
  EXPECT_EQ(place(), start + 30);
  input.Release(2);
  Step();
  move(45, 1);
  EXPECT_EQ(place(), start + 35);

  view.Owner()->SetActive(false);  // under the finger
  input.Release(1);
  Step();
  view.Owner()->SetActive(true);
  EXPECT_FALSE(view.IsDragged());
  Step(5);
  EXPECT_EQ(place(), start + 35);
}

TEST_F(ScrollTest, LeavesOtherWaysToTheViewAround) {
  ScrollView& outer = AddView<ScrollView>({200, 300});
  outer.SetScrollsHorizontally(false);
  outer.SetHasInertia(false);
  ScrollView& inner = AddView<ScrollView>({600, 100}, outer.Content());
  inner.SetScrollsVertically(false);
  inner.SetHasInertia(false);
  inner.GetRect().SetAnchoredPosition({0, 200});
  Step();
  const auto swipe = [&](Vector2 by) {
    Press({100, 40});
    Move(Vector2{100, 40} + by);
    Release();
  };
  swipe({3, 30});
  EXPECT_EQ(outer.Content()->AnchoredPosition().y, 30);
  EXPECT_EQ(inner.Content()->AnchoredPosition(), Vector2(0, 0));
  swipe({-30, 3});
  EXPECT_EQ(inner.Content()->AnchoredPosition(), Vector2(-30, 0));
}

struct RowListTest : ScrollTest, RowSource {
  RowListTest() : list(AddView<RowList>({200, 0})) {
    RowList::SetSource(this);
    VerticalGroup& group = list.Content()->Owner()->Add<VerticalGroup>();
    group.SetExpandsHeight(false);
    list.SetTemplateName("row");
    list.Bound.Add({&list, [this](SceneObject* row, int index) {
                      row->SetName(std::to_string(index));
                      row->GetRect()->SetHeight(heightOf ? heightOf(index) : 20);
                    }});
    list.SetCount(10000);
    Step();
  }
  ~RowListTest() override { RowList::SetSource(nullptr); }

  SceneObject* Take(const std::string&, Transform* parent) override {
    if (pool.empty()) {
      ++made;
      return SceneObject::NewRect("row", parent).Add<Image>().Owner();
    }
    const Ref<SceneObject> row = *pool.begin();
    pool.erase(pool.begin());
    row->GetTransform().SetParent(parent, false);
    return row;
  }
  void GiveBack(SceneObject* row) override {
    row->GetTransform().SetParent(nullptr, false);
    pool.emplace_back(row);
  }
  // The names of those in the view, from top to bottom.
  std::vector<std::string> Shown() const {
    std::vector<std::string> names;
    for (const Transform* row : list.Content()->Children()) names.push_back(row->Owner()->Name());
    return names;
  }

  RowList& list;
  std::vector<Ref<SceneObject>> pool;
  int made = 0;
  std::function<float(int)> heightOf;
};

TEST_F(RowListTest, HoldsOnlyTheRowsInView) {
  EXPECT_TRUE(list.Rows().empty());
  list.Refresh();
  EXPECT_THAT(Shown(), ElementsAre("0", "1", "2", "3", "4"));
  EXPECT_EQ(list.ListPosition(), 0);
  EXPECT_FALSE(list.ScrollsHorizontally());
  Press({100, 5});
  for (float y = 15; y < 96; y += 10) Move({100, y});
  EXPECT_THAT(Shown(), ElementsAre("4", "5", "6", "7", "8", "9"));
  Release();
  list.SetListPosition(1);
  EXPECT_THAT(Shown(), ElementsAre("9995", "9996", "9997", "9998", "9999"));
  EXPECT_FLOAT_EQ(list.ListPosition(), 1);
  list.SetListPosition(0.5f);
  EXPECT_THAT(Shown().front(), "4997");
  EXPECT_LE(made, 7);
  list.SetListPosition(0);
  EXPECT_THAT(Shown().front(), "0");
}

TEST_F(RowListTest, TakesTurnsOfTheWheelForADrag) {
  std::vector<std::string> heard;
  list.DragBegan.Add({&list, [&](float) { heard.emplace_back("began"); }});
  list.DragEnded.Add({&list, [&](float) { heard.emplace_back(list.ShowsEnd() ? "ended" : "early"); }});
  list.SetCount(8);
  list.Refresh();
  input.Move({100, 50});
  for (int i = 0; i < 4; ++i) {
    input.TurnWheel({0, -1});
    Step(3);
  }
  EXPECT_THAT(heard, ElementsAre("began"));
  Step(10);
  EXPECT_THAT(heard, ElementsAre("began", "ended"));
}

TEST_F(RowListTest, TakesRowsOfAnyHeight) {
  heightOf = [](int index) { return float(15 + index % 7 * 10); };
  list.SetCount(50);
  list.SetVelocity({0, 1000});
  list.RefreshFrom(20);
  Step();
  EXPECT_EQ(Shown().front(), "20");
  EXPECT_NEAR(list.Rows()[0]->GetRect()->Corners()[1].y, 100, 0.01f);
  list.SetListPosition(1);
  Step(50);
  EXPECT_EQ(Shown().back(), "49");
  EXPECT_NEAR(list.Rows().back()->GetRect()->Corners()[0].y, 0, 0.6f);
}

TEST_F(RowListTest, StaysWithinFewerRows) {
  list.Refresh();
  list.SetListPosition(1);
  list.SetCount(7);
  list.Refresh();  // and doesn't glide there
  EXPECT_THAT(Shown(), ElementsAre("2", "3", "4", "5", "6"));
  EXPECT_EQ(list.Rows().back()->GetRect()->Corners()[0].y, 0);
}

TEST_F(RowListTest, OutlivesWhatItsListenersDo) {
  list.SetCount(50);
  int bound = 0;
  list.Bound.Add({&list, [&](SceneObject*, int index) {
                    if (++bound == 8) list.Refresh();
                    if (index == 1) throw std::runtime_error("a script's fault");
                    if (index == 2) list.RefreshFrom(20);
                  }});
  list.Refresh();
  EXPECT_THAT(Shown(), ElementsAre("0", "1", "2", "3", "4"));
  Step();
  EXPECT_THAT(Shown(), ElementsAre("20", "21", "22", "23", "24"));
  Step(3);
  EXPECT_EQ(bound, 15);  // once more in the frame after

  list.Bound.Add({&list, [&](SceneObject*, int) { DestroyNow(list.Owner()); }});
  list.Refresh();
  Step();
}

TEST_F(RowListTest, SaysOnceThatItHasNoRows) {
  int errors = 0;
  const auto subscription = Log::Subscribe(
      Log::Delivery::AtOnce, [&](const auto& entry) { errors += entry.kind == Log::Kind::Error; });
  RowList::SetSource(nullptr);
  list.Refresh();
  Step(5);
  EXPECT_EQ(errors, 1);
  RowList::SetSource(this);
  list.Refresh();
  EXPECT_EQ(Shown().size(), 5);
}

TEST_F(RowListTest, TellsWhatComesAndGoes) {
  std::vector<std::string> heard;
  list.Added.Add({&list, [&](SceneObject*) { heard.emplace_back("added"); }});
  list.Removed.Add({&list, [&](SceneObject* row) { heard.push_back("removed " + row->Name()); }});
  list.SetCount(2);
  list.Refresh();
  list.SetCount(1);
  list.Refresh();
  list.Clear();
  Step();
  EXPECT_THAT(heard, ElementsAre("added", "added", "removed 1", "removed 0"));
  EXPECT_TRUE(Shown().empty());

  // The binder puts another object in the row's place.
  list.Bound.Add({&list, [&](SceneObject* row, int) {
                    SceneObject& other = SceneObject::NewRect("other", list.Content());
                    const int place = row->GetTransform().SiblingIndex();
                    GiveBack(row);
                    other.GetTransform().SetSiblingIndex(place);
                  }});
  list.Refresh();
  EXPECT_EQ(list.Rows()[0]->Name(), "other");
}

TEST_F(ScrollTest, SnapsToPages) {
  SnapScroller& scroller = AddView<SnapScroller>({600, 100});
  for (int i = 0; i < 3; ++i) Add<Image>({float(i) * 200, 0, 200, 100}, scroller.Content());
  std::vector<int> heard;
  scroller.PageChanged.Add({&scroller, [&](int page) { heard.push_back(page); }});
  Step();
  Press({190, 50});
  for (float x = 170; x > 100; x -= 20) Move({x, 50});  // short, but fast
  Release();
  Step(100);
  EXPECT_NEAR(scroller.Content()->AnchoredPosition().x, -200, 0.5f);
  Press({190, 50});
  for (float x = 180; x > 20; x -= 10) Move({x, 50});
  for (float x : {70, 110}) Move({x, 50});  // and back again
  Release();
  Step(100);
  EXPECT_NEAR(scroller.Content()->AnchoredPosition().x, -200, 0.5f);
  scroller.NextPage();
  scroller.NextPage();
  Step(100);
  EXPECT_NEAR(scroller.Content()->AnchoredPosition().x, -400, 0.5f);
  EXPECT_THAT(heard, ElementsAre(1, 2));
}

}  // namespace
}  // namespace engine
