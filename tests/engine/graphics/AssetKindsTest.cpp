#include <gmock/gmock.h>

#include "engine/assets/BundleWriter.h"
#include "engine/assets/Content.h"
#include "engine/graphics/Classes.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Sprite.h"
#include "support/TemporaryFolder.h"

namespace engine {
namespace {

TEST(AssetKinds, BundlesHoldPicturesAndMaterials) {
  RegisterGraphicsClasses();
  const TemporaryFolder folder;
  Picture picture{8, 4, std::vector<uint8_t>(8 * 4 * 4, 200)};
  BundleWriter("graphics.bd")
      .Add("UI3Atlas", "texture", picture.EncodePng(),
           R"({"wrap": "Repeat", "sprites": [{"name": "left", "area": [0, 0, 4, 4], "borders": [1, 1, 1, 1]},
                                             {"name": "right", "area": [4, 0, 4, 4]}]})")
      .Add("icon", "sprite", picture.EncodeJpeg(90), R"({"pivot": [0, 1]})")
      .Add("red", "material",
           R"({"shader": "Unlit", "_Color": [1, 0, 0], "_Shine": 0.5, "_MainTex": {"$asset": "UI3Atlas"}})")
      .Add("warm", "shaders", R"(["Unlit", "Flat"])")
      .Add("bad picture", "texture", "no picture")
      .Add("bad material", "material", R"({"shader": "none"})")
      .Add("new shader", "shader", "void main() {}", R"({"shader": "Unlit"})")
      .Save(folder / "graphics.bd");
  Content content;
  const Ref<Bundle> bundle = Bundle::Open(folder / "graphics.bd");

  const std::vector<Ref<Sprite>> sprites = bundle->LoadAll<Sprite>("UI3Atlas");
  ASSERT_EQ(sprites.size(), 2u);
  EXPECT_EQ(sprites[0]->Name(), "left");
  EXPECT_EQ(sprites[0]->Borders(), (Vector4{1, 1, 1, 1}));
  EXPECT_EQ(sprites[1]->TextureArea(), (Rect{0.5f, 0, 0.5f, 1}));
  EXPECT_EQ(sprites[1]->GetTexture(), bundle->Load<Texture>("UI3Atlas"));
  EXPECT_EQ(sprites[1]->GetTexture()->GetWrap(), Texture::Wrap::Repeat);

  const Ref<Sprite> icon = bundle->Load<Sprite>("icon");
  EXPECT_EQ(icon->Name(), "icon");
  EXPECT_EQ(icon->Area(), (Rect{0, 0, 8, 4}));
  EXPECT_EQ(icon->Pivot(), (Vector2{0, 1}));

  const Ref<Material> red = bundle->Load<Material>("red");
  EXPECT_EQ(red->GetShader(), Shader::Find("Unlit"));
  EXPECT_EQ(red->MainColor(), (Color{1, 0, 0, 1}));
  EXPECT_EQ(red->GetNumber("_Shine"), 0.5f);
  EXPECT_EQ(red->MainTexture(), sprites[0]->GetTexture());

  EXPECT_EQ(bundle->Load<ShaderCollection>("warm")->Count(), 2);

  for (const char* bad : {"bad picture", "bad material", "new shader"})
    EXPECT_FALSE(bundle->Load(bad)) << bad;
}

}  // namespace
}  // namespace engine
