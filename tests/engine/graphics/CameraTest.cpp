#include <gmock/gmock.h>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

MATCHER_P3(IsNear, x, y, z, "") {
  return Distance(arg, {float(x), float(y), float(z)}) < 1e-3f;
}

// On a screen of 200 by 100, 10 above the ground and looking along +x.
struct CameraTest : testing::Test {
  App app;
  Screen screen{Screen::Kind::None, 200, 100};
  Camera& camera = SceneObject::New("Camera").Add<Camera>();

  CameraTest() {
    camera.GetTransform().SetPosition({0, 10, 0});
    camera.GetTransform().SetAngles({0, 90, 0});
    camera.SetFieldOfView(90);
  }
};

TEST_F(CameraTest, TurnsPointsOfTheWorldIntoPixels) {
  EXPECT_THAT(camera.WorldToScreen({20, 10, 0}), IsNear(100, 50, 20));
  EXPECT_THAT(camera.WorldToScreen({20, 20, 0}), IsNear(100, 75, 20));
  EXPECT_THAT(camera.WorldToScreen({20, 10, -20}), IsNear(150, 50, 20)) << "right of the view is -z";
  EXPECT_THAT(camera.WorldToViewport({20, 20, -20}), IsNear(0.75, 0.75, 20));
  EXPECT_LT(camera.WorldToScreen({-20, 10, 0}).z, 0) << "behind the camera";
}

TEST_F(CameraTest, TurnsPixelsBackIntoPointsAndRays) {
  const auto check = [&](const char* what) {
    SCOPED_TRACE(what);
    for (const Vector3& point : {Vector3(20, 12, 3), Vector3(7, 5, -6), Vector3(-20, 12, 3)}) {
      EXPECT_THAT(camera.ScreenToWorld(camera.WorldToScreen(point)), IsNear(point.x, point.y, point.z));
      EXPECT_THAT(camera.ViewportToWorld(camera.WorldToViewport(point)), IsNear(point.x, point.y, point.z));
    }
    const Ray ray = camera.ScreenRay(Vector2(camera.WorldToScreen({20, 12, 3})));
    const float length = (20 - ray.origin.x) / ray.direction.x;
    EXPECT_THAT(ray.At(length), IsNear(20, 12, 3));
    EXPECT_NEAR(ray.direction.Length(), 1, 1e-5f);
  };
  check("perspective");
  camera.SetOrthographic(true);
  check("flat");
  camera.SetViewport({0.5f, 0, 0.25f, 1});
  check("in a part of the screen");
  camera.SetAspect(3);
  check("with an aspect of its own");
}

TEST_F(CameraTest, FollowsTheSizeOfWhatItDrawsOn) {
  EXPECT_FLOAT_EQ(camera.Aspect(), 2);
  screen.SetSize(300, 100);
  EXPECT_FLOAT_EQ(camera.Aspect(), 3);
  const Held<RenderTexture> target = MakeAsset<RenderTexture>(50, 50);
  camera.SetTarget(target);
  EXPECT_FLOAT_EQ(camera.Aspect(), 1);
  EXPECT_THAT(camera.WorldToScreen({20, 10, 0}), IsNear(25, 25, 20));
}

TEST_F(CameraTest, TheMainOneIsTheFirstEnabledThatIsMarked) {
  EXPECT_FALSE(Camera::Main());
  Camera& other = SceneObject::New("Other").Add<Camera>();
  other.SetMain(true);
  camera.SetMain(true);
  EXPECT_EQ(Camera::Main(), &camera);
  camera.SetEnabled(false);
  EXPECT_EQ(Camera::Main(), &other);
  camera.SetEnabled(true);
  camera.SetOrder(5);
  EXPECT_THAT(Camera::All(), testing::ElementsAre(&other, &camera));
}

}  // namespace
}  // namespace engine
