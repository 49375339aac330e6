#include <gmock/gmock.h>

#include "engine/core/Class.h"
#include "engine/scene/App.h"
#include "render/Classes.h"
#include "render/RD_Helper.h"
#include "render/RD_MeshFullRect.h"
#include "render/RD_RendererCombineManager.h"
#include "render/RD_RigidRotation.h"
#include "render/shadows/RD_BakeShadowManager.h"
#include "render/shadows/RD_BakeShadowPlane.h"
#include "render/shadows/RD_RenderVisDetect.h"
#include "util/UT_Shape.h"

namespace {

using engine::MakeAsset;
using engine::MeshRenderer;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using testing::ElementsAre;

struct MeshesTest : testing::Test {
  void Steps(int count, float seconds = 1) {
    while (count-- > 0) app.Step(seconds);
  }
  engine::App app;
};

TEST(HelperTest, CreatesOnlyAnimatorStates) {
  using enum RD_AnimationBase::AnimationType;
  EXPECT_EQ(RD_Helper::CreateAnimation(AT_ANIMATOR_STATE)->m_eAnimationType, AT_ANIMATOR_STATE);
  EXPECT_FALSE(RD_Helper::CreateAnimation(AT_ANIMATION_CLIP));
}

TEST_F(MeshesTest, BuildsRectanglesAndStrips) {
  EXPECT_THAT(RD_Helper::ConvertIndiceListToTriangleList({0, 1, 2, 3}), ElementsAre(0, 1, 2, 1, 2, 3));
  EXPECT_THAT(RD_Helper::ConvertIndiceListToTriangleList({5}), ElementsAre());
  UT_Shape_Rect rect;
  rect.fHalfWidth = 1, rect.fHalfHeight = 2;
  EXPECT_EQ(RD_Helper::CreateMesh_Rect(rect)->GetBounds(), engine::Bounds::Around({-1, 0, 0}, {1, 0, 4}));

  auto& renderer = SceneObject::New("frame").Add<MeshRenderer>();
  auto& frame = renderer.Owner()->Add<RD_MeshFullRect>();
  frame.ResetMesh(10, 6, 1, 1, 0.1f, 0.25f);
  const engine::Ref<engine::Mesh> first = renderer.GetMesh();
  EXPECT_EQ(first->Positions()[4], Vector3(-4, 2, 0));
  EXPECT_EQ(first->TexturePoints()[4], (Vector2{0.1f, 0.75f}));
  frame.ResetMesh(1, 1, 0, 0, 0, 0);
  EXPECT_FALSE(first) << "the former mesh is freed";
}

TEST_F(MeshesTest, SpinsByItsRevolutionsAMinute) {
  auto& wheel = SceneObject::New("wheel").Add<RD_RigidRotation>();
  wheel.m_kSpeedRpm = 15;
  Steps(10, 0.1f);
  EXPECT_NEAR(wheel.GetTransform().Angles().y, 90, 0.01f);
}

struct CombineTest : MeshesTest {
  CombineTest() { material->SetName("city_combine_mat"); }
  SceneObject* NewBuilding(int parts) {
    SceneObject& building = SceneObject::New("building");
    while (parts-- > 0) {
      auto& part = SceneObject::New("part", &building.GetTransform()).Add<MeshRenderer>();
      part.SetMesh(quad);
      part.SetSharedMaterial(material);
    }
    return &building;
  }
  // How many quads each renderer draws, the largest first.
  std::vector<size_t> Drawn() {
    std::vector<size_t> quads;
    for (const MeshRenderer* each : MeshRenderer::All())
      quads.push_back(each->GetMesh()->Triangles().size() / 6);
    std::ranges::sort(quads, std::greater());
    return quads;
  }

