#include "app/GameMain.h"
#include "config/TableFixture.h"
#include "engine/core/Class.h"
#include "engine/gestures/TouchCamera.h"
#include "engine/graphics/Classes.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "engine/ui/Ui.h"
#include "render/RD_Helper.h"
#include "render/UT_LOD.h"
#include "render/camera/CA_DebugWindow.h"
#include "render/camera/CA_GameCamera.h"
#include "render/camera/Classes.h"
#include "support/OutlivesEvent.h"
#include "ui/core/Classes.h"
#include "ui/widgets/GesturesManager.h"

namespace {

using engine::DragGesture;
using engine::SceneObject;
using enum CA_GameCamera::ControllerType;

// Notes its drags and glides.
struct Controller : CA_Controller_Base {
  Controller() {
    m_fMinLookDistance = 10, m_fMaxLookDistance = 20;
    m_fZoomSpeed = 0.1f;
    m_fMoveFactor = 1.5f, m_fMoveMaxSpeed = 30, m_fdSpeedDamping = 100, m_fMoveMinSpeed = 12;
  }
  bool CanMove(const DragGesture&) override { return true; }
  void OnMove(const DragGesture& drag) override { dragged += drag.movement.x; }
  void OnMoveStop(const DragGesture& drag) override { SetSpeed(drag); }
  void GlideCamera() override { speeds.push_back(std::round(m_fCurSpeed.x)); }
  void OnStep() override {
    CA_Controller_Base::OnStep();
    if (m_bGlide) UpdateSpeed();
  }

  float dragged = 0;
  std::vector<float> speeds;
};

template <class T>
void Set(T& component, const char* field, const engine::Value& value) {
  engine::classOf<T>->FindField(field)->write(static_cast<engine::Object*>(&component), value);
}

// The city's camera looks down at 40 degrees on the origin, from a distance of 15.
struct CameraTest : TableFixture {
  CameraTest() {
    engine::RegisterGraphicsClasses();
    engine::RegisterUiClasses();
    RegisterUiCoreClasses();
    RegisterCameraClasses();
    game.IsForUIView = true;
    game.SetEnabled(false);
    game.m_kMainCamera = &cameras;
    Set(cameras, "m_kCityCamera", city.CachedCamera().Get());
    Set(cameras, "m_kWorldCamera", world.CachedCamera().Get());
    cameras.SetCameraControllerType(CT_MAINCITY);
  }
  static Controller& NewController() {
    engine::Transform& eye = SceneObject::New("eye").GetTransform();
    eye.SetAngles({40, 45, 0});
    eye.SetPosition(eye.Forward() * -15);
    eye.Owner()->Add<engine::Camera>();
    return eye.Owner()->Add<Controller>();
  }
  void Steps(int count, float seconds = 0.05f) {
    while (count-- > 0) app.Step(seconds);
  }
  void Flick() {
    input.Press({100, 100}), Steps(1);
    input.Move({150, 100}), Steps(1);
    input.Release(), Steps(1);
  }
  float Distance() { return city.GetTransform().Position().Length(); }

