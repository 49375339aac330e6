/*
 * Loads templates, scenes and data assets written as JSON and checks the objects made from them. A
 * template is loaded from a bundle as a sleeping object, and SceneObject::Copy turns it into a
 * live one whose references point into the copy. Unknown or unfitting parts are left out with a
 * message, while a damaged template fails as a whole. Scenes and built-in resources are read by
 * the same rules from bundles or from files in the package's folder.
 */
#include "engine/assets/ContentFixture.h"
#include "engine/assets/Resources.h"
#include "engine/core/Class.h"
#include "engine/platform/Files.h"
#include "support/WaitUntil.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct TemplateTest : ContentFixture {
  // Opens the JSON as UI_Box, next to the assets that it may refer to. The bundle stays open under
  // its built name, so a test that calls this again must close templates.bd first.
  Ref<SceneObject> Load(const std::string& json) {
    const Ref<Bundle> bundle = Open(BundleWriter("templates.bd")
                                        .Add("UI_Box", "template", json)
                                        .Add("atlas", "sheet", "ok\ncancel")
                                        .Add("note", "text", "hello")
                                        .Add("circle", "template",
                                             R"({"components": [{"$class": "Badge",
                                                 "m_kTemplate": {"$asset": "circle"}}]})"));
    return bundle->Load<SceneObject>("UI_Box");
  }
};

TEST_F(TemplateTest, CopiesObjectsFieldsAndReferences) {
  // Opened first, as the reference to "far" names this bundle and is resolved when the template is
  // loaded.
  Open(BundleWriter("other.bd").Add("far", "sheet", "flag"), "other.bd");
  const Ref<SceneObject> box = Load(R"({
    "tag": "window", "layer": 5,
    "rect": {"AnchorMin": [0, 1], "AnchorMax": [1, 1], "SizeDelta": [-20, 40], "AnchoredPosition": [3, 4]},
    "components": [{"$class": "Badge", "m_iCount": 7, "m_kColor": [1, 0.5, 0],
                    "m_kStamp": {"$asset": "atlas", "part": "cancel"}, "m_kText": {"$asset": "note"},
                    "m_kParts": [{"$ref": "Row/Icon"}, {"$ref": "Icon"}, {"$ref": "UI_Box"}]}],
    "children": [
      {"name": "Icon", "active": false},
      {"name": "Row", "transform": {"LocalPosition": [1, 2, 3]},
       "components": [{"$class": "Badge", "Enabled": false, "m_kNeighbour": {"$ref": "UI_Box"},
                       "m_kParts": [{"$ref": "Icon"}],
                       "m_kStamp": {"$asset": "far", "part": "flag", "bundle": "other.bd"}}],
       "children": [{"name": "Icon"}]}
    ]})");
  EXPECT_THAT(log, IsEmpty());
  ASSERT_TRUE(box);
  EXPECT_EQ(box->Get<Badge>()->created, 0) << "a template sleeps";
  EXPECT_FALSE(Scenes::FindObject("UI_Box"));

  SceneObject& canvas = SceneObject::NewRect("canvas");
  canvas.GetRect()->SetSizeDelta({1000, 600});
  SceneObject& copy = SceneObject::Copy(*box, &canvas.GetTransform());
  EXPECT_EQ(copy.Name(), "UI_Box(Clone)");
  EXPECT_EQ(copy.Tag(), "window");
  EXPECT_EQ(copy.Layer(), 5);
  // The anchors span the canvas's width and lie on its top edge, so the size is 1000 - 20 = 980 by
  // 0 + 40 = 40.
  EXPECT_EQ(copy.GetRect()->Size(), (Vector2{980, 40}));
  EXPECT_EQ(copy.GetRect()->AnchoredPosition(), (Vector2{3, 4}));
  // Measured from the middle of the canvas, whose top edge is at 600 / 2 = 300: the anchored
  // position (3, 4) becomes (3, 304).
  EXPECT_EQ(copy.GetTransform().LocalPosition(), Vector3(3, 304));

  const Ref<Badge> badge = copy.Get<Badge>();
  const Ref<Transform> icon = copy.GetTransform().Child("Icon"), row = copy.GetTransform().Child("Row");
  EXPECT_EQ(badge->created, 1);
  EXPECT_EQ(badge->m_iCount, 7);
  // Three numbers make a colour with an alpha of 1.
  EXPECT_EQ(badge->m_kColor, (Color{1, 0.5f, 0, 1}));
  EXPECT_EQ(badge->m_kStamp->Name(), "cancel");
  EXPECT_EQ(badge->m_kText->Text(), "hello");
  // A path starts from the object that has the component: "Row/Icon" and "Icon" are two different
  // objects, and "UI_Box" is the copy itself, although it is now called UI_Box(Clone).
  EXPECT_THAT(badge->m_kParts, ElementsAre(row->Child("Icon")->Owner(), icon->Owner(), &copy));
  EXPECT_FALSE(icon->Owner()->ActiveSelf());
  EXPECT_EQ(row->LocalPosition(), Vector3(1, 2, 3));
  const Ref<Badge> other = row->Get<Badge>();
  EXPECT_FALSE(other->Enabled());
  EXPECT_EQ(other->m_kNeighbour, badge);
  EXPECT_EQ(other->m_kParts[0], row->Child("Icon")->Owner()) << "the nearest one is meant";
  EXPECT_EQ(other->m_kStamp->Name(), "flag");
}

