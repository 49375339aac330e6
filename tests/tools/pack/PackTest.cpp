/*
 * Runs the pack program on small source trees and checks the bundles it makes, either through the
 * engine's loader or by reading their entries as JSON. Write lays out the sources, Pack runs the
 * program and keeps its messages, and Packed takes one asset out of a bundle. The later tests
 * cover the layout notation, in which shared parts and values are expanded into templates and
 * scenes. Several tests pack the same folder more than once, because what is packed again depends
 * on what the last run left.
 */
#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/assets/BundleFile.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/codecs/Json.h"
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
    // The path may climb out of source with two dots, which is how a second source folder is
    // filled.
    const std::string file = folder / ("source/" + path);
    Files::CreateFolder(file.substr(0, file.rfind('/')));
    Files::Write(file, bytes);
  }
  // moreSources is joined to the first source, so it has to bring its own colon, as in :generated.
  // The result is false when the program ends with anything but 0.
  bool Pack(const std::string& moreSources = "") {
    const std::string command = "cd \"" + folder.Path() + "\" && \"" + BuildPaths::PackProgram() +
                                "\" source" + moreSources + " package >output 2>&1";
    const bool succeeded = std::system(command.c_str()) == 0;
    output = Files::Read(folder / "output");
    return succeeded;
  }
  // Whatever the order of its members.
  nlohmann::json Packed(const std::string& bundle, const std::string& asset) {
    // at(0) takes the first asset of that name and throws if there is none, which fails the test.
    const BundleFile file(folder / ("package/" + bundle));
    return nlohmann::json::parse(file.Read(file.Entries().at(file.IndicesOf(asset).at(0))));
  }
  // All four channels get the shade, so a single byte tells which picture a pixel came from.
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
  Write("pt_ui.bd/UI_Box.json", "{}");
  Write("pt_ui.bd/City.scene.json", R"({"objects": [{"name": "Hall"}]})");
  Write("pt_ui.bd/note.txt", "hello");
  Write("pt_ui.bd/icon.sprite.png", Png(3, 3, 255));
  Write("pt_ui.bd/icon.sprite.png.json", R"({"pivot": [0, 0]})");
  Write("pt_ui.bd/UI3Atlas.atlas/ok.png", Png(10, 4, 100));
  Write("pt_ui.bd/UI3Atlas.atlas/tall.png", Png(6, 20, 200));
  Write("pt_ui.bd/UI3Atlas.atlas/tall.png.json", R"({"borders": [1, 2, 3, 4]})");
  Write("pt_ui.bd/UI3Atlas.atlas.json", R"({"wrap": "Repeat"})");
  EXPECT_TRUE(Pack()) << output;
  // The three are resources.bd, lua/lua_ui.ls and pt_ui.bd. wfs.json lies in no bundle and is
  // copied as it is.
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
  // Text files lose their ending here, while a Lua file keeps its own. The scene City is not
  // listed among the assets.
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
    // The loops go one pixel beyond each side: a picture's edge has to be repeated around it, or
    // filtering would mix in its neighbour. Top and Right already lie outside the area, so an area
    // from 1 with a width of 10 is read from 0 to 11.
    for (int y = int(area.y) - 1; y <= int(area.Top()); ++y)
      for (int x = int(area.x) - 1; x <= int(area.Right()); ++x)
        ASSERT_EQ(atlas.pixels[4 * (y * atlas.width + x)], side ? 200 : 100) << x << " " << y;
  }
}

TEST_F(PackTest, SourcesShareABundle) {
  Write("pt_ui.bd/written.txt", "");
  Write("../generated/pt_ui.bd/made.txt", "");
  EXPECT_TRUE(Pack(":generated")) << output;
  Content content;
  EXPECT_THAT(Bundle::Open(folder / "package/pt_ui.bd")->AssetNames(), ElementsAre("made", "written"));

  // Two sources may fill one bundle, but the same file in both has no winner, so packing fails.
  Write("../generated/pt_ui.bd/written.txt", "");
  EXPECT_FALSE(Pack(":generated"));
  EXPECT_THAT(output, HasSubstr("written.txt is in two sources"));
}

