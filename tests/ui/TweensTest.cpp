#include "app/GameMain.h"
#include "engine/animation/Classes.h"
#include "engine/animation/TweenAnimation.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/timeline/Classes.h"
#include "engine/timeline/Sequence.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "gtest/gtest.h"
#include "ui/helpers/UI_Helper.h"

namespace {

using engine::SceneObject;
using engine::Sequence;

struct TweensTest : testing::Test {
  TweensTest() {
    engine::RegisterSceneClasses();
    engine::RegisterAnimationClasses();
    engine::RegisterTimelineClasses();
  }
  // Moves its object up by 10 within a second.
  static engine::TweenAnimation& Tween(SceneObject& object, float delay = 0) {
    auto& tween = object.Add<engine::TweenAnimation>();
    tween.to = engine::Value(engine::Value::List{0, 10, 0});
    tween.ease = engine::Ease::Linear;
    tween.duration = 1;
    tween.delay = delay;
    tween.Kill();  // it began with the settings of before
    return tween;
  }
  static float HeightOf(const SceneObject& object) { return object.GetTransform().LocalPosition().y; }

  engine::App app;
  SceneObject& object = SceneObject::New("object");
  SceneObject& child = SceneObject::New("child", &object.GetTransform());
};

TEST_F(TweensTest, PlaysTweensOfLayouts) {
  Tween(child).id = "rise";
  UI_Helper::PlayTween(&object, 0);  // has none itself
  UI_Helper::PlayTween(nullptr, 0);
  app.Step(0.5f);
  EXPECT_EQ(HeightOf(child), 0);
  UI_Helper::PlayChildTween(&object, 1);
  app.Step(0.5f);
  EXPECT_EQ(HeightOf(child), 0) << "it waits";
  app.Step(1);
  EXPECT_NEAR(HeightOf(child), 5, 0.01f);
  UI_Helper::KillTween(&child);
  app.Step(0.2f);
  EXPECT_NEAR(HeightOf(child), 5, 0.01f);
  UI_Helper::PlayTweenByName(&object, 0, "fall");
  app.Step(0.2f);
  EXPECT_NEAR(HeightOf(child), 5, 0.01f);
  UI_Helper::PlayTweenByName(&object, 0, "rise");
  app.Step(1);
  EXPECT_NEAR(HeightOf(child), 10, 0.01f);
  UI_Helper::TweenAnimationPlayLua(&child, false);
  app.Step(0.5f);
  EXPECT_NEAR(HeightOf(child), 7.5f, 0.01f);
}

TEST_F(TweensTest, PlaysTheCellsOfAGridOneAfterTheOther) {
  SceneObject& grid = SceneObject::NewRect("grid");
  grid.Add<engine::GridGroup>();
  SceneObject* cells[3];
  for (SceneObject*& cell : cells) {
    cell = &SceneObject::New("cell", &grid.GetTransform());
    Tween(*cell, 0.5f);
  }
  cells[1]->SetActive(false);
  UI_Helper::PlayTweenForLoopScroll(&grid, 9);
  EXPECT_EQ(cells[0]->Get<engine::TweenAnimation>()->delay, 0);
  EXPECT_EQ(cells[1]->Get<engine::TweenAnimation>()->delay, 0.5f);
  EXPECT_EQ(cells[2]->Get<engine::TweenAnimation>()->delay, 1);
  cells[0]->SetActive(false);
  UI_Helper::PlayTweenForLoopScroll(&grid, 9);
  EXPECT_EQ(cells[2]->Get<engine::TweenAnimation>()->delay, 0);
}

TEST_F(TweensTest, PlaysSequences) {
  SceneObject::New("GameAPP").Add<GameMain>().IsForUIView = true;
  Sequence& own = object.Add<Sequence>();
  Sequence& below = child.Add<Sequence>();
  child.Add<engine::SequenceEvent>().SetLength(9);
  SceneObject::New("event", &object.GetTransform()).Add<engine::SequenceEvent>().SetLength(9);
  const auto playing = [&] { return std::pair(own.IsPlaying(), below.IsPlaying()); };

  UI_Helper::PlaySequence(&object, 1);
  app.Step(0.5f);
  EXPECT_EQ(playing(), std::pair(false, false));
  app.Step(0.6f);
  EXPECT_EQ(playing(), std::pair(true, false));
  UI_Helper::PlaySequenceNoDelay(&object);
  EXPECT_EQ(playing(), std::pair(true, true));
  UI_Helper::StopSequence(&object);
  EXPECT_EQ(playing(), std::pair(false, true));
  UI_Helper::StopChildSequence(&object);
  EXPECT_EQ(playing(), std::pair(false, false));

  UI_Helper::PlayChildSequence(&object, 1);
  engine::Destroy(&object);
  app.Step(0.5f);
  app.Step(0.6f);
}

}  // namespace
