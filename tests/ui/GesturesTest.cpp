#include "app/lua/ScriptsFixture.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/ui/Images.h"
#include "engine/ui/events/TapOnly.h"
#include "engine/ui/widgets/Button.h"
#include "support/OutlivesEvent.h"
#include "ui/ScreenStage.h"
#include "ui/widgets/GesturesManager.h"

namespace {

using engine::SceneObject;

struct GesturesTest : ScriptsFixture {
  template <class G>
  engine::Callback<void(const G&)> Note(char name) {
    return [this, name](const G&) { notes += name; };
  }

  engine::Screen screen{engine::Screen::Kind::None, 800, 600};
  engine::Input input;
  ScreenStage stage;
  GesturesManager& gestures = SceneObject::New("gestures").Add<GesturesManager>();
  std::string notes;
};

TEST_F(GesturesTest, CallsEachHandlerOnceInOrder) {
  const auto a = Note<engine::DragGesture>('a'), b = Note<engine::DragGesture>('b'),
             last = Note<engine::DragGesture>('z');
  gestures.AddDragCallBack(a, false);
  gestures.AddDragCallBack(last, true);
  gestures.AddDragCallBack(b, false);
  gestures.AddDragCallBack(a, false);
  gestures._OnDrag({});
  EXPECT_EQ(notes, "baz");

  engine::Callback<void(const engine::DragGesture&)> once;
  once = [&](const engine::DragGesture&) {
    notes += "1";
    gestures.RemoveDragCallBack(once);
    gestures.AddDragCallBack(Note<engine::DragGesture>('n'), false);
  };
  gestures.AddDragCallBack(once, false);
  notes.clear();
  gestures._OnDrag({});
  EXPECT_EQ(notes, "1baz");
  gestures._OnDrag({});
  EXPECT_EQ(notes, "1baznbaz");
  EXPECT_FALSE(gestures.IsDragCallBackRegist(once));
}

TEST_F(GesturesTest, KeepsTapsOnScreensFromTheWorld) {
  gestures.AddTapCallBack(Note<engine::TapGesture>('t'));
  gestures.AddLongPressCallBack(Note<engine::LongPressGesture>('l'));
  const engine::Callback<void(const engine::DragGesture&)> noteDrag =
      [this](const engine::DragGesture& drag) { notes += drag.beganOnUi ? 'u' : 'd'; };
  gestures.AddDragCallBack(noteDrag, false);
  const auto hold = [&](engine::Vector2 point) {
    input.Press(point);
    app.Step(0.1f);
    app.Step(1);
    input.Release();
    app.Step(0.1f);
  };
  const auto drag = [&](engine::Vector2 from) {
    input.Press(from);
    app.Step(0.1f);
    input.Move(from + engine::Vector2{50, 0});
    app.Step(0.1f);
    input.Release();
    app.Step(0.1f);
    return std::exchange(notes, "");
  };
  SceneObject& button = SceneObject::NewRect("button", &stage.low.GetTransform());
  button.Add<engine::Image>();
  int clicks = 0;
  button.Add<engine::Button>().Clicked.Add(OutlivesEvent([&] { ++clicks; }));
  const engine::Ui ui(0);
  app.Step(0.1f);
  hold({400, 300});
  EXPECT_EQ(notes, "l");
  hold({700, 500});
  EXPECT_EQ(notes, "llt");
  notes.clear();
  EXPECT_EQ(drag({400, 300}), "uuu") << "the scenes decide for themselves";
  EXPECT_EQ(drag({700, 500}), "ddd");

  clicks = 0;
  button.Add<engine::TapOnly>();
  EXPECT_EQ(drag({375, 300}), "ddd") << "as from the ground beside it";
  EXPECT_EQ(clicks, 0);
  hold({400, 300});
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(notes, "l") << "a tap is still the button's";
}

}  // namespace