TEST_F(PackTest, PacksAgainOnlyWhatHasChangedOrFailed) {
  Write("a.bd/a.json", "{}");
  Write("b.bd/b.json", "{}");
  EXPECT_TRUE(Pack());
  EXPECT_TRUE(Pack());
  EXPECT_THAT(output, HasSubstr("0 of 2 bundles packed"));
  Write("b.bd/b.json", "{");
  // A failed bundle has to be tried and reported again although its source is unchanged, or the
  // second run would look like a success.
  for (int i = 0; i < 2; ++i) {
    EXPECT_FALSE(Pack());
    EXPECT_THAT(output, HasSubstr("error: b.bd, b: Can't load b from b.bd"));
    EXPECT_THAT(output, HasSubstr("1 of 2 bundles packed"));
  }
  Write("b.bd/b.json", R"({"tag": "new"})");
  Write("c.txt", "");
  EXPECT_TRUE(Pack()) << output;
  EXPECT_THAT(output, Not(HasSubstr("error")));

  Write("c.txt", "older");
  // The changed file now has a time older than its packed copy. It must still be copied, so being
  // newer cannot be the only test for a change.
  std::filesystem::last_write_time(folder / "source/c.txt",
                                   std::filesystem::last_write_time(folder / "source/a.bd/a.json"));
  EXPECT_TRUE(Pack());
  EXPECT_EQ(Files::Read(folder / "package/c.txt"), "older");
}

TEST_F(PackTest, PartsAreUsedWithOverridesAndTakeChildren) {
  Write("art.bd/Shapes.atlas/panel.png", Png(4, 4, 255));
  // In this notation + adds a component, ^ reaches a component on the template's root, and +=
  // appends to a list in it. @ is the object itself and @@ the root. A parameter can have a
  // default, as in size=20, and the line children marks where the children given by a user of the
  // part are placed.
  Write("look.parts", R"(
gold = #ff0000
part label(text size=20) +Text Content=$text FontSize=$size Color=$gold,0.5  # a comment
part say(id) ^UI_Language m_LangeuageTextList+=@ m_LanguageIntList+=$id
part window(title=none)
  Panel +Image Sprite=&panel
    if $title
      Title label($title size=40)
    children
    Close +Button Clicked=[{target=@@ operation=SetActive argument=false}]
)");
  // The loop makes BoxPlain and BoxTitled. Words goes into the Panel, at its children line. Close
  // is already there, so it is changed instead of added, and ./Beside stays directly under the
  // box.
  Write("ui.bd/Boxes.layout", R"(
for name title in [Plain none] [Titled "No. # 1"]
  Box$name inset=0 window($title)
    Words label(Hello) say(7)
    Close active=false
    ./Beside
)");
  ASSERT_TRUE(Pack()) << output;
  const auto box = Packed("ui.bd", "BoxTitled");
  const auto& inPanel = box["children"][0]["children"];
  EXPECT_EQ(box["children"][0]["components"][0]["Sprite"],
            R"({"$asset": "Shapes", "part": "panel", "bundle": "art.bd"})"_json);
  // These are Title, Words and Close, in the order of the part.
  ASSERT_EQ(inPanel.size(), 3u);
  // $gold,0.5 adds an alpha to #ff0000 and gives 1, 0, 0, 0.5. The 40 replaces the default size,
  // and a # inside quotes starts no comment.
  EXPECT_EQ(inPanel[0]["components"][0],
            R"({"$class": "Text", "Content": "No. # 1", "FontSize": 40, "Color": [1, 0, 0, 0.5]})"_json);
  EXPECT_EQ(inPanel[1]["components"][0]["FontSize"], 20);
  EXPECT_EQ(inPanel[2]["active"], false);
  EXPECT_EQ(inPanel[2]["components"][0]["Clicked"][0]["target"]["$ref"], "BoxTitled");
  EXPECT_EQ(box["children"][1]["name"], "Beside");
  EXPECT_EQ(box["components"][0], R"({"$class": "UI_Language", "m_LanguageIntList": [7],
                                      "m_LangeuageTextList": [{"$ref": "BoxTitled/Panel/Words"}]})"_json);
  // A title of none makes the condition false, so only Words and Close remain.
  EXPECT_EQ(Packed("ui.bd", "BoxPlain")["children"][0]["children"].size(), 2u);
}

