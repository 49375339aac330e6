#include <gmock/gmock.h>

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/App.h"

namespace engine {
namespace {

void ExpectNear(const Vector3& actual, const Vector3& expected) {
  EXPECT_LT(Distance(actual, expected), 1e-4f)
      << actual.x << " " << actual.y << " " << actual.z << " in place of " << expected.x << " " << expected.y
      << " " << expected.z;
}

struct RayTest : testing::Test {
  BoxCollider& Box(const Vector3& position, Transform* parent = nullptr) {
    SceneObject& object = SceneObject::New("box", parent);
    object.GetTransform().SetLocalPosition(position);
    return object.Add<BoxCollider>();
  }

  App app;
  const Ray down{{0, 10, 0}, {0, -1, 0}};
};

TEST_F(RayTest, HitsTheNearestBoxWhereItIsNow) {
  EXPECT_FALSE(Physics::Cast(down));
  BoxCollider& low = Box({0, 0, 0});
  BoxCollider& high = Box({0, 4, 0});
  high.SetSurface("roof");
  const auto hit = Physics::Cast(down);
  ASSERT_TRUE(hit);
  EXPECT_EQ(hit->object, high.Owner());
  EXPECT_EQ(hit->collider->Surface(), "roof");
  EXPECT_FLOAT_EQ(hit->distance, 5.5f);
  ExpectNear(hit->point, {0, 4.5f, 0});
  ExpectNear(hit->normal, {0, 1, 0});

  high.GetTransform().SetPosition({3, 4, 0});
  EXPECT_EQ(Physics::Cast(down)->object, low.Owner());
  low.SetCenter({0, 1, 0});
  low.SetSize({1, 4, 1});
  EXPECT_FLOAT_EQ(Physics::Cast(down)->distance, 7);
  EXPECT_FALSE(Physics::Cast(down, 6.9f));
  EXPECT_FALSE(Physics::Cast({{0, 1, 0}, {0, 1, 0}})) << "from within";
  EXPECT_FALSE(Physics::Cast({{0, 10, 0}, {0, 1, 0}})) << "behind the start";
}

TEST_F(RayTest, FollowsTurnedAndStretchedParents) {
  SceneObject& parent = SceneObject::New("parent");
  Box({0, 0, 0}, &parent.GetTransform());
  parent.GetTransform().SetLocalScale({4, 2, -2});
  parent.GetTransform().SetAngles({0, 0, 90});
  const auto hit = Physics::Cast({{0.9f, 10, 0}, {0, -2, 0}});
  ASSERT_TRUE(hit);
  EXPECT_NEAR(hit->distance, 8, 1e-4f) << "in units of the world, whatever the direction's length";
  ExpectNear(hit->normal, {0, 1, 0});
  parent.GetTransform().SetAngles({0, 0, 45});
  ExpectNear(Physics::Cast({{0.3f, 10, 0}, {0, -1, 0}})->normal, Vector3(-1, 1, 0).Normalized());
}

TEST_F(RayTest, ChoosesByLayerAndState) {
  BoxCollider& box = Box({0, 0, 0});
  box.Owner()->SetLayer(Physics::skippedLayer);
  EXPECT_FALSE(Physics::Cast(down));
  EXPECT_TRUE(Physics::Cast(down, Physics::unlimited, 1 << Physics::skippedLayer));
  box.Owner()->SetLayer(31);
  EXPECT_TRUE(Physics::Cast(down));
  box.SetEnabled(false);
  EXPECT_FALSE(Physics::Cast(down));
  box.SetEnabled(true);
  BoxCollider& other = Box({0, 0, 0});
  box.Owner()->SetActive(false);
  EXPECT_EQ(Physics::Cast(down)->object, other.Owner());
  DestroyNow(other.Owner());
  EXPECT_FALSE(Physics::Cast(down));
}

TEST_F(RayTest, HitsTheFrontOfMeshes) {
  const Held<Mesh> mesh = MakeAsset<Mesh>();
  mesh->SetPositions({{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}});
  mesh->SetTriangles({0, 1, 2});  // clockwise from above
  SceneObject& ground = SceneObject::New("ground");
  ground.Add<MeshCollider>().SetMesh(mesh);
  ground.GetTransform().SetLocalScale({2, 1, 2});
  const auto hit = Physics::Cast({{-1, 3, 1}, {0, -1, 0}});
  ASSERT_TRUE(hit);
  EXPECT_FLOAT_EQ(hit->distance, 3);
  ExpectNear(hit->normal, {0, 1, 0});
  EXPECT_FALSE(Physics::Cast({{1, 3, -1}, {0, -1, 0}})) << "beside the triangle";
  EXPECT_FALSE(Physics::Cast({{-1, -3, 1}, {0, 1, 0}})) << "from below";

  mesh->SetPositions({{-1, 2, -1}, {-1, 2, 1}, {1, 2, 1}});
  EXPECT_FLOAT_EQ(Physics::Cast({{-1, 3, 1}, {0, -1, 0}})->distance, 1);
  mesh->Clear();
  EXPECT_FALSE(Physics::Cast({{-1, 3, 1}, {0, -1, 0}}));
}

TEST_F(RayTest, HitsEveryTriangleOfALargeMeshAndFollowsItsChanges) {
  constexpr int steps = 100;  // of a stair along x, a triangle each
  std::vector<Vector3> positions;
  std::vector<int> corners;
  for (int i = 0; i < steps; ++i)
    for (const Vector3& corner : {Vector3(0, 0, 0), Vector3(0, 0, 1), Vector3(1, 0, 0)}) {
      corners.push_back(static_cast<int>(positions.size()));
      positions.push_back(corner + Vector3(1, 1, 0) * static_cast<float>(i));
    }
  const Held<Mesh> mesh = MakeAsset<Mesh>();
  mesh->SetPositions(positions);
  mesh->SetTriangles({0, 1, 2});
  SceneObject::New("stair").Add<MeshCollider>().SetMesh(mesh);
  const auto heightAt = [](int step) {
    const auto hit = Physics::Cast({{static_cast<float>(step), 200, 0.5f}, {0, -1, 0}});
    return hit ? hit->point.y : -1;
  };
  EXPECT_EQ(heightAt(50), -1);
  mesh->SetTriangles(corners);
  for (int step = 0; step < steps; ++step) EXPECT_FLOAT_EQ(heightAt(step), step);
}

TEST_F(RayTest, FindsAllHitsFromNearToFar) {
  for (const float height : {2.0f, -4.0f, 6.0f}) Box({0, height, 0});
  std::vector<float> distances;
  for (const RayHit& hit : Physics::CastAll(down)) distances.push_back(hit.distance);
  EXPECT_THAT(distances, testing::ElementsAre(3.5f, 7.5f, 13.5f));
  EXPECT_EQ(Physics::CastAll(down, 8).size(), 2u);
}

}  // namespace
}  // namespace engine