TEST_F(TemplateTest, LeavesOutWhatItDoesNotKnow) {
  const Ref<SceneObject> box = Load(R"({
    "shape": "round",
    "components": [{"$class": "Hologram"}, {"$class": "TextAsset"},
                   {"$class": "Badge", "m_iSpin": 1, "m_iCount": "many", "m_kText": {"$asset": "gone"},
                    "m_kStamp": {"$asset": "atlas"}, "m_kNeighbour": {"$ref": "nobody"},
                    "m_kTemplate": {"$secret": 1}, "m_kColor": [0, 1, 0, 0.5]}]})");
  ASSERT_TRUE(box);
  // Hologram is no known class and TextAsset is an asset, not a component, so neither is added to
  // the object.
  EXPECT_EQ(box->Components().size(), 2u);
  // A text does not fit an int, so the field keeps the default from its class.
  EXPECT_EQ(box->Get<Badge>()->m_iCount, 1);
  EXPECT_EQ(box->Get<Badge>()->m_kColor, (Color{0, 1, 0, 0.5f}));
  // The order is fixed: first the object's own keys, then the classes, then references that can't
  // be resolved, and last the fields that are unknown or don't fit. m_kStamp is among the last
  // because it names the atlas without a part, and the whole is no Stamp.
  EXPECT_THAT(log, ElementsAre(HasSubstr("shape"), HasSubstr("Hologram"), HasSubstr("TextAsset"),
                               HasSubstr("gone"), HasSubstr("nobody"), HasSubstr("$secret"),
                               HasSubstr("m_iSpin"), HasSubstr("m_iCount"), HasSubstr("m_kStamp")));

  log.clear();
  // A template that refers to itself still loads; the circle is reported instead of being followed
  // without end.
  const Ref<SceneObject> circle = Bundle::Find("templates.bd")->Load<SceneObject>("circle");
  EXPECT_TRUE(circle);
  EXPECT_THAT(log, testing::Contains(HasSubstr("refers to itself")));
}

TEST_F(TemplateTest, DamagedTemplatesAreErrorsInTheLog) {
  std::string nested = "{}";
  // Each turn wraps the text in one more object, 5000 levels deep. This and the long list below
  // are well-formed JSON and are refused for their depth and their number of objects.
  for (int i = 0; i < 5000; ++i) nested = R"({"children": [)" + nested + "]}";
  std::string many = R"({"children": [{})";
  for (int i = 0; i < 20'000; ++i) many += ",{}";
  const std::string cases[] = {"",
                               "[]",
                               R"({"children": [1]})",
                               "{\"name\": 5}",
                               R"({"components": [{"m_iCount": 1}]})",
                               R"({"components": [{"$class": "Badge", "m_iCount": )" +
                                   std::string(5000, '[') + std::string(5000, ']') + "}]}",
                               nested,
                               many + "]}"};
  for (const std::string& json : cases) {
    log.clear();
    EXPECT_FALSE(Load(json)) << json.substr(0, 50);
    EXPECT_THAT(log, ElementsAre(HasSubstr("Can't load UI_Box from templates.bd"))) << json.substr(0, 50);
    // The bundle itself has opened well. Left open, it would make the next case fail for its taken
    // name instead of its JSON.
    Bundle::Find("templates.bd")->Close(true);
  }
}

TEST_F(TemplateTest, ScenesComeFromBundlesAndFromThePackage) {
  const std::string json = R"({"objects": [
      {"name": "Lamp", "components": [{"$class": "Badge", "m_kNeighbour": {"$ref": "Hall/Door"},
                                       "m_kText": {"$asset": "note"}}]},
      {"name": "Hall", "children": [{"name": "Door", "components": [{"$class": "Badge"}]}]}]})";
  const Ref<Bundle> bundle =
      Open(BundleWriter("city.bd").Add("City", "scene", json).Add("note", "text", "of the city"));
  Files::CreateFolder(folder / "package/scenes");
  Files::Write(folder / "package/scenes/Start.json", R"({"objects": [{"name": "Root"}]})");
  Files::Write(folder / "package/scenes/City.json", R"({"objects": [{"name": "Loose"}]})");
  Files::Write(folder / "package/secret.json", R"({"objects": []})");
  // A scene is not listed among the assets of its bundle.
  EXPECT_THAT(bundle->AssetNames(), ElementsAre("note"));

  Scenes::Load("Start");
  Frames(1);
  EXPECT_TRUE(Scenes::FindObject("/Root"));
  // City exists in the bundle and in the package. The bundle is asked first, so Lamp and Hall
  // appear and not Loose.
  const auto load = Scenes::LoadMore("City");
  EXPECT_TRUE(WaitUntil([&] {
    Frames(1);
    return load->Done();
  }));
  const Ref<SceneObject> lamp = Scenes::FindObject("/Lamp"), door = Scenes::FindObject("/Hall/Door");
  ASSERT_TRUE(lamp && door);
  // Door comes after Lamp in the file, so references can only be resolved once all objects exist.
  // The field is a Ref<Badge>, so it gets the Badge of the object that the path names.
  EXPECT_EQ(lamp->Get<Badge>()->m_kNeighbour, door->Get<Badge>());
  EXPECT_EQ(lamp->Get<Badge>()->m_kText->Text(), "of the city");
  EXPECT_EQ(lamp->Get<Badge>()->created, 1);
  EXPECT_THAT(log, IsEmpty());

  // The file exists and is a valid scene, but it lies outside the folder of scenes.
  EXPECT_FALSE(Scenes::Load("../secret"));
  EXPECT_FALSE(Scenes::Load("None"));
  bundle->Close(true);
  EXPECT_TRUE(lamp) << "the scene outlives its bundle";
  // With the bundle closed, the same name now leads to the file in the package.
  Scenes::Load("City");
  Frames(1);
  EXPECT_TRUE(Scenes::FindObject("/Loose"));
}

