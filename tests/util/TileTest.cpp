#include <gtest/gtest.h>

#include <numbers>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"
#include "world/LC_WorldManager.h"

namespace {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

Protocol::ST_Vector2Int_PB Scope(int x, int y) {
  Protocol::ST_Vector2Int_PB scope;
  scope.X = x;
  scope.Y = y;
  return scope;
}

// A wide floor whose surface lies at a height.
SceneObject& AddGround(float height) {
  SceneObject& ground = SceneObject::New("Ground");
  ground.SetLayer(int(LC_Helper::Layer::LY_TERRAIN));
  ground.GetTransform().SetLocalPosition({0, height - 1, 0});
  ground.Add<engine::BoxCollider>().SetSize({400, 2, 400});
  return ground;
}

TEST(WorldTiles, PackColumnRowAndServer) {
  LC_WorldManager::Instance()->SetSelectServer(3);
  const int id = LC_Helper::ComputeWorldTileID(5, 7);
  EXPECT_EQ(id, 7005 + (3 << 20));
  EXPECT_EQ(LC_Helper::ComputeWorld3DTileID(5, 7, -4), id);
  EXPECT_EQ(LC_Helper::ComputeWorld3DTileID(5, 7, 9), 7005 + (9 << 20));

  EXPECT_EQ(LC_Helper::ComputeWorldTile2DPos(id), Vector3(5, 3, 7));
  EXPECT_EQ(LC_Helper::ComputeWorldTile2DPos2(id), (Vector2{5, 7}));
  EXPECT_EQ(LC_Helper::ComputeWorldTile2DPos(id, 0), Vector3(5.5f, 3, 7.5f));
  EXPECT_EQ(LC_Helper::ComputeWorldTile2DPos(id, 3), Vector3(6.5f, 3, 8.5f));
  EXPECT_EQ(LC_Helper::ComputeWorldTile2DPos(id, Scope(2, 0)), Vector3(6, 3, 7.5f));

  EXPECT_EQ(LC_Helper::GetChunkPos(1), (Vector2{0, 0}));
  EXPECT_EQ(LC_Helper::GetChunkPos(67), (Vector2{0, 15}));
  LC_Helper::WORLD_MAP_WIDTH = 1200;
  EXPECT_EQ(LC_Helper::GetChunkPos(81), (Vector2{0, 15}));
  LC_Helper::WORLD_MAP_WIDTH = 0;
  EXPECT_EQ(LC_Helper::GetChunkPos(2), (Vector2{0, 15})) << "as scripts may set it";
  LC_Helper::WORLD_MAP_WIDTH = 990;
}

TEST(WorldTiles, LieOnTheGround) {
  engine::App app;
  const int id = 7005 + (1 << 20);
  EXPECT_EQ(LC_Helper::GetWorldTilePosition(id), Vector3(5, 0, 7)) << "there is no ground";
  AddGround(4);
  EXPECT_EQ(LC_Helper::GetWorldTilePosition(id), Vector3(5, 4, 7));
  EXPECT_EQ(LC_Helper::GetWorldTilePosition(id, 3), Vector3(6.5f, 0, 8.5f));
  EXPECT_EQ(LC_Helper::GetWorldTilePosition(id, Scope(2, 0)), Vector3(6, 4, 7.5f));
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
