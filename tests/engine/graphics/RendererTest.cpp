#include <gmock/gmock.h>

#include "engine/core/ClassInfo.h"
#include "engine/graphics/Classes.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

TEST(Renderer, CopiesItsMaterialAtFirstUseAndTakesTheCopyAlong) {
  App app;
  const Held<Material> shared = MakeAsset<Material>("Lit");
  MeshRenderer& first = SceneObject::New("First").Add<MeshRenderer>();
  MeshRenderer& second = SceneObject::New("Second").Add<MeshRenderer>();
  first.SetSharedMaterial(shared);
  second.SetSharedMaterial(shared);

  const Ref<Material> own = first.OwnMaterial();
  EXPECT_NE(own, shared);
  EXPECT_EQ(first.OwnMaterial(), own);
  own->SetMainColor({1, 0, 0, 1});
  EXPECT_EQ(second.SharedMaterial(), shared);
  EXPECT_EQ(shared->MainColor(), Color::White());

  Destroy(first.Owner());
  app.Step(0.1f);
  EXPECT_FALSE(own);
  EXPECT_TRUE(shared);
}

TEST(Renderer, KnowsItsBoundsRightAfterAChange) {
  App app;
  const Held<Mesh> mesh = MakeAsset<Mesh>();
  mesh->SetPositions({{0, 0, 0}, {4, 0, 0}, {4, 2, 0}});
  MeshRenderer& renderer = SceneObject::New("Thing").Add<MeshRenderer>();
  renderer.SetMesh(mesh);
  EXPECT_EQ(renderer.WorldBounds(), Bounds::Around({0, 0, 0}, {4, 2, 0}));
  renderer.GetTransform().SetAngles({0, 0, 90});
  EXPECT_NEAR(renderer.WorldBounds().Low().x, -2, 1e-4f);
  EXPECT_NEAR(renderer.WorldBounds().High().y, 4, 1e-4f);
  mesh->SetPositions({{0, 0, 0}, {8, 0, 0}});
  EXPECT_NEAR(renderer.WorldBounds().High().y, 8, 1e-4f);
}

TEST(Mesh, ComputesNormalsAndRefusesCornersThatItDoesNotHave) {
  Mesh mesh;
  mesh.SetPositions({{0, 0, 0}, {0, 0, 1}, {1, 0, 0}});
  mesh.SetTriangles({0, 1, 2});
  mesh.RecomputeNormals();
  EXPECT_THAT(mesh.Normals(), testing::Each(Vector3::Up()));
  EXPECT_THROW(mesh.SetTriangles({0, 1, 3}), std::out_of_range);
  EXPECT_THROW(mesh.SetTriangles({0, 1}), std::out_of_range);
  mesh.SetPositions({{0, 0, 0}});
  mesh.RecomputeNormals();  // its triangle has lost two corners
  EXPECT_THAT(mesh.Normals(), testing::ElementsAre(Vector3()));
  mesh.Clear();
  EXPECT_TRUE(mesh.Triangles().empty());
}

TEST(Material, KeepsItsValuesUnderAnotherShader) {
  Material material("Lit");
  material.SetNumber("_Cutoff", 0.25f);
  material.SetMainTexture(Texture::White());
  material.SetShader(Shader::Find("Lit Cutout"));
  EXPECT_EQ(material.GetNumber("_Cutoff"), 0.25f);
  EXPECT_EQ(material.MainTexture(), Texture::White());
  EXPECT_TRUE(material.Has("_MainTex"));
  EXPECT_TRUE(material.Has("_AdditiveColor")) << "declared by the shader";
  EXPECT_EQ(material.GetNumber("_Saturate"), 1);
  EXPECT_FALSE(material.Has("_DiffuseColor"));
  EXPECT_EQ(Shader::Find("Nowhere"), nullptr);
}

TEST(GraphicsClasses, TakeAuthoredFieldsByName) {
  App app;
  RegisterSceneClasses();
  RegisterGraphicsClasses();
  SceneObject& object = SceneObject::New("Camera");
  Component* camera = object.Add(*ClassInfo::Find("Camera"));
  ASSERT_TRUE(camera);
  const auto set = [&](const char* name, const Value& value) {
    ClassInfo::Find("Camera")->FindField(name)->write(camera, value);
  };
  set("Clear", "Depth");
  set("Viewport", Rect{0, 0, 0.5f, 1});
  const SceneObject& copy = SceneObject::Copy(object);
  const ClassInfo& type = *ClassInfo::Find("Camera");
  const Component* copied = copy.Get(type);
  EXPECT_EQ(type.FindField("Clear")->read(copied).Integer(), 2);
  EXPECT_EQ(*type.FindField("Viewport")->read(copied).As<Rect>(), (Rect{0, 0, 0.5f, 1}));
}

}  // namespace
}  // namespace engine
