#include <gmock/gmock.h>

#include <cmath>

#include "engine/codecs/Text.h"
#include "engine/gestures/GesturePicker.h"
#include "engine/gestures/GestureRecognizer.h"
#include "engine/gestures/TouchCamera.h"
#include "engine/gestures/TouchInput.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Images.h"
#include "engine/ui/Ui.h"
#include "support/OutlivesEvent.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::string Name(GesturePhase phase) {
  return phase == GesturePhase::Started ? "start" : phase == GesturePhase::Updated ? "by" : "end";
}

// A camera that looks straight down on the origin from a height of 30.
struct GesturesTest : testing::Test {
  GesturesTest() {
    eye.GetTransform().SetPosition({0, 30, 0});
    eye.GetTransform().SetAngles({90, 0, 0});
  }
  template <class Source>
  void ListenTo(Source& source) {
    source.Dragged.Add(OutlivesEvent([this](const DragGesture& drag) {
      told.push_back(Concat("drag ", Name(drag.phase), " ", std::lround(drag.movement.x)));
    }));
    source.Pinched.Add(OutlivesEvent([this](const PinchGesture& pinch) {
      told.push_back(Concat("pinch ", Name(pinch.phase), " ", pinch.change));
    }));
  }
  void Steps(int count = 1) {
    for (int i = 0; i < count; ++i) app.Step(0.02f);
  }
  void Press(float x, int finger = 1) { input.Press({x, 300}, finger), Steps(); }
  void Move(float x, int finger = 1) { input.Move({x, 300}, finger), Steps(); }
  void Release(int finger = 1) { input.Release(finger), Steps(); }
  std::vector<std::string> Told() { return std::exchange(told, {}); }

  App app;
  Screen screen{Screen::Kind::None, 800, 600};
  Input input;
  Ui ui;
  GestureRecognizer& recognizer = GestureRecognizer::Instance();
  SceneObject& eye = SceneObject::New("eye");
  Camera& camera = eye.Add<Camera>();
  std::vector<std::string> told;
};

TEST_F(GesturesTest, TellsTapsLongPressesAndDragsApart) {
  ListenTo(recognizer);
  TapGesture tap;
  recognizer.Tapped.Add(
      OutlivesEvent([&](const TapGesture& gesture) { tap = gesture, told.push_back("tap"); }));
  recognizer.LongPressed.Add(OutlivesEvent([&](const LongPressGesture&) { told.push_back("long"); }));
  SceneObject& box = SceneObject::New("box");
  box.Add<BoxCollider>();

  Press(400), Move(405), Release();
  EXPECT_THAT(Told(), ElementsAre("tap"));
  EXPECT_FALSE(tap.picked);
  eye.Add<GesturePicker>();
  Press(400), Steps(99), Release();
  EXPECT_THAT(Told(), ElementsAre("long", "tap"));
  EXPECT_NEAR(tap.duration, 2, 0.01f);
  EXPECT_EQ(tap.picked, &box);

  Press(400), Move(420), Move(425), Release();
  EXPECT_THAT(Told(), ElementsAre("drag start 0", "drag by 20", "drag by 5", "drag end 15"));
  Press(400), Move(420), Steps(60), Release();
  EXPECT_THAT(Told(), ElementsAre("drag start 0", "drag by 20", "drag end 0")) << "it came to rest";
  Press(400), input.Cancel(1), Steps();
  EXPECT_THAT(Told(), IsEmpty());

  Press(400), Move(380), Press(500, 2), Move(530, 2), Release(2), Steps(), Release();
  EXPECT_THAT(Told(), ElementsAre("drag start 0", "drag by -20", "drag end 0", "pinch start 0", "pinch by 30",
                                  "pinch end 0"));
  input.TurnWheel({0, 1}), Steps(3), input.TurnWheel({0, -2}), Steps(10);
  EXPECT_THAT(Told(), ElementsAre("pinch start 0", "pinch by 40", "pinch by -80", "pinch end 0"));
}

TEST_F(GesturesTest, TellsHowFastTheFingerWasLifted) {
  float speed = 0;
  recognizer.Dragged.Add(
      OutlivesEvent([&](const DragGesture& drag) { speed = drag.movement.x / drag.seconds; }));
  // Pressed at any moment of a frame, it goes at the same pace until it is lifted.
  constexpr float pace = 1500, eventSeconds = 0.008f;
  for (const float frame : {1 / 144.0f, 1 / 60.0f, 1 / 35.0f, 1 / 20.0f, 1 / 10.0f})
    for (const float flick : {0.08f, 0.15f, 0.3f})
      for (float pressed = 0; pressed < frame; pressed += frame / 7) {
        input.Press({100, 300});
        float now = 0;
        for (float frameEnd = frame - pressed; now < flick; frameEnd += frame) {
          for (; now < std::min(frameEnd, flick); now += eventSeconds) input.Move({100 + now * pace, 300});
          if (now >= flick) input.Move({100 + flick * pace, 300}), input.Release();
          app.Step(frame);
        }
        Steps(3);
        EXPECT_THAT(speed / pace, testing::AllOf(testing::Gt(0.5f), testing::Lt(1.4f)))
            << "flick of " << flick << " s, pressed " << pressed << " s into a frame of " << frame << " s";
      }

  Press(100), Move(200), Move(300), Steps(10), Release();
  EXPECT_LT(speed, 10) << "it had come to rest";
  Press(100), Move(200), Move(300), Move(200), Move(100), Release();
  EXPECT_LT(speed, -2000) << "it had come back";
  input.Press({100, 300}, 1), app.Step(0.3f), input.Move({400, 300}, 1), Release();
  EXPECT_LT(speed, 2000) << "most of it fell into a long frame";
  Press(100), Steps(2), input.Move({300, 300}, 1), Release();
  EXPECT_GT(speed, 2000) << "it moved only in the frame in which it was lifted";
}

