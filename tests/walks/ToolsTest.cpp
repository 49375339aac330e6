// The walks' own tools do what they say, and fail where a person would.
#include <gtest/gtest-spi.h>

#include "app/GameMain.h"
#include "app/time/UT_TimeManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/App.h"
#include "protocol/Player.h"
#include "walks/Walk.h"

namespace {

using engine::Input;
using engine::Vector2;

// The message of the failure that ends the step; empty if there is none.
std::string FailureOf(const std::function<void()>& step) {
  // The reporter catches the failures of the step while it is in scope, so that a failure on
  // purpose doesn't fail this test.
  testing::TestPartResultArray failures;
  const testing::ScopedFakeTestPartResultReporter reporter(&failures);
  try {
    step();
  } catch (const testing::AssertionException&) {
    // Walk::Fail records its report first and then throws an exception with an empty message, so
    // the text is in the first recorded result.
    return failures.GetTestPartResult(0).message();
  }
  return {};
}

// Adds up what the fingers do.
struct Fingers : engine::Object {
  // Note runs in the input phase and so adds up what the client itself gets to see.
  Fingers() { engine::App::Current().At(engine::App::Phase::Input).Add(engine::Bind<&Fingers::Note>(this)); }
  void Note() {
    const Input& input = Input::Current();
    pinch += input.Pinch();
    if (input.IsButtonPressed(0)) pressedAt = input.Pointer();
    if (input.IsButtonHeld(0)) heldFor += engine::Clock::Delta();
  }

  float pinch = 0, heldFor = 0;
  Vector2 pressedAt;
};

TEST_F(Walk, Tools) {
  OnServer("rich", [](Account& account) {
    const auto cash = account.Get<Protocol::ST_CashAsset_PB>("as_resource");
    cash->cash100 = 777;
    account.Set("as_resource", *cash);
  });
  LogIn("rich");
  SeeText({mainScreen, "Gems"}, "777");

  const engine::Ref<engine::Camera> camera = engine::Camera::Main();
  // The point is made from a known place in the view, 20 units deep, so the pixel that the press
  // must hit can be computed from the screen's size.
  const engine::Vector3 point = camera->ViewportToWorld({0.5f, 0.6f, 20});
  const Vector2 size = engine::Screen::Current().Size();
  const Fingers fingers;
  LongPress(point, 2);
  EXPECT_NEAR(fingers.heldFor, 2, 0.01f);
  EXPECT_LT((fingers.pressedAt - Vector2{0.5f, 0.6f} * size).Length(), 1);
  Pinch(point, -120);
  EXPECT_NEAR(fingers.pinch, -120, 0.1f);
  Drag(point, Vector2{0.25f, 0.5f});
  EXPECT_LT((Input::Current().Pointer() - Vector2{0.25f, 0.5f} * size).Length(), 1);

  Tap("Ranking");
  // The row must be out of sight at first, or ScrollTo would return without a single drag.
  SeeNo("17");
  ScrollTo("17", Vector2{0.5f, 0.4f});
  const engine::Vector3 hidden = camera->ViewportToWorld({0.5f, 0.6f, 20});
  // The open ranking lies over this point of the world, so Tap has to give up and name what covers
  // it.
  EXPECT_THAT(FailureOf([&] { Tap(hidden); }), testing::HasSubstr("is covered by"));
  EXPECT_THAT(FailureOf([&] { See("Nowhere", 1); }), testing::HasSubstr("Ranking"))
      << "lists what is visible";
  Back();

  Console("ui UI_SYSTEM_NOTES");
  SeeScreen("UI_SYSTEM_NOTES");

  // The server's time has to follow the skipped hour; 2 seconds allow for rounding and running
  // time.
  Skip(3600);
  EXPECT_NEAR(double(UT_TimeManager::Instance()->GetServerTime()),
              engine::WallClock::UtcMilliseconds() / 1000.0, 2);
  EXPECT_GT(engine::WallClock::UtcMilliseconds() / 1000, startTime + 3600);

  ExpectError("on purpose");
  engine::Log::Error("An error on purpose");
}

}  // namespace
