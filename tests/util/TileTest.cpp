#include <gtest/gtest.h>

#include <numbers>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

namespace {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

// A wide floor whose surface lies at a height.
SceneObject& AddGround(float height) {
  SceneObject& ground = SceneObject::New("Ground");
  ground.SetLayer(int(LC_Helper::Layer::LY_TERRAIN));
  ground.GetTransform().SetLocalPosition({0, height - 1, 0});
  ground.Add<engine::BoxCollider>().SetSize({400, 2, 400});
  return ground;
}

TEST(CityTiles, CutFractionsOff) {
  EXPECT_EQ(UT_Helper::CityPosToTileID({-0.5f, 2, 3.7f}), 600);
  EXPECT_EQ(UT_Helper::CityPosToTile({4.9f, 2, 3.7f}), (Vector2{4, 3}));
  EXPECT_EQ(UT_Helper::ConverM2CM(1.239f), 123);
  EXPECT_EQ(UT_Helper::ConverM2CM(-1.239f), -123);
  EXPECT_EQ(UT_Helper::ConvertCoordinateFromVector3({1.5f, 0, -2})->Z, -200);
}

TEST(CityTiles, FindTheGroundUnderThePointer) {
  engine::App app;
  const engine::Screen screen(engine::Screen::Kind::None, 200, 100);
  const Vector3 none(-1, -1, -1);
  Vector3 center(9, 9, 9);
  EXPECT_EQ(UT_Helper::GetMainCityCameraByMousePos(), none);
  EXPECT_FALSE(UT_Helper::GetMainCityCameraCenter(center));

  SceneObject& eye = SceneObject::New("Camera");
  eye.GetTransform().SetLocalPosition({10, 20, 30});
  eye.GetTransform().SetLocalAngles({90, 0, 0});
  eye.Add<engine::Camera>().SetMain(true);
  EXPECT_EQ(UT_Helper::GetMainCityCameraByMousePos({100, 50}), none);
  EXPECT_FALSE(UT_Helper::GetMainCityCameraCenter(center));
  EXPECT_EQ(center, Vector3(9, 9, 9));

  AddGround(2);
  ASSERT_TRUE(UT_Helper::GetMainCityCameraCenter(center));
  EXPECT_LT(Distance(center, {10, 2, 30}), 0.001f);
  EXPECT_GT(UT_Helper::GetMainCityCameraByMousePos({150, 50}).x, 15);
}

TEST(CityTiles, TellDirectionsAsTheCameraSeesThem) {
  constexpr float pi = std::numbers::pi_v<float>;
  const struct {
    float camera;
    Vector2 direction;
    float angle;
  } cases[] = {{0, {1, 0}, 2 * pi},     {0, {0, 1}, pi / 2},      {0, {0, -1}, 3 * pi / 2},
               {0, {0, 0}, 3 * pi / 2}, {pi / 2, {0, 3}, 2 * pi}, {pi / 4, {0, 1}, pi / 4}};
  for (const auto& [camera, direction, angle] : cases)
    EXPECT_NEAR(UT_Helper::VectorToDegreeInCameraView(camera, direction), angle, 0.001f)
        << camera << ": " << direction.x << ", " << direction.y;
}

}  // namespace