  engine::App app;
  engine::Screen screen{engine::Screen::Kind::None, 800, 600};
  engine::Input input;
  GameMain& game = SceneObject::New("GameAPP").Add<GameMain>();
  CA_GameCamera& cameras = SceneObject::New("cameras").Add<CA_GameCamera>();
  Controller &city = NewController(), &world = NewController();
};

TEST_F(CameraTest, ZoomsAboutItsPointAndSpringsBack) {
  for (const auto& [apart, overshoot, limit] : {std::tuple(-200.f, 22, 20), std::tuple(200.f, 9, 10)}) {
    input.Press({400, 50}, 1), input.Press({400, 300}, 2), Steps(1);
    input.Move({400, 300 + apart}, 2), Steps(1);
    EXPECT_NEAR(Distance(), overshoot, 0.001f);
    input.Release(1), input.Release(2), Steps(15);
    EXPECT_NEAR(Distance(), limit, 0.001f);
    EXPECT_LT(city.GetRecordLookAtPoint().Length(), 0.001f);
  }
  input.TurnWheel({0, -2}), Steps(1), input.TurnWheel({0, -1}), Steps(1);
  EXPECT_LT(Distance(), 14) << "the wheel lets it glide";
  Steps(15);
  EXPECT_NEAR(Distance(), 15, 0.001f);
  city.SetLookDistance(25, false);
  EXPECT_NEAR(Distance(), 20, 0.001f);
  EXPECT_NEAR(RD_Helper::TransWorldPosToScreenPos({}).x, 400, 0.1f);

  city.StartZoom();
  Flick();
  EXPECT_EQ(city.dragged, 0);
  Steps(30);
  EXPECT_NEAR(Distance(), 15, 0.001f);
  Flick();
  EXPECT_EQ(city.dragged, 50);
}

TEST_F(CameraTest, GlidesUntilItIsSlowOrCaught) {
  Flick(), Steps(10);
  EXPECT_THAT(city.speeds, testing::ElementsAre(26, 21, 16));
  city.speeds.clear();
  Flick();
  input.Press({100, 100}), Steps(10);
  EXPECT_THAT(city.speeds, testing::ElementsAre(26));
}

TEST_F(CameraTest, LeavesADragToTheSceneThatWantsIt) {
  const auto holdCity = [&](const DragGesture& drag) {
    drag.phase == engine::GesturePhase::Ended ? city.EnableMove() : city.DisableMove();
  };
  SceneObject::New("gestures").Add<GesturesManager>().AddDragCallBack(OutlivesEvent(holdCity), false);
  Flick();
  EXPECT_EQ(city.dragged, 0);
  EXPECT_THAT(city.speeds, testing::IsEmpty());
}

TEST_F(CameraTest, RunsOneControllerAtATime) {
  EXPECT_FALSE(world.Owner()->ActiveSelf());
  EXPECT_FALSE(cameras.GetCameraController(CT_WORLDMAP));
  world.SetCameraBounds(1, 2, 3, 4, false);
  EXPECT_NE(world.MoveController()->boundaryMax.y, 4);
  cameras.HideScene();
  cameras.SetCameraControllerType(CT_WORLD);
  EXPECT_EQ(world.MoveController()->boundaryMax.y, 4);
  Flick();
  EXPECT_EQ(std::pair(city.dragged, world.dragged), std::pair(0.f, 50.f));

  cameras.SetCameraControllerTypeAllDisable();
  EXPECT_FALSE(cameras.GetCameraController()->CanMove());
  EXPECT_EQ(city.CachedCamera()->Layers(), 0u);
  cameras.SetCameraControllerType(CT_NONE);
  EXPECT_EQ(city.CachedCamera()->Layers(), uint32_t(-33));
  EXPECT_FALSE(city.Owner()->ActiveSelf());
}

TEST_F(CameraTest, IsTunedInTheDevelopersWindow) {
  auto& window = SceneObject::New("window").Add<CA_DebugWindow>();
  std::vector<engine::InputField*> fields;
  for (const char* name : {"m_kZoomMin", "m_kZoomMax", "m_kOverZoomMargin", "m_kOverDragMargin",
                           "m_kFollowFactor", "m_kScrollDamping", "m_kDragThreshold"})
    Set(window, name, fields.emplace_back(&SceneObject::NewRect(name).Add<engine::InputField>()));
  Steps(1);
  EXPECT_EQ(fields[1]->Content(), "100");
  fields[0]->SetContent("2.5");
  fields[1]->SetContent("far");
  Steps(1);
  EXPECT_EQ(city.MoveController()->zoomMin, 2.5f);
  EXPECT_EQ(city.MoveController()->zoomMax, 100);
}

TEST_F(CameraTest, HidesWhatIsFarFromItsPoint) {
  struct Target : engine::Component, ILOD {
    void SetEnableWithDistance(bool isNear) override { told += isNear ? 'n' : 'f'; }
    std::string told;
  };
  SceneObject& tree = SceneObject::New("tree");
  const Target& target = tree.Add<Target>();
  UT_LOD& lod = tree.Add<UT_LOD>();
  tree.GetTransform().SetPosition({24, 500, -24});
  Steps(2, 0.6f);
  EXPECT_EQ(target.told, "");
  Steps(1);
  tree.GetTransform().SetPosition({25.1f, 0, 0});
  Steps(3, 0.6f);
  EXPECT_EQ(target.told, "nf");
  lod.StopLODAndSetEnableTrue();
  Steps(5, 0.6f);
  Load(
      "CREATE TABLE GameConfig(ID, EnumName, ValueInt, ValueString, _kDesc, Param1);"
      "INSERT INTO GameConfig VALUES (106, '', 30, '', '', 0);");
  lod.StartLODAndResetEnable();
  EXPECT_EQ(target.told, "nfnn");
}

}  // namespace
