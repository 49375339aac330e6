#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/assets/Classes.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/graphics/Classes.h"
#include "engine/graphics/Sprite.h"
#include "engine/platform/Files.h"
#include "engine/scene/Classes.h"
#include "support/BuildPaths.h"
#include "support/TemporaryFolder.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

struct PackTest : testing::Test {
  void Write(const std::string& path, std::string_view bytes) {
    const std::string file = folder / ("source/" + path);
    Files::CreateFolder(file.substr(0, file.rfind('/')));
    Files::Write(file, bytes);
  }
  bool Pack(const std::string& moreSources = "") {
    const std::string command = BuildPaths::PackProgram() + " " + (folder / "source") + moreSources + " " +
                                (folder / "package") + " > " + (folder / "output") + " 2>&1";
    const bool succeeded = std::system(command.c_str()) == 0;
    output = Files::Read(folder / "output");
    return succeeded;
  }
  static std::string Png(int width, int height, uint8_t shade) {
    return Picture{width, height, std::vector<uint8_t>(4 * width * height, shade)}.EncodePng();
  }

  TemporaryInstallation folder;
  std::string output;
};

TEST_F(PackTest, FoldersBecomeBundles) {
  Write("wfs.json", "{}");
  Write("resources.bd/Gfx/Boom.json", "{}");
  Write("lua/lua_ui.ls/main.lua", "return 1");
  Write("pt_ui.bd/UI_Box.json", R"({"components": [{"$class": "OfTomorrow"}]})");
  Write("pt_ui.bd/City.scene.json", R"({"objects": [{"name": "Hall"}]})");
  Write("pt_ui.bd/note.txt", "hello");
  Write("pt_ui.bd/icon.sprite.png", Png(3, 3, 255));
  Write("pt_ui.bd/icon.sprite.png.json", R"({"pivot": [0, 0]})");
  Write("pt_ui.bd/UI3Atlas.atlas/ok.png", Png(10, 4, 100));
  Write("pt_ui.bd/UI3Atlas.atlas/tall.png", Png(6, 20, 200));
  Write("pt_ui.bd/UI3Atlas.atlas/tall.png.json", R"({"borders": [1, 2, 3, 4]})");
  Write("pt_ui.bd/UI3Atlas.atlas.json", R"({"wrap": "Repeat"})");
  EXPECT_TRUE(Pack()) << output;
  EXPECT_THAT(output, HasSubstr("warning: pt_ui.bd, UI_Box: Unknown component class OfTomorrow"));
  EXPECT_THAT(output, HasSubstr("3 of 3 bundles packed"));

  RegisterSceneClasses();
  RegisterAssetClasses();
  RegisterGraphicsClasses();
  Content content;
  const Ref<Bundle> ui = Bundle::Open(folder / "package/pt_ui.bd");
  const Ref<Bundle> lua = Bundle::Open(folder / "package/lua/lua_ui.ls");
  ASSERT_TRUE(ui && lua);
  EXPECT_EQ(lua->Name(), "lua/lua_ui.ls");
  EXPECT_EQ(lua->Load<TextAsset>("main.lua")->Text(), "return 1");
  EXPECT_THAT(ui->AssetNames(), ElementsAre("UI3Atlas", "UI_Box", "icon", "note"));
  EXPECT_TRUE(Resources::Load("Gfx/Boom"));
  EXPECT_EQ(ui->Load<Sprite>("icon")->Pivot(), Vector2());
  EXPECT_EQ(Files::Read(folder / "package/wfs.json"), "{}");

  const std::vector<Ref<Sprite>> sprites = ui->LoadAll<Sprite>("UI3Atlas");
  ASSERT_EQ(sprites.size(), 2u);
  EXPECT_EQ(sprites[0]->Size(), (Vector2{10, 4}));
  EXPECT_EQ(sprites[1]->Borders(), (Vector4{1, 2, 3, 4}));
  EXPECT_EQ(sprites[1]->GetTexture()->GetWrap(), Texture::Wrap::Repeat);
  const Picture atlas = sprites[1]->GetTexture()->Pixels();
  for (int side = 0; side < 2; ++side) {
    const Rect& area = sprites[side]->Area();
    for (int y = int(area.y) - 1; y <= int(area.Top()); ++y)
      for (int x = int(area.x) - 1; x <= int(area.Right()); ++x)
        ASSERT_EQ(atlas.pixels[4 * (y * atlas.width + x)], side ? 200 : 100) << x << " " << y;
  }
}

TEST_F(PackTest, SourcesShareABundle) {
  const std::string generated = ":" + (folder / "generated");
  Write("pt_ui.bd/written.txt", "");
  Write("../generated/pt_ui.bd/made.txt", "");
  EXPECT_TRUE(Pack(generated)) << output;
  Content content;
  EXPECT_THAT(Bundle::Open(folder / "package/pt_ui.bd")->AssetNames(), ElementsAre("made", "written"));

  Write("../generated/pt_ui.bd/written.txt", "");
  EXPECT_FALSE(Pack(generated));
  EXPECT_THAT(output, HasSubstr("written.txt is in two sources"));
}

TEST_F(PackTest, PacksAgainOnlyWhatHasChangedOrFailed) {
  Write("a.bd/a.json", "{}");
  Write("b.bd/b.json", "{}");
  EXPECT_TRUE(Pack());
  EXPECT_TRUE(Pack());
  EXPECT_THAT(output, HasSubstr("0 of 2 bundles packed"));
  Write("b.bd/b.json", "{");
  for (int i = 0; i < 2; ++i) {
    EXPECT_FALSE(Pack());
    EXPECT_THAT(output, HasSubstr("error: b.bd, b: Can't load b from b.bd"));
    EXPECT_THAT(output, HasSubstr("1 of 2 bundles packed"));
  }
  Write("b.bd/b.json", R"({"tag": "new"})");
  EXPECT_TRUE(Pack()) << output;
  EXPECT_THAT(output, Not(HasSubstr("error")));
}

}  // namespace
}  // namespace engine
