/*
 * Runs tweens on a scene object by stepping an App in quarter seconds, then compares the target's
 * values and the callbacks with what the elapsed time implies. The fixture owns the App, the
 * object and a string; callbacks made by Hear append words to that string, so its text shows which
 * of them ran and in what order. Values move within steps, apart from calls that act at once, such
 * as From, Rewind and a completing Kill. The last test checks the easing functions alone, without
 * an App.
 */
#include <gtest/gtest.h>

#include "engine/animation/Classes.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/text/Text.h"

namespace engine {
namespace {

struct TweenTest : testing::Test {
  TweenTest() {
    RegisterSceneClasses();
    RegisterAnimationClasses();
  }
  // 0.25 is exact in binary, so sums of frame times are exact too and many tests can use
  // EXPECT_EQ. Four steps make one second.
  void Step(int frames = 1) {
    while (frames-- > 0) app.Step(0.25f);
  }
  // The callback keeps its own copy of the word, so it can run long after this call has returned.
  Callback<void()> Hear(std::string what) {
    return [this, what] { heard += what + " "; };
  }

  App app;
  SceneObject& object = SceneObject::New("object");
  Transform& transform = object.GetTransform();
  std::string heard;
};

TEST_F(TweenTest, MovesFromWhereTheTargetIsToExactlyTheEnd) {
  const Vector3 end(0.1f, 0.7f, 3.3f);
  const Ref<Tween> tween = &Tweens::Move(&transform, end, 1)
                                .SetEase(Ease::Linear)
                                .SetDelay(0.5f)
                                .OnStep(Hear("step"))
                                .OnCompleted(Hear("done"))
                                .OnKilled(Hear("killed"));
  Step();
  transform.SetPosition({0.1f, 0.7f, 1.3f});  // the start value is taken after the delay
  Step(3);
  // Four steps make 1 s, of which 0.5 s were delay, so half the way is done: 1.3 + 0.5 * (3.3 -
  // 1.3) = 2.3.
  EXPECT_FLOAT_EQ(transform.Position().z, 2.3f);
  Step();
  EXPECT_TRUE(tween);
  Step();
  EXPECT_EQ(transform.Position(), end);
  // Six steps give five calls: the first step lies within the delay, while the second ends it and
  // already counts, with no progress yet.
  EXPECT_EQ(heard, "step step step step step done killed ");
  EXPECT_FALSE(tween) << "a tween that has ended is gone";
}

TEST_F(TweenTest, OneOfNoLengthCompletesInTheNextStep) {
  Tweens::Move(&transform, {1, 0, 0}, 0).OnCompleted({&object, [&] {
                                                        heard += "first ";
                                                        // A timer started inside a callback waits for the
                                                        // next step even with a time of 0; the running step
                                                        // does not pick it up.
                                                        Tweens::Call(0, Hear("second"));
                                                      }});
  EXPECT_EQ(heard, "");
  Step();
  EXPECT_EQ(heard, "first ");
  EXPECT_EQ(transform.Position(), Vector3(1, 0, 0));
  Step();
  EXPECT_EQ(heard, "first second ");
}

TEST_F(TweenTest, RunsInGameTime) {
  Tweens::Move(&transform, {1, 0, 0}, 0.5f).SetEase(Ease::Linear);
  Clock::SetScale(0);
  Step(3);
  EXPECT_EQ(transform.Position(), Vector3());
  Clock::SetScale(0.5f);
  // Two steps at half speed are 0.25 s of game time, half of the tween's 0.5 s.
  Step(2);
  EXPECT_FLOAT_EQ(transform.Position().x, 0.5f);
}

TEST_F(TweenTest, FromJumpsAtOnceAndEndsWhereTheTargetWas) {
  transform.SetLocalPosition({0, 5, 0});
  Tweens::MoveLocal(&transform, {0, 1, 0}, 1).From().SetDelay(0.25f).SetEase(Ease::Linear);
  EXPECT_EQ(transform.LocalPosition(), Vector3(0, 1, 0));
  // The given value is the start here and 5 the end. After 0.75 s, less 0.25 s of delay, half is
  // done: 1 + 0.5 * 4 = 3.
  Step(3);
  EXPECT_EQ(transform.LocalPosition(), Vector3(0, 3, 0));
  Step(2);
  EXPECT_EQ(transform.LocalPosition(), Vector3(0, 5, 0));
}

TEST_F(TweenTest, RepeatsItsPasses) {
  const struct {
    Tween::Repeat repeat;
    int loops;
    // The x after each step. A pass takes two steps, so x changes by 1 a step. With Restart, the
    // step that ends a pass already shows the start of the next, hence 0 and not 2 in second
    // place. The finite cases have one step more, to show that the last value stays.
    std::vector<float> seen;
  } cases[] = {{Tween::Repeat::Restart, 2, {1, 0, 1, 2, 2}},
               {Tween::Repeat::BackAndForth, 2, {1, 2, 1, 0, 0}},
               {Tween::Repeat::BackAndForth, 3, {1, 2, 1, 0, 1, 2, 2}},
               {Tween::Repeat::AddUp, 2, {1, 2, 3, 4, 4}},
               {Tween::Repeat::BackAndForth, -1, {1, 2, 1, 0, 1, 2, 1, 0, 1, 2}}};
  for (const auto& [repeat, loops, seen] : cases) {
    transform.SetPosition({});
    const Ref<Tween> tween =
        &Tweens::Move(&transform, {2, 0, 0}, 0.5f).SetEase(Ease::Linear).SetLoops(loops, repeat);
    std::vector<float> positions;
    while (positions.size() < seen.size()) {
      Step();
      positions.push_back(transform.Position().x);
    }
    // Asked before KillAll, because that ends the endless tween (-1 loops) as well.
    EXPECT_EQ(bool(tween), loops < 0);
    Tweens::KillAll();
    EXPECT_EQ(positions, seen);
  }
}

TEST_F(TweenTest, LeavesTimersRunningWhenAllAreKilled) {
  Tweens::Call(0.5f, Hear("timer"));
  Tweens::Move(&transform, {1, 0, 0}, 0.5f).OnCompleted(Hear("moved"));
  Tweens::KillAll();
  Step(3);
  EXPECT_EQ(heard, "timer ");
}

TEST_F(TweenTest, EndsAsAsked) {
  const auto start = [&] {
    heard.clear();
    transform.SetPosition({});
    return Ref<Tween>(&Tweens::Move(&transform, {4, 0, 0}, 1)
                           .SetEase(Ease::Linear)
                           .OnCompleted(Hear("done"))
                           .OnKilled(Hear("killed")));
  };
  start();
  Step();
  // Without true, Kill leaves the value where it is, 4 * 0.25 = 1 after one step, and completion
  // is not told.
  Tweens::Kill(&transform);
  Step();
  EXPECT_EQ(transform.Position(), Vector3(1, 0, 0));
  EXPECT_EQ(heard, "killed ");

  start();
  // With true the target jumps to the end within this call, without a step, and completion is told
  // before the killing.
  Tweens::Kill(&transform, true);
  EXPECT_EQ(transform.Position(), Vector3(4, 0, 0));
  EXPECT_EQ(heard, "done killed ");

  // A second OnCompleted replaces the first listener, so "done" is not heard.
  start()->OnCompleted(Hear("other"));
  Step(5);
  EXPECT_EQ(heard, "other killed ");

  start();
  Step();
  Tweens::Rewind(&transform);
  Tweens::Kill(&transform);
  EXPECT_EQ(transform.Position(), Vector3());

  start();
  Tweens::DropAll();
  EXPECT_TRUE(Tweens::Of(&transform).empty());
  // The fourth step reaches 4 and destroys the target from inside the step callback, before
  // completion would be told. After that the test reads only heard, as the object is gone.
  start()->OnStep([&] {
    if (transform.Position().x == 4) DestroyNow(&object);
  });
  Step(5);
  EXPECT_EQ(heard, "") << "a target that is gone ends its tweens silently, even in their last step";
}

TEST_F(TweenTest, KeptOnesPlayAgainInBothDirections) {
  const Ref<Tween> tween = &Tweens::Move(&transform, {4, 0, 0}, 1)
                                .SetEase(Ease::Linear)
                                .SetAutoKill(false)
                                .OnCompleted(Hear("done"));
  Step(6);
  ASSERT_TRUE(tween);
  EXPECT_FALSE(tween->IsPlaying());
  tween->PlayBackwards();
  Step();
  EXPECT_EQ(transform.Position().x, 3);
  tween->Pause();
  Step();
  EXPECT_EQ(transform.Position().x, 3);
  tween->PlayBackwards();
  Step(4);
  EXPECT_EQ(transform.Position().x, 0);
  tween->Restart();
  Step(4);
  EXPECT_EQ(transform.Position().x, 4);
  // Once for each arrival at the end; arriving back at the start does not count as completion.
  EXPECT_EQ(heard, "done done ");
}

TEST_F(TweenTest, TurnsTheShortWayOrAllTheGivenDegrees) {
  transform.SetAngles({0, 350, 0});
  Tweens::Turn(&transform, {0, 10, 0}, 1).SetEase(Ease::Linear);
  // The short way from 350 to 10 is 20 degrees forward, so a quarter gives 355. Going by the plain
  // numbers would give 350 - 85 = 265.
  Step();
  EXPECT_NEAR(transform.Angles().y, 355, 0.01f);
  Step(3);
  EXPECT_NEAR(transform.Angles().y, 10, 0.01f);
  Tweens::Turn(&transform, {0, 730, 0}, 1, Tweens::Way::AsGiven).SetEase(Ease::Linear);
  // Taken as given, 10 to 730 is two full turns: a quarter of 720 is 180, which gives 190, and 730
  // reads as 10 at the end.
  Step();
  EXPECT_NEAR(transform.Angles().y, 190, 0.01f);
  Step(3);
  EXPECT_NEAR(transform.Angles().y, 10, 0.01f);
  transform.SetPosition({1, 0, 0});
  Tweens::Face(&transform, {5, 0, 0}, 1);
  Step(4);
  EXPECT_NEAR(transform.Forward().x, 1, 1e-5f);
}

TEST_F(TweenTest, ShakesAndEndsOnTheStartValue) {
  transform.SetLocalScale({2, 2, 2});
  Tweens::ShakeScale(&transform, 1, {0, 0.5f, 0}, 5, 0);
  float most = 0;
  // 30 frames of 0.03 s are 0.9 s, so the shake of 1 s is still running throughout the loop.
  for (int i = 0; i < 30; ++i) {
    app.Step(0.03f);
    EXPECT_EQ(transform.LocalScale().x, 2);
    most = std::max(most, std::abs(transform.LocalScale().y - 2));
  }
  EXPECT_GT(most, 0.3f);
  EXPECT_LE(most, 0.5f);
  Step();
  EXPECT_EQ(transform.LocalScale(), Vector3(2, 2, 2));

  // An ease that begins with a swing back.
  Tweens::ShakeScale(&transform, 1, {0, 0.5f, 0}).SetEase(Curve({{0, 0}, {0.3f, -0.2f}, {1, 1}}));
  // 0.2 s lies between the keys at 0 and 0.3, where the eased progress is below zero; the scale
  // then keeps its start value.
  app.Step(0.2f);
  EXPECT_EQ(transform.LocalScale(), Vector3(2, 2, 2));
}

TEST_F(TweenTest, JumpsAndFollowsPaths) {
  Tweens::Jump(&transform, {4, 0, 0}, 2, 2, 1).SetEase(Ease::Linear);
  Step();
  EXPECT_EQ(transform.Position(), Vector3(1, 2, 0)) << "highest in the middle of the first jump";
  Step();
  EXPECT_EQ(transform.Position(), Vector3(2, 0, 0));
  Step(2);
  EXPECT_EQ(transform.Position(), Vector3(4, 0, 0));

  transform.SetPosition({});
  std::vector<int> reached;
  Tweens::Follow(&transform, {{1, 0, 0}, {4, 0, 0}}, 1, [&](int point) {
    reached.push_back(point);
  }).SetEase(Ease::Linear);
  // The path is 1 + 3 = 4 units long and takes 1 s, so an even pace covers 1 unit a step. Equal
  // time for each stretch would give only 0.5 here.
  Step();
  EXPECT_NEAR(transform.Position().x, 1, 0.05f) << "an even pace";
  Step(2);
  EXPECT_NEAR(transform.Position().x, 3, 0.05f);
  Step();
  EXPECT_EQ(transform.Position(), Vector3(4, 0, 0));
  EXPECT_EQ(reached, (std::vector<int>{0, 1}));
}

TEST_F(TweenTest, TypesTextAndKeepsItsTagsWhole) {
  Text& text = SceneObject::NewRect("text").Add<Text>();
  Tweens::Type(&text, "<<b>城😀</b>!", 1).SetEase(Ease::Linear);
  // Four characters are typed in four steps: the first "<", which opens no tag, then one each for
  // the two in bold and the "!". Tags take no time and are closed from the start, and a character
  // of several bytes is never split.
  for (const char* expected : {"<<b></b>", "<<b>城</b>", "<<b>城😀</b>", "<<b>城😀</b>!"}) {
    Step();
    EXPECT_EQ(text.Content(), expected);
  }
}

TEST_F(TweenTest, ChangesWhateverHasThePropertiesForIt) {
  struct Lamp : Object {
    const Color& GetColor() const { return color; }
    void SetColor(const Color& value) { color = value; }
    float GetNumber(const std::string&) const { return number; }
    // Another name stores -1, so the test notices if the tween does not pass the name on.
    void SetNumber(const std::string& name, float value) { number = name == "_Cutoff" ? value : -1; }
    Color color;
    float number = 0;
  };
  struct Group : Object {
    float Alpha() const { return alpha; }
    void SetAlpha(float value) { alpha = value; }
    float alpha = 1;
  };
  const Owned<Lamp> lamp = Make<Lamp>();
  const Owned<Group> group = Make<Group>();
  Tweens::Recolor(lamp.get(), {1, 0, 0, 1}, 0.25f);
  Tweens::Number(lamp.get(), "_Cutoff", 2, 0.25f);
  Tweens::Fade(group.get(), 0, 0.5f).SetEase(Ease::Linear);
  Step();
  EXPECT_EQ(lamp->color, (Color{1, 0, 0, 1}));
  EXPECT_EQ(lamp->number, 2);
  EXPECT_EQ(group->alpha, 0.5f);
  Tweens::Fade(lamp.get(), 0, 0.25f);
  Step();
  EXPECT_EQ(lamp->color, (Color{1, 0, 0, 0}));
  EXPECT_THROW(Tweens::Move(nullptr, {}, 1), NullReference);
}

TEST_F(TweenTest, AnErrorEndsOnlyItsOwnTween) {
  std::string logged;
  // Declared after logged, so the subscription goes first and its listener can't write to a string
  // that is gone.
  const auto subscription =
      Log::Subscribe(Log::Delivery::AtOnce, [&](const Log::Entry& entry) { logged += entry.text; });
  Log::SetTerminal(false);
  Tweens::Number(0, 1, 1, [](float) { throw std::runtime_error("broken setter"); }).OnKilled(Hear("killed"));
  Tweens::Move(&transform, {4, 0, 0}, 0.25f).OnCompleted([] { throw std::runtime_error("broken listener"); });
  Step(2);
  Log::SetTerminal(true);
  EXPECT_EQ(transform.Position(), Vector3(4, 0, 0));
  EXPECT_NE(logged.find("broken setter"), std::string::npos);
  EXPECT_NE(logged.find("broken listener"), std::string::npos);
}

TEST(EaseTest, StartsAndEndsExactlyAndBendsTheRightWay) {
  for (int i = 0; i < static_cast<int>(Ease::Custom); ++i) {
    const auto ease = static_cast<Ease>(i);
    EXPECT_EQ(Eased(ease, 0), 0);
    EXPECT_EQ(Eased(ease, 1), 1);
  }
  // By hand: 0.5^2 = 0.25; 1 - 0.5^3 = 0.875; 8 * 0.25^4 = 0.03125; sin(30 degrees) = 0.5.
  EXPECT_FLOAT_EQ(Eased(Ease::InQuad, 0.5f), 0.25f);
  EXPECT_FLOAT_EQ(Eased(Ease::OutCubic, 0.5f), 0.875f);
  EXPECT_FLOAT_EQ(Eased(Ease::InOutQuart, 0.25f), 0.03125f);
  EXPECT_FLOAT_EQ(Eased(Ease::OutSine, 1 / 3.0f), 0.5f);
  // Values outside the enum fall back to linear.
  for (const int unknown : {-5, 1000}) EXPECT_EQ(Eased(static_cast<Ease>(unknown), 0.25f), 0.25f);
}

}  // namespace
}  // namespace engine
