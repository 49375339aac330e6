#include <gmock/gmock.h>

#include <set>

#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/platform/Files.h"
#include "engine/scene/App.h"
#include "engine/ui/Images.h"
#include "util/BufferExtensions.h"
#include "util/CommonUtil.h"
#include "util/MultiKeyDictionary.h"
#include "util/OverrideBehaviour.h"

namespace {

using namespace engine;
using testing::ElementsAre;

TEST(CommonUtil, ChangesMapsAndLists) {
  OrderedMap<int, std::vector<std::string>> lists;
  CommonUtil::AddToList(CommonUtil::AddToList(lists, 1, "a"), 1, "a");
  EXPECT_THAT(lists[1], ElementsAre("a"));
  CommonUtil::AddToList(lists, 1, "a", false);
  EXPECT_THAT(lists[1], ElementsAre("a", "a"));

  OrderedMap<int, std::string> map{{1, "a"}, {2, "b"}, {3, "a"}};
  std::string removed;
  CommonUtil::RemoveFromDic<int, std::string>(
      map, [](const std::string& value) { return value == "a"; },
      [&](std::string& value) { removed += value; });
  EXPECT_EQ(removed, "aa");
  EXPECT_EQ(CommonUtil::ForeachToString(CommonUtil::AddRep(map, 1, "c")), "[2, b], [1, c], ");
  EXPECT_EQ(CommonUtil::ForeachToString(std::vector{1, 2}), "1, 2");
  const auto isLarge = [](int each) { return each > 1; };
  EXPECT_EQ(CommonUtil::FindItem(std::vector{1, 2, 3}, isLarge), 2);
  EXPECT_THAT(CommonUtil::FindAllItem(std::vector{1, 2, 3}, isLarge), ElementsAre(2, 3));
  const std::set a{1, 2, 3}, b{2, 3, 4};
  EXPECT_THAT(CommonUtil::GetIntersectionSet(a, b), ElementsAre(2, 3));
  EXPECT_THAT(CommonUtil::GetDifferenceSet(a, b), ElementsAre(1));

  MultiKeyDictionary<int, int, std::string> byTwo;
  byTwo[1][2] = "x";
  EXPECT_TRUE(byTwo.ContainsKey(1, 2));
  EXPECT_FALSE(byTwo.ContainsKey(1, 1));
  EXPECT_FALSE(byTwo.ContainsKey(2, 2));
}

TEST(CommonUtil, MovesTurnsAndNames) {
  Vector3 next;
  EXPECT_EQ(CommonUtil::MoveToPoint({0, 0, 0}, {3, 4, 0}, 2, next), 0);
  EXPECT_LT(Distance(next, {1.2f, 1.6f, 0}), 1e-6f);
  EXPECT_EQ(CommonUtil::MoveToPoint({0, 0, 0}, {3, 4, 0}, 7, next), 2);
  EXPECT_EQ(next, Vector3(3, 4, 0));
  EXPECT_FLOAT_EQ(CommonUtil::GetRotateY({1, 5, 0}), 90);
  EXPECT_FLOAT_EQ(CommonUtil::GetRotateY({0, 0, -1}), 180);
  EXPECT_LT(Distance(CommonUtil::GetRotatV(90), {1, 0, 0}), 1e-6f);
  EXPECT_LT(Distance(CommonUtil::RotateVecotrAtXZ({1, 5, 0}, 90), {0, 5, -1}), 1e-6f);
  EXPECT_EQ(CommonUtil::Approach(1, 3, 1.5f), 2.5f);
  EXPECT_EQ(CommonUtil::Approach(3, 1, 5), 1);
  EXPECT_EQ(CommonUtil::ToRectInt({0.5f, -1.9f, 10.9f, 3.2f}), (RectInt{0, -1, 10, 3}));

  EXPECT_EQ(CommonUtil::GetStandardPath("a\\b///c"), "a/b/c");
  EXPECT_EQ(CommonUtil::GetFileName("Deco/tree_01.txt"), "tree_01");
  EXPECT_EQ(CommonUtil::GetFileName("Deco/tree_01.txt", true), "tree_01.txt");
  EXPECT_EQ(CommonUtil::GetFileName("Deco.d/tree"), "tree");
  EXPECT_EQ(CommonUtil::GetFilePostfix("Deco.d/tree"), "");
  EXPECT_EQ(CommonUtil::GetParentFolderPath("a/b/c.txt"), "a/");
  EXPECT_TRUE(CommonUtil::IsPic("a/b.JPG"));
  EXPECT_FALSE(CommonUtil::IsPic("png"));
  EXPECT_EQ(CommonUtil::RemovePostfix_Instance("Tank(Clone)(Clone)"), "Tank");
}

TEST(CommonUtil, WalksObjectsParentsFirst) {
  SceneObject& root = SceneObject::New("root");
  SceneObject& a = SceneObject::New("a", &root.GetTransform());
  SceneObject::New("a1", &a.GetTransform());
  SceneObject::New("b", &root.GetTransform());
  a.SetActive(false);
  std::string names;
  const auto note = [&](SceneObject& object) { names += object.Name() + " "; };
  CommonUtil::forAllChildren(&root, note);
  CommonUtil::forAllChildren(&root, note, false);
  CommonUtil::forAllChildren(nullptr, note);
  EXPECT_EQ(names, "root a a1 b a a1 b ");

  root.GetTransform().SetLocalPosition({1, 2, 3});
  CommonUtil::SetLocalPos(&root.GetTransform(), 9, CommonUtil::EnumVector::y);
  EXPECT_EQ(root.GetTransform().LocalPosition(), Vector3(1, 9, 3));
}

TEST(CommonUtil, FindsWhatTheMousePointsAt) {
  App app;
  Screen screen{Screen::Kind::None, 800, 600};
  Input input;
  SceneObject& eye = SceneObject::New("eye");
  const Camera& camera = eye.Add<Camera>();
  eye.GetTransform().SetPosition({3, 30, 4});
  eye.GetTransform().SetAngles({90, 0, 0});
  SceneObject& box = SceneObject::New("box");
  box.Add<BoxCollider>();
  box.GetTransform().SetPosition({3, 0, 4});

  input.Press({400, 300});
  input.PressKey(Key('w'));
  input.PressKey(Key('a'));
  app.Step(0.1f);
  EXPECT_EQ(CommonUtil::GetMoveInput(), Vector2(-1, 1));
  EXPECT_TRUE(CommonUtil::IsMouseButtonOnly(0));
  EXPECT_EQ(CommonUtil::GetMonoByMouse<BoxCollider>(camera)->Owner(), &box);
  EXPECT_FALSE(CommonUtil::GetMonoByMouse<Camera>(camera));
  CommonUtil::followMouse(&box.GetTransform(), camera, 2);
  EXPECT_LT(Distance(box.GetTransform().Position(), {3, 2, 4}), 1e-3f);
  EXPECT_FALSE(CommonUtil::GetMousePointOnHorizontal(camera, 31)) << "it lies behind the camera";
  input.PressButton(1);
  app.Step(0.1f);
  EXPECT_FALSE(CommonUtil::IsMouseButtonOnly(0));
}

TEST(CommonUtil, MeasuresAndChangesWhatIsDrawn) {
  App app;
  const Held<Mesh> mesh = MakeAsset<Mesh>();
  mesh->SetPositions({{0, 0, 0}, {1, 1, 1}});
  SceneObject& root = SceneObject::New("root");
  root.GetTransform().SetPosition({5, 0, 0});
  EXPECT_EQ(CommonUtil::GetBounds(root), (Bounds{{5, 0, 0}, {}}));
  const Held<Material> shared = MakeAsset<Material>("Lit");
  for (const float x : {1.0f, 3.0f}) {
    SceneObject& part = SceneObject::New("part", &root.GetTransform());
    part.GetTransform().SetLocalPosition({x, 0, 0});
    part.Add<MeshRenderer>().SetMesh(mesh);
    part.Get<MeshRenderer>()->SetSharedMaterial(shared);
  }
  EXPECT_EQ(CommonUtil::GetBounds(root), Bounds::Around({6, 0, 0}, {9, 1, 1}));

  CommonUtil::ChangeShader(&root, Shader::Find("Unlit"));
  for (const auto& part : root.GetAllBelow<MeshRenderer>())
    EXPECT_EQ(part->SharedMaterial()->GetShader()->Name(), "Unlit");
  EXPECT_EQ(shared->GetShader()->Name(), "Lit") << "others may use it";
}

TEST(CommonUtil, ShowsPicturesOfTheDisk) {
  App app;
  const std::string file = testing::TempDir() + "varnmark-two-pixels.png";
  Files::Write(file, Picture{2, 1, {0, 0, 0, 255, 200, 100, 0, 255}}.EncodePng());
  Image& image = SceneObject::NewRect("image").Add<Image>();
  EXPECT_TRUE(CommonUtil::LoadImage(&image, file));
  ASSERT_TRUE(image.GetSprite());
  const Texture& texture = *image.GetSprite()->GetTexture();
  EXPECT_EQ(texture.Size(), Vector2(2, 1));
  EXPECT_THAT(CommonUtil::ScaleTextureBilinear(texture, 4, 1)->Pixels().pixels,
              ElementsAre(0, 0, 0, 255, 50, 25, 0, 255, 150, 75, 0, 255, 200, 100, 0, 255));

  Files::Write(file, "no picture");
  EXPECT_FALSE(CommonUtil::LoadImage(&image, file));
  Files::Delete(file);
  EXPECT_FALSE(CommonUtil::LoadImage(&image, file));
  EXPECT_EQ(image.GetSprite()->GetTexture(), &texture);
}

TEST(OverrideBehaviour, EqualsOnlyItself) {
  App app;
  SceneObject& object = SceneObject::New("object");
  const auto &a = object.Add<OverrideBehaviour>(), &b = object.Add<OverrideBehaviour>();
  EXPECT_TRUE(a.Equals(&a));
  EXPECT_FALSE(a.Equals(&b));
  EXPECT_NE(a.GetHashCode(), b.GetHashCode());
}

TEST(Buffers, CopyTheirFirstElements) {
  std::vector<uint8_t> buffer{1, 2, 3}, array{7, 8};
  BufferExtensions::CopyFromFastRealSize<uint8_t>(buffer, &array, 1);
  EXPECT_EQ(buffer, (std::vector<uint8_t>{7, 2, 3}));
  BufferExtensions::CopyToFastRealSize<uint8_t>(buffer, &array, 2);
  EXPECT_EQ(array, (std::vector<uint8_t>{7, 2}));
  try {
    BufferExtensions::CopyFromFastRealSize<uint8_t>(buffer, &array, 10);
    FAIL();
  } catch (const std::out_of_range& error) {
    EXPECT_STREQ(error.what(), "nativeArrayis shorter than10");
  }
  EXPECT_THROW(BufferExtensions::CopyToFastRealSize<uint8_t>(buffer, nullptr, 0), std::invalid_argument);
}

}  // namespace