// A plain data asset: its JSON names the class, and Describe tells which keys fill which fields.
struct Settings : Asset {
  int m_iSpeed = 1;
  Held<Stamp> m_kStamp;
};
void Describe(Class<Settings>& type) {
  type.Field<&Settings::m_iSpeed>("m_iSpeed").Field<&Settings::m_kStamp>("m_kStamp");
}

TEST_F(TemplateTest, BuiltInResourcesGoByPath) {
  // No resources.bd has been written in this test, and asking for a resource simply gives null.
  EXPECT_FALSE(Resources::Load("Atlas/Numbers")) << "a package may have none";
}

TEST_F(TemplateTest, BuiltInResourcesHoldDataAndFolders) {
  // Must come before the load of Battle/Setting, whose "$class" is looked up by this name.
  Register<Settings>("Settings");
  BundleWriter("resources.bd")
      .Add("Atlas/Numbers/one", "sheet", "1")
      .Add("Atlas/Numbers/two", "sheet", "2\n3")
      .Add("Atlas/NumbersOld", "sheet", "4")
      .Add("Gfx/Boom", "template", R"({"components": [{"$class": "Badge"}]})")
      .Add(
          "Battle/Setting", "data",
          R"({"$class": "Settings", "m_iSpeed": 9, "m_kStamp": {"$resource": "Atlas/NumbersOld", "part": "4"}})")
      .Add("Battle/Wrong", "data", R"({"$class": "Badge"})")
      .Save(folder / "package/resources.bd");

  std::vector<std::string> names;
  // A backslash counts as a slash, and a folder matches as a whole: Atlas/NumbersOld begins with
  // the same letters but is left out, so there is no "4".
  for (const Ref<Stamp>& stamp : Resources::LoadAll<Stamp>("Atlas\\Numbers")) names.push_back(stamp->Name());
  EXPECT_THAT(names, ElementsAre("1", "2", "3"));
  EXPECT_TRUE(Resources::Load<Badge>("Gfx\\Boom")) << "a template gives its component, too";
  EXPECT_EQ(Resources::Load<SceneObject>("Gfx/Boom")->Name(), "Boom");
  // A folder is no asset, and a template without a Stamp gives none.
  EXPECT_FALSE(Resources::Load("Gfx") || Resources::Load<Stamp>("Gfx/Boom"));
  // The bundle behind the resources is not listed among the open bundles.
  EXPECT_THAT(Bundle::All(), IsEmpty());

  const Ref<Settings> settings = Resources::Load<Settings>("Battle/Setting");
  EXPECT_EQ(settings->m_iSpeed, 9);
  EXPECT_EQ(settings->m_kStamp->Name(), "4");
  EXPECT_THAT(log, IsEmpty());
  // Badge is a registered class, but a behaviour, so it can't be the class of a data asset.
  EXPECT_FALSE(Resources::Load("Battle/Wrong"));
  EXPECT_THAT(log, ElementsAre(HasSubstr("Badge is no class of assets")));
}

}  // namespace
}  // namespace engine