// With both edges given, the rectangle stretches and a width is ignored: left 10 and right 30 give
// the size -(10 + 30) = -40 and the position (10 - 30) / 2 = -10. With one edge, anchor and pivot
// move to that edge, unless a pivot is given: right 10, width 100 and pivot 0.5 give -10 - 50 =
// -60. With no edge the rectangle stays centred.
TEST_F(PackTest, RectanglesAreToldByTheirEdges) {
  // The anchors, the pivot, the position and the size, along x.
  const std::pair<std::string, std::vector<double>> cases[] = {
      {"top=0", {0, 1, 0.5, 0, 0}},
      {"left=10 right=30 width=5", {0, 1, 0.5, -10, -40}},
      {"left=10 width=100", {0, 0, 0, 10, 100}},
      {"right=10 size=100,20", {1, 1, 1, -10, 100}},
      {"right=10 width=100 pivot=0.5,0.5", {1, 1, 0.5, -60, 100}},
      {"size=100 x=7", {0.5, 0.5, 0.5, 7, 100}},
      {"size=100\tx=7\t#\ttabs", {0.5, 0.5, 0.5, 7, 100}},
      {"anchors=0.5,0,1,1 inset=10", {0.5, 1, 0.5, 0, -20}},
  };
  // Each case becomes a child of one object, in order, so children[i] belongs to cases[i].
  std::string layout = "Cases\n";
  for (size_t i = 0; i < std::size(cases); ++i)
    layout += "  Case" + std::to_string(i) + " " + cases[i].first + "\n";
  Write("ui.bd/Cases.layout", layout);
  ASSERT_TRUE(Pack()) << output;
  const auto children = Packed("ui.bd", "Cases")["children"];
  for (size_t i = 0; i < std::size(cases); ++i) {
    std::vector<double> numbers;
    // Element 0 is the x of each pair; the y values are not compared.
    for (const char* key : {"AnchorMin", "AnchorMax", "Pivot", "AnchoredPosition", "SizeDelta"})
      numbers.push_back(children[i]["rect"][key][0]);
    EXPECT_EQ(numbers, cases[i].second) << cases[i].first;
  }
}

TEST_F(PackTest, ListsAndSharedValuesFollowTheSources) {
  Write("look.parts", "kind = old");
  Write("a.bd/Smoke.json", "{}");
  Write("b.bd/Fire.layout", "Fire tag=$kind");
  Write("scenes/Start.scene.layout", "for name in assets(b.bd template)\n  Pool$name");
  ASSERT_TRUE(Pack()) << output;
  // Only b.bd uses the value, so a.bd must not be packed again.
  Write("look.parts", "kind = new");
  ASSERT_TRUE(Pack()) << output;
  EXPECT_THAT(output, HasSubstr("1 of 2 bundles packed"));
  EXPECT_EQ(Packed("b.bd", "Fire")["tag"], "new");
  // The scene's own source stays the same, but its loop lists the templates of b.bd, so a new one
  // there has to rebuild it. The names come sorted, with Ash before Fire.
  Write("b.bd/Ash.json", "{}");
  ASSERT_TRUE(Pack()) << output;
  EXPECT_EQ(Files::Read(folder / "package/scenes/Start.json"),
            R"({"objects":[{"name":"PoolAsh"},{"name":"PoolFire"}]})");
}

TEST_F(PackTest, NamesALayoutsTemplatesAfterItsFolder) {
  // The template is named after the folder and its own object, Gfx/Torch; the file name Fires has
  // no part in it.
  Write("resources.bd/Gfx/Fires.layout", "Torch tag=small");
  ASSERT_TRUE(Pack()) << output;
  EXPECT_EQ(Packed("resources.bd", "Gfx/Torch")["tag"], "small");
}

TEST_F(PackTest, FailsOnANameThatLeadsNowhere) {
  // The same name in two bundles makes *twin ambiguous, and the program asks which one is meant.
  Write("a.bd/twin.txt", "");
  Write("b.bd/twin.txt", "");
  const std::pair<std::string, std::string> cases[] = {
      {"Box tag=$gone", "Start.scene.layout:2: there is no value gone"},
      {"Box gone", "there is no part gone"},
      {"Box box(gone=1)", "box has no parameter gone"},
      {"Box +Image Gone=1", "Image has no field Gone"},
      {"Box +Image Sprite=&gone", "Start.scene.layout:2: there is no asset gone"},
      {"Box +RowList TemplateName=*twin", "say which"},
      {"Box +Slider Fill=@Gone", "refers to the object Gone, which is missing"},
      {"Box\n\tLid", "Start.scene.layout:3: a line is indented by two spaces"},
  };
  for (const auto& [line, message] : cases) {
    Write("scenes/Start.scene.layout", "part box\n" + line);
    EXPECT_FALSE(Pack()) << line;
    EXPECT_THAT(output, HasSubstr(message));
  }
}

}  // namespace
}  // namespace engine
