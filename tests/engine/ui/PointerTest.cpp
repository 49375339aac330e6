#include "engine/ui/Images.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/events/PointerEvents.h"
#include "engine/ui/events/TapMeaning.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/ScrollView.h"

namespace engine {
namespace {

using testing::ElementsAre;

// Writes down what it hears.
class Listener : public UiPart,
                 public PointerDownHandler,
                 public PointerUpHandler,
                 public PointerClickHandler,
                 public PointerEnterHandler,
                 public PointerExitHandler {
 public:
  std::vector<std::string> heard;

  void OnPointerDown(PointerEvent&) override { heard.emplace_back("down"); }
  void OnPointerUp(PointerEvent&) override { heard.emplace_back("up"); }
  void OnPointerClick(PointerEvent&) override { heard.emplace_back("click"); }
  void OnPointerEnter(PointerEvent&) override { heard.emplace_back("enter"); }
  void OnPointerExit(PointerEvent&) override { heard.emplace_back("exit"); }
};
class Dragged : public UiPart, public DragHandler {
 public:
  std::vector<std::string> heard;
  Vector2 way;

  void OnBeginDrag(PointerEvent&) override { heard.emplace_back("begin"); }
  void OnDrag(PointerEvent& event) override { way += event.movement; }
  void OnEndDrag(PointerEvent&) override { heard.emplace_back("end"); }
};

struct PointerTest : UiTest {
  template <class T>
  T& AddWithImage(const Rect& area, Transform* parent = nullptr) {
    T& part = Add<T>(area, parent);
    part.Owner()->template Add<Image>();
    return part;
  }
};

TEST_F(PointerTest, GoesToTheTopmostOrItsNearestAncestor) {
  Listener& below = AddWithImage<Listener>({0, 0, 100, 100});
  Listener& above = AddWithImage<Listener>({50, 0, 100, 100});
  Add<Image>({10, 10, 20, 20}, &below.GetTransform());  // handles nothing itself
  Step();
  EXPECT_EQ(Ui::Pick({75, 50}).size(), 2);
  EXPECT_EQ(Ui::Pick({75, 50})[0]->Owner(), above.Owner());

  Press({75, 50});
  Release();
  EXPECT_THAT(above.heard, ElementsAre("enter", "down", "up", "click"));
  EXPECT_TRUE(below.heard.empty());
  Move({15, 15});
  EXPECT_EQ(above.heard.back(), "exit");
  Tap({15, 15});
  EXPECT_THAT(below.heard, ElementsAre("enter", "down", "up", "click"));
}

TEST_F(PointerTest, ClicksOnlyWhereItWasPressed) {
  Listener& listener = AddWithImage<Listener>({0, 0, 100, 100});
  Step();
  Press({50, 50});
  Move({300, 300});
  Release();
  EXPECT_THAT(listener.heard, ElementsAre("enter", "down", "exit", "up"));
}

TEST_F(PointerTest, LosesTheClickToADragOfAnotherObject) {
  Dragged& drag = AddWithImage<Dragged>({0, 0, 400, 400});
  Listener& listener = AddWithImage<Listener>({0, 0, 200, 200}, &drag.GetTransform());
  Step();
  Press({50, 50});
  Move({54, 50});
  EXPECT_TRUE(drag.heard.empty());  // fingers tremble
  Move({80, 50});
  EXPECT_THAT(listener.heard, ElementsAre("enter", "down", "up"));
  Move({90, 60});
  Release();
  EXPECT_THAT(listener.heard, ElementsAre("enter", "down", "up"));
  EXPECT_THAT(drag.heard, ElementsAre("begin", "end"));
  EXPECT_EQ(drag.way, Vector2(36, 10));

  // Its own drag doesn't cancel it.
  Dragged& own = listener.Owner()->Add<Dragged>();
  Press({50, 50});
  Move({80, 50});
  Release();
  EXPECT_EQ(listener.heard.back(), "click");
  EXPECT_THAT(own.heard, ElementsAre("begin", "end"));
}

TEST_F(PointerTest, LosesTheClickOfWhoHearsNothingElseToo) {
  struct Row : UiPart, PointerClickHandler {
    int clicks = 0;
    void OnPointerClick(PointerEvent&) override { ++clicks; }
  };
  struct List : Dragged, PointerDownHandler {
    void OnPointerDown(PointerEvent&) override {}
  };
  List& list = AddWithImage<List>({0, 0, 400, 400});
  Row& row = AddWithImage<Row>({0, 0, 400, 100}, &list.GetTransform());
  TapMeaning::Set(*row.Owner(), "letter 5");
  Step();
  Tap({50, 50});
  EXPECT_EQ(row.clicks, 1);
  Press({50, 50});
  Move({50, 90});
  Release();
  EXPECT_EQ(row.clicks, 1);
}

TEST_F(PointerTest, PassesWhatIsHiddenClippedOrSwitchedOff) {
  Image& image = Add<Image>({0, 0, 100, 100});
  CanvasGroup& group = image.Owner()->Add<CanvasGroup>();
  Image& clipped = Add<Image>({50, 0, 100, 100}, &image.GetTransform());
  const auto hits = [](Vector2 point) { return Ui::Pick(point).size(); };
  Step();
  EXPECT_EQ(hits({120, 50}), 1);
  image.Owner()->Add<ClipArea>();
  Step();
  EXPECT_EQ(hits({120, 50}), 0);
  EXPECT_EQ(hits({75, 50}), 2);
  clipped.SetIsTarget(false);
  EXPECT_EQ(hits({75, 50}), 1);
  group.SetIsTarget(false);
  Step();
  EXPECT_EQ(hits({75, 50}), 0);
  group.SetIsTarget(true);
  DestroyNow(clipped.Owner());
  Step();
  EXPECT_EQ(hits({75, 50}), 1);
  canvas->SetEnabled(false);
  EXPECT_EQ(hits({75, 50}), 0);
}

TEST_F(PointerTest, AsksCanvasesByTheirOrder) {
  Canvas& other = SceneObject::NewRect("other").Add<Canvas>();
  Image& lower = Add<Image>({0, 0, 100, 100});
  Image& upper = Add<Image>({0, 0, 100, 100}, &other.GetTransform());
  Step();
  EXPECT_EQ(Ui::Pick({50, 50})[0], &upper);  // it came later
  canvas->SetSortingOrder(5);
  EXPECT_EQ(Ui::Pick({50, 50})[0], &lower);

  // A canvas within a canvas may have an order of its own.
  Canvas& raised = Add<Canvas>({0, 0, 200, 200}, &other.GetTransform());
  raised.SetOverridesSorting(true);
  raised.SetSortingOrder(6);
  Image& top = Add<Image>({0, 0, 100, 100}, &raised.GetTransform());
  Step();
  EXPECT_EQ(Ui::Pick({50, 50})[0], &top);
  raised.SetEnabled(false);
  Step();
  EXPECT_EQ(Ui::Pick({50, 50})[0], &lower);
}

TEST_F(PointerTest, FindsWhatACameraShows) {
  Camera& camera = SceneObject::New("camera").Add<Camera>();
  camera.GetTransform().SetPosition({5, 1, -20});
  camera.GetTransform().SetLocalAngles({10, 45, 0});
  canvas->SetMode(Canvas::Mode::Camera);
  canvas->SetCamera(&camera);
  Image& image = Add<Image>({100, 200, 50, 50});
  Step();
  EXPECT_EQ(Ui::Pick({125, 225}).size(), 1);
  EXPECT_EQ(Ui::Pick({99, 225}).size(), 0);
  const Vector3 corner = camera.WorldToScreen(image.GetRect().Corners()[2]);
  EXPECT_NEAR(corner.x, 150, 0.01f);
  EXPECT_NEAR(corner.y, 250, 0.01f);
  Vector2 local;
  EXPECT_TRUE(ScreenToLocal(image.GetRect(), {110, 230}, &camera, local));
  EXPECT_NEAR(local.x, 10, 0.01f);
  EXPECT_NEAR(local.y, 30, 0.01f);

  camera.SetLayers(0);
  EXPECT_EQ(Ui::Pick({125, 225}).size(), 0);
  camera.SetLayers(~0u);
  camera.SetEnabled(false);
  EXPECT_EQ(Ui::Pick({125, 225}).size(), 0);
}

TEST_F(PointerTest, AScreenMayCloseInItsOwnClick) {
  Button& button = AddWithImage<Button>({0, 0, 100, 100});
  int clicks = 0;
  button.Clicked.Add({&button, [&] {
                        ++clicks;
                        DestroyNow(button.Owner());
                      }});
  Step();
  Tap({50, 50});
  Tap({50, 50});
  EXPECT_EQ(clicks, 1);
}

}  // namespace
}  // namespace engine