struct TouchCameraTest : GesturesTest {
  Vector3 Position() { return eye.GetTransform().Position(); }

  TouchInput& touchInput = eye.Add<TouchInput>();
  TouchCamera& touchCamera = eye.Add<TouchCamera>();
};

TEST_F(TouchCameraTest, HandsOnOnlyGesturesThatBeganForIt) {
  ListenTo(touchCamera);
  touchInput.dragThreshold = 0.1f;
  Press(400), Move(450);
  EXPECT_FALSE(touchCamera.IsDragging());
  Move(470);
  EXPECT_TRUE(touchCamera.IsDragging());
  touchCamera.SetEnabled(false), touchCamera.SetEnabled(true);
  Move(600), Release();
  EXPECT_THAT(Told(), ElementsAre("drag start 0", "drag by 70", "drag end 0"));
  EXPECT_EQ(Position(), Vector3(0, 30, 0)) << "moving is up to the listener";
  touchCamera.SetEnabled(false), Press(400), Move(500), touchCamera.SetEnabled(true), Move(600), Release();
  EXPECT_THAT(Told(), ElementsAre("drag start 0", "drag by 100", "drag end 151"))
      << "it was off for a moment";
  touchCamera.SetEnabled(false), input.TurnWheel({0, 1}), Steps(), touchCamera.SetEnabled(true);
  input.TurnWheel({0, -2}), Steps(10);
  EXPECT_THAT(Told(), ElementsAre("pinch by -80", "pinch end 0"));

  SceneObject& canvas = SceneObject::NewRect("canvas");
  canvas.Add<Canvas>();
  SceneObject::NewRect("button", &canvas.GetTransform()).Add<Image>();
  Steps(), Press(400), Move(700), Release();
  EXPECT_THAT(Told(), IsEmpty()) << "it began on a widget";
  for (const bool isOnButton : {true, false}) {
    input.Move({isOnButton ? 400.0f : 700.0f, 300}), input.PressButton(1), Steps();
    EXPECT_EQ(recognizer.IsForUi(), isOnButton);
    input.ReleaseButton(1), Steps();
    EXPECT_FALSE(recognizer.IsForUi());
  }
  Press(380), Press(420, 2), Move(460, 2), input.Move({480, 300}, 2), Release();
  EXPECT_TRUE(recognizer.IsForUi()) << "also in a pinch's last frame";
  Release(2);

  recognizer.Dragged.AddFirst(OutlivesEvent(
      [&](const DragGesture& drag) { touchInput.SetEnabled(drag.phase != GesturePhase::Started); }));
  Press(100), Move(200), Move(300), Release();
  EXPECT_THAT(Told(), IsEmpty()) << "the scene took its start";
}

TEST_F(TouchCameraTest, KeepsTheGroundUnderTheFingerAndScrollsOn) {
  const auto groundAt = [&](float x) { return camera.ScreenToWorld({x, 300, 30}).x; };
  const float grabbed = groundAt(300);
  Press(300), Move(500), Steps(60);
  EXPECT_NEAR(groundAt(500), grabbed, 0.01f);
  Move(520), Move(540), Release(), Steps(100);
  EXPECT_LT(groundAt(520), grabbed - 5);
  const Vector3 rest = Position();
  Steps(5);
  EXPECT_EQ(Position(), rest);
}

TEST_F(TouchCameraTest, SpringsBackIntoItsLimits) {
  const auto leftEdge = [&] { return camera.ScreenToWorld({0, 300, 30}).x; };
  touchCamera.boundaryMin = {-25, -100};
  Press(100), Move(700), Steps(60);
  EXPECT_NEAR(leftEdge(), -25 - touchCamera.overDragMargin, 0.01f);
  Release(), Steps(60);
  EXPECT_NEAR(leftEdge(), -25, 0.01f);

  touchCamera.correctPosition = [](const Vector3& position) { return Vector3(7, position.y, 0); };
  touchCamera.zoomMin = 25;
  input.TurnWheel({0, 10}), Steps();
  EXPECT_NEAR(touchCamera.Zoom(), 24, 0.01f);
  Steps(60);
  EXPECT_LT(Distance(Position(), {7, 25, 0}), 0.01f);
}

}  // namespace
}  // namespace engine
