#include "city/CitySceneFixture.h"
#include "city/scene/CA_Controller_MainCity.h"
#include "engine/gestures/TouchCamera.h"
#include "stores/StoresFixture.h"

namespace {

using engine::GesturePhase;
using engine::Vector2;
using engine::Vector3;

struct CityCameraTest : CitySceneFixture {
  CityCameraTest() {
    Author(
        {{"m_fDragSpeed", 1}, {"m_fMoveMaxSpeed", 100}, {"m_fdSpeedDamping", 100}, {"m_fMoveMinSpeed", 20}});
    Pass(0.2f);
  }

  void Author(std::initializer_list<std::pair<const char*, engine::Value>> fields) {
    for (const auto& [name, value] : fields)
      engine::ClassInfo::Of(controller)
          ->FindField(name)
          ->write(static_cast<engine::Object*>(&controller), value);
  }
  void Pass(float seconds) {
    for (; seconds > 0; seconds -= 0.05f) app.Step(0.05f);
  }
  // Leaves so much room to the view on each side.
  void Confine(float left, float bottom, float right, float top) {
    float minX, minY, maxX, maxY;
    controller.GetCameraPos(camera->GetTransform().Position(), minX, minY, maxX, maxY);
    controller.SetCameraOldBounds(minX - left, minY - bottom, maxX + right, maxY + top);
  }
  // How far the camera goes, to the right and forwards, rounded.
  Vector2 Pull(Vector2 movement) {
    const Vector3 before = camera->GetTransform().Position();
    for (const GesturePhase phase : {GesturePhase::Started, GesturePhase::Updated, GesturePhase::Ended}) {
      engine::DragGesture drag;
      drag.phase = phase;
      drag.movement = movement;
      controller.MoveController()->Dragged.Raise(drag);
      Pass(phase == GesturePhase::Ended ? 1.5f : 0.2f);
    }
    const Vector3 way = engine::Quaternion::Euler({0, -45, 0}) * (camera->GetTransform().Position() - before);
    return {std::round(way.x), std::round(way.z)};
  }

  CA_Controller_MainCity& controller = *camera->Get<CA_Controller_MainCity>();
};

TEST_F(CityCameraTest, SlidesAlongItsLimitsAndFindsBackInside) {
  EXPECT_EQ(Pull({5, 5}), Vector2()) << "the table gives no bounds";
  Confine(50, 50, 0, 50);
  EXPECT_TRUE(controller.IsLegalPos(camera->GetTransform().Position())) << "it may touch them";
  EXPECT_EQ(Pull({-5, -5}), (Vector2{0, 5}));
  EXPECT_EQ(Pull({5, 5}), (Vector2{-5, -5}));

  Confine(80, 50, -20, 50);
  EXPECT_EQ(Pull({-5, 0}), Vector2());
  EXPECT_EQ(Pull({5, 5}), (Vector2{-5, -5})) << "it is outside, but may come back";
}

TEST_F(CityCameraTest, GlidesOnUpToItsLimit) {
  Author({{"m_fMoveFactor", 20}});
  Confine(200, 9, 9, 9);
  EXPECT_LT(Pull({5, 0}).x, -40);
  Confine(20, 9, 9, 9);
  EXPECT_THAT(Pull({5, 0}).x, testing::AllOf(testing::Ge(-20), testing::Lt(-15)));
}

TEST_F(CityCameraTest, GoesWhereItIsSentWhileItGlides) {
  Author({{"m_fMoveFactor", 20}, {"m_fdSpeedDamping", 1}});
  const Vector3 place = controller.GetLookAtPoint();
  const std::function<void()> moves[] = {[&] { controller.LookAt(place, false); },
                                         [&] { controller.CameraMoveTCurrent(place, 0.5f); }};
  for (const auto& move : moves) {
    Confine(900, 900, 900, 900);
    EXPECT_LT(Pull({5, 0}).x, -100);
    move();
    Pass(1);
    EXPECT_LT(Distance(controller.GetLookAtPoint(), place), 0.01f);
  }
}

TEST_F(CityCameraTest, DampingNeverTurnsItRound) {
  Author({{"m_fMoveFactor", 1}, {"m_fdSpeedDamping", 10000}});
  Confine(200, 200, 200, 200);
  EXPECT_EQ(Pull({5, 0}), Vector2(-5, 0));
  const Vector3 rest = camera->GetTransform().Position();
  app.Step(0.05f);
  EXPECT_EQ(camera->GetTransform().Position(), rest);
}

TEST_F(CityCameraTest, ReadsItsBoundsFromTheTable) {
  const auto isLegalWith = [&](const char* cell) {
    Fill(LC_DBManager::Instance()->m_kCSVInitialization, {{.ID = 3000001, .OldCameraLock = cell}});
    controller.Init();
    EXPECT_THAT(log, testing::IsEmpty()) << "the tables may not have been read yet";
    Pull({});
    log.clear();
    return controller.IsLegalPos(camera->GetTransform().Position());
  };
  EXPECT_FALSE(isLegalWith("-100 100 0 far"));
  EXPECT_TRUE(isLegalWith("-100 100 0 150"));
  EXPECT_EQ(controller.CurrentLookDistance(), 120);

  Author({{"m_kCenter", &engine::SceneObject::New("centre").GetTransform()}});
  controller.LookAt({-90, 0, 90}, true);
  const Vector3 nearest = controller.GetLegalPos(camera->GetTransform().Position());
  EXPECT_LT(Distance(nearest + camera->GetTransform().Forward() * 120, {-25, 0, 45}), 0.01f);
}

TEST_F(CityCameraTest, BringsAnOutlyingObjectIntoViewAndFreesThePlayer) {
  for (const std::string area : {"m_fStartBuildingPos", "m_fBuildingPos"})
    Author({{(area + "Top").c_str(), 0.7},
            {(area + "Bottom").c_str(), 0.3},
            {(area + "Left").c_str(), 0.2},
            {(area + "Right").c_str(), 0.8}});
  const auto isFree = [&] { return controller.MoveController()->Enabled(); };
  controller.MoveCloseToPostion(controller.GetLookAtPoint(), 2, 2);
  EXPECT_TRUE(isFree());

  const Vector3 far(90, 0, 90);
  controller.MoveCloseToPostion(far, 2, 2);
  EXPECT_FALSE(isFree());
  Pass(0.6f);
  EXPECT_TRUE(isFree() && controller.IsInCameraStop(far, 1, 1));
  EXPECT_GT(Distance(controller.GetLookAtPoint(), far), 5) << "it stops as soon as the object is seen";

  for (const bool isFast : {false, true}) {
    controller.MoveCloseToPostion({}, 2, 2);
    controller.LookAt({40, 0, 40}, isFast);
    Pass(0.6f);
    EXPECT_TRUE(isFree()) << "another move has taken its place";
    EXPECT_LT(Distance(controller.GetLookAtPoint(), {40, 0, 40}), 0.01f);
  }
}

}  // namespace
