#include <gmock/gmock.h>

#include "engine/gestures/GestureRecognizer.h"
#include "engine/gestures/TouchCamera.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"
#include "tutorial/chapter/CA_Controller_Chapter.h"

namespace {

using engine::SceneObject;
using engine::Vector3;

// It starts 60 from the origin, 30 degrees above it.
struct ChapterCameraTest : testing::Test {
  ChapterCameraTest() {
    place.SetPosition({0, 30, -51.96f});
    controller.m_kLookRotation = {30, 0, 0};
    controller.DistanceMin = 20;
    controller.DistanceMax = 60;
    Pass(0.1f);
  }
  void Pass(float seconds) {
    for (; seconds > 0; seconds -= 0.05f) app.Step(0.05f);
  }
  bool LooksAt(const Vector3& point, float distance) const {
    return Distance(place.Position() + place.Forward() * distance, point) < 0.05f;
  }

  engine::App app;
  engine::Screen screen{engine::Screen::Kind::OffScreen, 90, 160};
  const engine::Input input;
  engine::Camera& camera = SceneObject::New("Camera").Add<engine::Camera>();
  engine::Transform& place = camera.GetTransform();
  CA_Controller_Chapter& controller = camera.Owner()->Add<CA_Controller_Chapter>();
};

TEST_F(ChapterCameraTest, KeepsItsDistanceWithinTheRange) {
  EXPECT_TRUE(LooksAt({}, 40));
  controller.SetLookDistance(100, false);
  EXPECT_TRUE(LooksAt({}, 60));
  controller.SetLookDistance(100, true);
  EXPECT_TRUE(LooksAt({}, 100));

  controller.m_kLookRotation = {};
  controller.SetLookDistance(30, false);
  EXPECT_TRUE(LooksAt({}, 100)) << "a level camera stays where it is";
}

TEST_F(ChapterCameraTest, FocusesOnlyBetweenMoves) {
  SceneObject& chapter = SceneObject::New("Chapter");
  chapter.GetTransform().SetPosition({-8, 0, 3});
  std::vector<int32_t> arrivals;
  const auto focus = [&](int32_t index) {
    controller.FocusGameObject(
        &chapter, [&](int32_t arrived) { arrivals.push_back(arrived); }, index, 0.5f, 30);
  };
  controller.CameraMoveTo({5, 0, 5}, 25, 0.5f);
  focus(1);
  Pass(1);
  EXPECT_TRUE(LooksAt({5, 0, 5}, 25));
  EXPECT_EQ(controller.CurrentLookDistance(), 40);

  focus(2);
  Pass(1);
  EXPECT_TRUE(LooksAt({-8, 0, 3}, 30));
  EXPECT_THAT(arrivals, testing::ElementsAre(2));

  controller.LookAt({9, 0, 9}, false);
  Pass(0.2f);
  EXPECT_TRUE(LooksAt({9, 0, 9}, 40));
}

TEST_F(ChapterCameraTest, YieldsToThePlayer) {
  using enum engine::GesturePhase;
  controller.CameraMoveTo({5, 0, 5}, 25, 0.5f);
  Pass(1);
  controller.MoveController()->Pinched.Raise({{.phase = Updated}});
  EXPECT_TRUE(LooksAt({5, 0, 5}, 25)) << "it zooms from where it is";

  controller.CameraMoveTo({50, 0, 50}, 25, 0.5f);
  Pass(0.1f);
  controller.MoveController()->Pinched.Raise({{.phase = Updated}});
  Pass(1);
  EXPECT_FALSE(LooksAt({50, 0, 50}, 25)) << "a move doesn't undo the zoom";

  controller.CameraMoveTo({50, 0, 50}, 25, 0.5f);
  for (const auto phase : {Started, Updated, Ended}) {
    Pass(0.1f);
    engine::GestureRecognizer::Instance().Dragged.Raise({{.phase = phase, .position = {40, 0}}, {40, 0}});
  }
  Pass(1);
  EXPECT_FALSE(LooksAt({50, 0, 50}, 25));
}

TEST_F(ChapterCameraTest, KnowsWhereItMayBe) {
  controller.m_kCenter = &SceneObject::New("Map").GetTransform();
  controller.ModelSize = {10, 20};
  controller.Offset = {1, 2, 3, 4};
  const Vector3 start = place.Position();
  place.SetPosition(controller.GetLegalPos(start + Vector3(50, 0, -50)));
  EXPECT_TRUE(LooksAt({7, 0, -18}, 40));
  place.SetPosition(controller.GetLegalPos(start + Vector3(-50, 0, 50)));
  EXPECT_TRUE(LooksAt({-6, 0, 19}, 40));

  camera.SetFieldOfView(30);  // it sees from 10.4 before the point to 28.3 behind it
  controller.m_fMinX = controller.m_fMinY = -11;
  controller.m_fMaxX = 11;
  controller.m_fMaxY = 29;
  EXPECT_TRUE(controller.IsLegalPos(start));
  for (const Vector3& beside : {Vector3(0, 0, 1), {0, 0, -1}, {1, 0, 0}, {-1, 0, 0}})
    EXPECT_FALSE(controller.IsLegalPos(start + beside));
}

}  // namespace
