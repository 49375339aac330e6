/*
 * Checks how time moves properties of scene objects: by tweens, by an animator with states and
 * transitions, and by a player of single clips. The fixture steps the app a quarter of a second at
 * a time, and the expected values follow from the share of the clip that has passed. Log entries
 * are gathered in one text, so a test can also show that nothing was logged.
 */
#include <gtest/gtest.h>

#include "engine/animation/Animator.h"
#include "engine/animation/Classes.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/TweenAnimation.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/scene/SceneObject.h"
#include "support/OutlivesEvent.h"

namespace engine {
namespace {

struct AnimationTest : testing::Test {
  AnimationTest() {
    RegisterSceneClasses();
    Register<LayoutCall>("LayoutCall");
    RegisterAnimationClasses();
    Log::SetTerminal(false);
  }
  ~AnimationTest() override { Log::SetTerminal(true); }
  void Step(int frames = 1) {
    while (frames-- > 0) app.Step(0.25f);
  }

  App app;
  SceneObject& object = SceneObject::New("object");
  Transform& transform = object.GetTransform();
  std::string logged;
  std::shared_ptr<void> subscription =
      Log::Subscribe(Log::Delivery::AtOnce, [&](const Log::Entry& entry) { logged += entry.text + "\n"; });
};

TEST_F(AnimationTest, PropertiesAreFoundByName) {
  transform.SetLocalScale({1, 2, 3});
  const auto height = ObjectProperty::Find(object, "LocalScale.y");
  const auto layer = ObjectProperty::Find(object, "SceneObject.Layer");
  const auto active = ObjectProperty::Find(object, "ActiveSelf");
  ASSERT_TRUE(height && layer && active);
  EXPECT_EQ(height->Read().x, 2);
  height->Write({5});
  EXPECT_EQ(transform.LocalScale(), Vector3(1, 5, 3));
  // Rounded to the nearest whole number, not cut off: 4.9 gives 5.
  layer->Write({4.9f});
  EXPECT_EQ(object.Layer(), 5);
  active->Write({0});
  EXPECT_FALSE(object.ActiveSelf());
  EXPECT_FALSE(ObjectProperty::Find(object, "Animator.Speed"));
  EXPECT_EQ(logged, "Nothing on object has the property Animator.Speed\n");
  DestroyNow(&object);
  // The property outlives its object: writing then does nothing and reading gives zeros.
  height->Write({1});
  EXPECT_EQ(height->Read(), Vector4());
}

TEST_F(AnimationTest, TweensOfTemplatesPlayAndRestart) {
  SceneObject& entry = SceneObject::New("entry");
  entry.SetActive(false);
  TweenAnimation& tween = entry.Add<TweenAnimation>();
  detail::WriteFields(static_cast<Object*>(&tween), classOf<TweenAnimation>,
                      {{"property", "LocalScale"},
                       {"to", Value(Value::List{3, 1, 1})},
                       {"id", "blink"},
                       {"ease", "Linear"},
                       {"delay", 0.25}});
  SceneObject& hint = SceneObject::New("hint");
  tween.Completed.SetLayoutCalls({{&hint, "SetActive", false}});
  int completed = 0;
  tween.Completed.Add(OutlivesEvent([&] { ++completed; }));
  const auto width = [&] { return entry.GetTransform().LocalScale().x; };
  Step(2);
  entry.SetActive(true);
  // 0.75 seconds less the delay of 0.25 is half of the second that the tween lasts, and half the
  // way from 1 to 3 is 2.
  Step(3);
  EXPECT_FLOAT_EQ(width(), 2);
  Step(3);
  EXPECT_EQ(width(), 3);
  EXPECT_EQ(completed, 1);
  EXPECT_FALSE(hint.ActiveSelf());

  // Changing the field leaves the tween that was built as it is. The next step is still spent on
  // the old delay of 0.25, and four more play the whole second.
  tween.delay = 0;
  tween.RestartById("wink");
  EXPECT_EQ(width(), 3);
  tween.RestartById("blink");
  EXPECT_EQ(width(), 1) << "from the start";
  Step();
  EXPECT_EQ(width(), 1) << "the former delay holds until it is built anew";
  Step(4);
  EXPECT_EQ(completed, 2);
  tween.PlayBackwards();
  Step(2);
  EXPECT_FLOAT_EQ(width(), 2);

  // A killed tween leaves the width where it is. The new one starts from that 2, has no delay, and
  // is halfway to 3 after two steps.
  tween.Kill();
  Step();
  EXPECT_FLOAT_EQ(width(), 2);
  tween.Rebuild();
  Step();
  EXPECT_FLOAT_EQ(width(), 2) << "it waits to be played";
  tween.Restart();
  Step(2);
  EXPECT_FLOAT_EQ(width(), 2.5f);

  SceneObject& copy = SceneObject::Copy(entry);
  EXPECT_EQ(copy.Get<TweenAnimation>()->id, "blink");
  DestroyNow(&entry);
  Step();
  EXPECT_EQ(logged, "");
}

TEST_F(AnimationTest, TheAnimatorPlaysStates) {
  const Ref<Transform> hand = &SceneObject::New("Hand", &transform).GetTransform();
  const auto clip = [](std::string name, bool loops, AnimationClip::Track track) {
    // A length of 0 leaves it to the curves: Idle lasts one second, Wave half a second.
    return std::make_shared<AnimationClip>(AnimationClip{std::move(name), 0, loops, {std::move(track)}});
  };
  Animator& animator = object.Add<Animator>();
  animator.SetStates({clip("Idle", true, {"Hand", "LocalPosition.y", Curve::Lines({{0, 0}, {1, 4}})}),
                      clip("Wave", false, {"Hand", "LocalScale", Curve::Lines({{0, 1}, {0.5f, 2}})})});
  object.SetActive(false);
  object.SetActive(true);
  EXPECT_EQ(animator.State(), "Idle");
  Step(5);
  EXPECT_FLOAT_EQ(hand->LocalPosition().y, 1) << "it began again";

  // The second number is a share of the clip and not seconds: half of Wave's 0.5 seconds is where
  // its curve is at 1.5. One value drives all three axes.
  animator.Play("Wave", 0.5f);
  EXPECT_EQ(hand->LocalScale(), Vector3(1.5f, 1.5f, 1.5f)) << "at once";
  Step(4);
  EXPECT_EQ(hand->LocalScale(), Vector3(2, 2, 2)) << "held at its end";
  EXPECT_EQ(animator.Time(), 1);
  animator.SetSpeed(0.5f);
  object.Send("Play", "Wave");
  // At half speed a frame covers 0.125 of 0.5 seconds, a quarter of the way from 1 to 2.
  Step();
  EXPECT_FLOAT_EQ(hand->LocalScale().x, 1.25f);

  animator.Play("Dance");
  EXPECT_EQ(animator.State(), "Wave");
  EXPECT_EQ(logged, "The animator of object has no state Dance\n");

  object.SetActive(false);
  // An inactive animator remembers the choice and doesn't fall back to its first state when it
  // wakes.
  animator.Play("Wave");
  object.SetActive(true);
  EXPECT_EQ(animator.State(), "Wave") << "chosen before";
  DestroyNow(hand->Owner());
  Step();
}

// Raises the object by 4 in one second.
std::shared_ptr<AnimationClip> Rise(std::string name, bool loops) {
  return std::make_shared<AnimationClip>(
      AnimationClip{std::move(name), 0, loops, {{"", "LocalPosition.y", Curve::Lines({{0, 0}, {1, 4}})}}});
}

TEST_F(AnimationTest, TheAnimatorFollowsItsParameters) {
  Animator& animator = object.Add<Animator>();
  animator.SetStates({Rise("Idle", true), Rise("Walk", true), Rise("Run", true), Rise("Hit", false)});
  animator.SetTransitions({{.from = "Idle", .to = "Walk", .flag = "Moves"},
                           {.from = "Walk", .to = "Run", .number = "Pace", .above = 2},
                           {.from = "Run", .to = "Idle", .flag = "Moves", .is = false},
                           {.from = "Idle", .to = "Hit", .trigger = "Ouch"},
                           {.from = "Hit", .to = "Idle"}});
  animator.SetTrigger("Idle");
  const auto next = [&] {
    Step();
    return animator.State();
  };
  EXPECT_EQ(next(), "Idle") << "a trigger that no transition names plays its state";
  animator.SetFlag("Moves", true);
  // The limit is strict: 2 isn't above 2, so Walk stays until the number is 3.
  animator.SetNumber("Pace", 2);
  EXPECT_EQ(next(), "Walk");
  // No transition leaves Walk on this trigger, so it's kept until Idle, which has one.
  animator.SetTrigger("Ouch");
  EXPECT_EQ(next(), "Walk");
  animator.SetNumber("Pace", 3);
  EXPECT_EQ(next(), "Run");
  animator.SetFlag("Moves", false);
  EXPECT_EQ(next(), "Idle");
  EXPECT_EQ(next(), "Hit") << "the trigger has waited";
  // A transition without a condition waits for the end of the clip: Hit lasts four steps of 0.25,
  // and the fourth moves on.
  Step(2);
  EXPECT_EQ(next(), "Hit");
  EXPECT_EQ(next(), "Idle");
  EXPECT_EQ(next(), "Idle") << "and is used up";
  EXPECT_EQ(logged, "");
}

TEST_F(AnimationTest, TheClipPlayerPlaysOnRequest) {
  ClipPlayer& player = object.Add<ClipPlayer>();
  const auto height = [&] { return transform.LocalPosition().y; };
  EXPECT_FALSE(player.Play());
  // The clip is known by the name given here; its own name, any, finds nothing.
  player.AddClip(Rise("any", false), "Up");
  EXPECT_TRUE(player.HasClip("Up"));
  EXPECT_FALSE(player.QueueNow("any"));
  player.FindState("Up")->speed = 2;
  EXPECT_TRUE(player.Play());
  Step();
  player.Play("Up");
  EXPECT_EQ(height(), 2) << "a clip that is playing goes on";
  Step(2);
  EXPECT_FALSE(player.IsPlaying());
  EXPECT_EQ(height(), 4);

  // A queued clip plays in a state of its own. Its speed can be changed without touching the 2 of
  // the state that FindState gives.
  const auto state = player.QueueNow("Up");
  EXPECT_EQ(state->Length(), 1);
  state->speed = 1;
  Step();
  player.Stop();
  Step();
  EXPECT_EQ(height(), 1);
  EXPECT_EQ(player.FindState("Up")->speed, 2);

  // A copy starts by itself although the original has stopped, unless auto play is off.
  EXPECT_TRUE(SceneObject::Copy(object).Get<ClipPlayer>()->IsPlaying());
  player.SetAutoPlay(false);
  EXPECT_FALSE(SceneObject::Copy(object).Get<ClipPlayer>()->IsPlaying());
}

TEST(PlayheadTest, PassesEachEventOncePerPass) {
  const std::vector<AnimationClip::Event> events{{0, "start"}, {0.5f, "middle"}, {1, "end"}};
  const auto heard = [&](Playhead head, std::vector<float> steps) {
    std::string all;
    for (const float seconds : steps) {
      for (const AnimationClip::Event& event : head.Advance(seconds, events)) all += event.message + " ";
      all += "| ";
    }
    return all;
  };
  // A step covers its start but not its end, so middle at 0.5 belongs to the second half. The very
  // end of a clip that doesn't loop does count.
  EXPECT_EQ(heard({1, false}, {0, 0.5f, 0.5f, 0.5f}), "| start | middle end | | ");
  // A step across the seam gives events in list order, start before end, and a step of 100 passes
  // gives each just once. A step back gives none.
  EXPECT_EQ(heard({1, true, 0.25f}, {0.5f, 0.5f, 100, -1}), "middle | start end | start middle end | | ");
}

}  // namespace
}  // namespace engine
