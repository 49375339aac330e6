#include "engine/ui/Images.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/events/TapMeaning.h"
#include "engine/ui/events/TapOnly.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/widgets/Button.h"

namespace engine {
namespace {

struct TapMemoryTest : UiTest {
  TapMemoryTest() : UiTest(Screen::Kind::None, 0.3f) {}
  Button& AddButton(const std::string& name, const Rect& area = {0, 0, 100, 100},
                    Transform* parent = nullptr) {
    Button& button = Add<Button>(area, parent);
    button.Owner()->Add<Image>();
    button.Owner()->SetName(name);
    button.Clicked.Add({&button, [this, name] { tapped += name; }});
    return button;
  }
  void Pass(float seconds) { Step(static_cast<int>(std::lround(seconds / 0.02f))); }
  // What then takes the tap.
  std::string TapAfter(float seconds) {
    Pass(seconds);
    Press({50, 50});
    if (Ui::Pick({50, 50}).empty() && ui.HasTakenPress(Input::mouse)) tapped = "world";
    Release();
    return std::exchange(tapped, "");
  }

  std::string tapped;
};

TEST_F(TapMemoryTest, APressCountsForWhatThePlayerHasSeen) {
  using Action = std::function<void()>;
  const auto leave = [](Button& button) { return Action([&button] { DestroyNow(button.Owner()); }); };
  // Each puts something below the finger, and tells what happens to it a second later.
  struct Case {
    const char* change;
    std::function<Action()> arrange;
    std::string then;
  };
  const Case cases[] = {
      {"a window opens", [&] { return [&] { AddButton("window"); }; }, "window"},
      {"a window closes over a button", [&] { return AddButton("button"), leave(AddButton("window")); },
       "button"},
      {"a window closes over the world", [&] { return leave(AddButton("window")); }, "world"},
      {"a bubble goes",
       [&] {
         Button& bubble = AddButton("bubble");
         bubble.Owner()->Add<TapOnly>();
         return leave(bubble);
       },
       "world"},
      {"a row is pushed there",
       [&] {
         Button& row = AddButton("row", {0, 100, 100, 100});
         return Action([&] { row.GetRect().SetAnchoredPosition({0, 0}); });
       },
       "row"},
      {"a neighbour moves up for one that is hidden",
       [&] {
         Transform& list = Add<VerticalGroup>({0, 0, 100, 100}).GetTransform();
         SceneObject& first = *AddButton("first", {0, 0, 100, 100}, &list).Owner();
         AddButton("second", {0, 0, 100, 100}, &list);
         return Action([&] { first.SetActive(false); });
       },
       "second"},
      {"a row shows another record",
       [&] {
         Button& row = AddButton("row");
         TapMeaning::Set(*row.Owner(), "letter 1");
         return Action([&] { TapMeaning::Set(*row.Owner(), "letter 2"); });
       },
       "row"},
      {"a button gets a meaning",
       [&] {
         Button& button = AddButton("button");
         return Action([&] { TapMeaning::Set(*button.Owner(), "claim"); });
       },
       "button"},
      {"a button loses its meaning",
       [&] {
         Button& button = AddButton("button");
         TapMeaning::Set(*button.Owner(), "claim");
         return Action([&] { DestroyNow(button.Get<TapMeaning>()); });
       },
       "button"},
  };
  for (const Case& each : cases)
    for (const float seconds : {0.06f, 0.12f, 0.24f, 0.4f}) {
      const Action change = each.arrange();
      Pass(1);
      change();
      EXPECT_EQ(TapAfter(seconds), seconds < 0.3f ? "" : each.then) << each.change << " " << seconds;
      while (canvas->GetTransform().ChildCount() > 0) DestroyNow(canvas->GetTransform().ChildAt(0)->Owner());
    }
}

TEST_F(TapMemoryTest, TakesTheSameTimeAtEachFrameRate) {
  for (const int rate : {20, 30, 60})
    for (int pause = 0; pause < 6; ++pause) {  // the change may come at any moment between two sights
      Step(rate + pause, 1.0f / rate);
      AddButton("window");
      const int enough = rate * 3 / 10;
      Step(enough - 1, 1.0f / rate);
      EXPECT_FALSE(ui.TakesPress({50, 50})) << rate << " " << pause;
      Step(3, 1.0f / rate);
      EXPECT_TRUE(ui.TakesPress({50, 50})) << rate << " " << pause;
    }
}

TEST_F(TapMemoryTest, QuickTapsOnWhatLastsCount) {
  AddButton("plus");
  Pass(1);
  for (int i = 0; i < 3; ++i) EXPECT_EQ(TapAfter(0), "plus");
}

TEST_F(TapMemoryTest, RowsMayBeMadeAnew) {
  SceneObject& list = *Add<VerticalGroup>({0, 0, 100, 100}).Owner();
  for (const std::string meaning : {"", "letter 5"}) {
    const auto makeAnew = [&] {
      if (list.GetTransform().ChildCount() > 0) DestroyNow(list.GetTransform().ChildAt(0)->Owner());
      TapMeaning::Set(*AddButton("row", {0, 0, 100, 100}, &list.GetTransform()).Owner(), meaning);
    };
    makeAnew();
    Pass(1);
    makeAnew();
    Press({50, 50});
    makeAnew();
    Release();
    EXPECT_EQ(std::exchange(tapped, ""), "row") << meaning;
  }
}

TEST_F(TapMemoryTest, EyesFollowWhatFloatsOverTheWorld) {
  Button& bubble = AddButton("bubble", {-150, 0, 100, 100});
  bubble.Owner()->Add<TapOnly>();
  Pass(1);
  for (int x = -150; x < 40; x += 10) {
    bubble.GetRect().SetAnchoredPosition({float(x), 0});
    Step();
  }
  EXPECT_EQ(TapAfter(0), "bubble");
}

TEST_F(TapMemoryTest, AReleaseCountsForWhatWasPressed) {
  Button& row = AddButton("row");
  TapMeaning::Set(*row.Owner(), "letter 1");
  Pass(1);
  Press({50, 50});
  EXPECT_EQ(row.GetState(), Selectable::State::Pressed);
  TapMeaning::Set(*row.Owner(), "letter 2");
  Step(2);
  EXPECT_NE(row.GetState(), Selectable::State::Pressed);
  Release();
  EXPECT_EQ(tapped, "");
}

TEST_F(TapMemoryTest, APressThatDoesNotCountStillDrags) {
  struct Dragged : UiPart, DragHandler {
    Vector2 way;
    void OnDrag(PointerEvent& event) override { way += event.movement; }
  };
  Pass(1);
  Dragged& list = Add<Dragged>({0, 0, 400, 400});
  Button& row = AddButton("row", {0, 0, 400, 100}, &list.GetTransform());
  Press({50, 50});
  EXPECT_NE(row.GetState(), Selectable::State::Pressed);
  Move({50, 90});
  Release();
  EXPECT_EQ(list.way, Vector2(0, 40));
}

}  // namespace
}  // namespace engine