  engine::Held<engine::Mesh> quad = RD_Helper::CreateMesh_Rect({});
  engine::Held<engine::Material> material = MakeAsset<engine::Material>("Unlit");
  RD_RendererCombineManager& manager = SceneObject::New("manager").Add<RD_RendererCombineManager>();
};

TEST_F(CombineTest, MergesWholeBuildingsIntoBatches) {
  SceneObject *a = NewBuilding(10), *b = NewBuilding(2), *c = NewBuilding(3);
  c->GetBelow<MeshRenderer>()->SetSharedMaterial(MakeAsset<engine::Material>("Unlit"));
  manager.DeleteBuilding(a);
  for (SceneObject* building : {a, b, c, a}) manager.CombineBuilding(building);
  Steps(7);
  EXPECT_THAT(Drawn(), ElementsAre(12, 2, 1));
  manager.DeleteBuilding(b);
  Steps(1);
  EXPECT_THAT(Drawn(), ElementsAre(10, 2, 1, 1, 1));
  manager.CombineBuilding(b);
  Steps(1);
  EXPECT_THAT(Drawn(), ElementsAre(12, 2, 1));
}

TEST_F(CombineTest, LeavesAPooledModelVisibleAndUsesAnEmptiedBatchAgain) {
  SceneObject* pooled = NewBuilding(2);
  manager.CombineBuilding(pooled);
  Steps(7);
  const engine::Ref<engine::Mesh> merged = MeshRenderer::All().front()->GetMesh();
  manager.DeleteBuilding(pooled);
  EXPECT_THAT(Drawn(), ElementsAre(1, 1));
  manager.CombineBuilding(NewBuilding(3));
  manager.CombineBuilding(pooled);
  Steps(2);
  EXPECT_THAT(Drawn(), ElementsAre(5));
  EXPECT_FALSE(merged) << "the emptied batch's mesh is freed";
}

struct ShadowsTest : MeshesTest {
  ShadowsTest() {
    RegisterRenderClasses();
    const auto sheet = MakeAsset<CityShadowData>();
    sheet->unitList = {{"tower", {0.25f, 0.5f, 0.125f, 0.25f}}};
    engine::classOf<RD_BakeShadowManager>->FindField("m_ShadowSheetData")->write(
        static_cast<engine::Object*>(&manager), sheet.Get());
    manager.ClearAll();
  }
  static RD_BakeShadowPlane& NewPlane(const char* textureName, float x) {
    const auto texture = MakeAsset<engine::Texture>(1, 1);
    texture->SetName(textureName);
    auto& plane = SceneObject::New("plane").Add<RD_BakeShadowPlane>();
    plane.GetTransform().SetPosition({x, 0, 0});
    plane.m_ShadowPlaneVertex = {{0, 0, 0}, {1, 0, 1}, {1, 0, 0}, {0, 0, 1}};
    plane.m_shadowPlane_Renderer = &plane.Owner()->Add<MeshRenderer>();
    plane.m_shadowPlane_Renderer->SetSharedMaterial(MakeAsset<engine::Material>("Unlit"));
    plane.m_shadowPlane_Renderer->SharedMaterial()->SetMainTexture(texture);
    return plane;
  }
  const engine::Mesh& Mesh() { return *renderer.GetMesh(); }

  MeshRenderer& renderer = SceneObject::New("RD_BakeShadowManager").Add<MeshRenderer>();
  RD_BakeShadowManager& manager = renderer.Owner()->Add<RD_BakeShadowManager>();
};

TEST_F(ShadowsTest, DrawsAllPlanesAsOneMesh) {
  RD_BakeShadowPlane &tower = NewPlane("tower", 10), &other = NewPlane("unknown", 20);
  Steps(1);
  EXPECT_THAT(MeshRenderer::All(), ElementsAre(&renderer));
  EXPECT_THAT(Mesh().Triangles(), ElementsAre(0, 2, 1, 0, 1, 3, 4, 6, 5, 4, 5, 7));
  EXPECT_EQ(Mesh().Positions()[1], Vector3(11, 0.05f, 1));
  EXPECT_THAT(Mesh().TexturePoints(),
              ElementsAre(Vector2{0.25f, 0.5f}, Vector2{0.375f, 0.75f}, Vector2{0.375f, 0.5f},
                          Vector2{0.25f, 0.75f}, Vector2(), Vector2(), Vector2(), Vector2()));

  tower.SetEnabled(false), Steps(1);
  EXPECT_EQ(Mesh().Positions().size(), 4u);
  tower.SetEnabled(true);
  engine::DestroyNow(other.Owner()), Steps(1);
  EXPECT_EQ(Mesh().Positions()[0].x, 10) << "as many planes as before, but another one";

  tower.GetTransform().SetPosition({30, 0, 0}), Steps(2);
  EXPECT_EQ(Mesh().Positions()[0].x, 10);
  tower.m_ShadowVisDetect = &tower.Owner()->Add<RD_RenderVisDetect>(), Steps(2);
  EXPECT_EQ(Mesh().Positions()[0].x, 30);
}

TEST_F(ShadowsTest, OutliveTheirManager) {
  RD_BakeShadowPlane& plane = NewPlane("tower", 0);
  Steps(1);
  engine::DestroyNow(manager.Owner());
  Steps(1);
  EXPECT_TRUE(engine::Scenes::Loaded().Empty());
  engine::Scenes::Loaded().Raise(&engine::Scenes::Active());
  plane.SetEnabled(false);
}

}  // namespace
