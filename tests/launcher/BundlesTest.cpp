#include "app/scenes/UT_CoroutineManager.h"
#include "engine/codecs/Compression.h"
#include "engine/platform/Files.h"
#include "launcher/BundleFixture.h"
#include "launcher/bundles/AB_BundleHelper.h"
#include "launcher/bundles/Utility.h"

namespace {

using engine::Files;
using engine::TextAsset;
using testing::ElementsAre;
using testing::IsEmpty;
using enum UT_PrefabPoolManager::PrefabType;

using BundlesTest = BundleFixture;

TEST_F(BundlesTest, CountsBothCopiesOfABundleApart) {
  Package("pt_ui.bd");
  HotUpdate("pt_ui.bd");
  EXPECT_FALSE(bundles.HaveHotUpdateBundle(PT_UI)) << "there, but not open";
  bundles.LoadAssetBundle(PT_UI);
  EXPECT_TRUE(bundles.HaveHotUpdateBundle("pt_ui.bd"));
  EXPECT_EQ(References("pt_ui.bd"), -1) << "opened in later frames";
  ASSERT_TRUE(AwaitOpen("pt_ui.bd"));
  bundles.LoadAssetBundle(PT_UI);
  EXPECT_EQ(References("pt_ui.bd"), 2);
  EXPECT_EQ(References("pt_ui_1.2.3.bd"), 2);

  bundles.UnloadAssetBundle(PT_UI, true);
  Files::Delete(AssetBundleManager::GetHotUpdateBundlePath("pt_ui.bd", true));
  bundles.UnloadAssetBundle(PT_UI, true);
  EXPECT_EQ(References("pt_ui.bd"), -1);
  EXPECT_EQ(References("pt_ui_1.2.3.bd"), 1);
  bundles.UnloadAssetBundle("never.bd", true);
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(BundlesTest, CountsWhatIsAskedForWhileABundleIsBeingOpened) {
  for (const char* name : {"twice.bd", "left.bd", "back.bd", "forced.bd", "done.bd"}) Package(name);
  const auto load = [&](const char* name) { bundles.LoadAssetBundle(name, false); };
  const auto unload = [&](const char* name) { bundles.UnloadAssetBundle(name, true); };
  load("twice.bd"), load("twice.bd");
  load("left.bd"), unload("left.bd"), unload("left.bd");
  load("back.bd"), unload("back.bd"), load("back.bd");
  load("forced.bd"), load("forced.bd");
  bundles.UnloadSceneAssetBundleNoMatterReferenceCount("forced.bd");
  load("done.bd");
  ASSERT_TRUE(AwaitOpen("twice.bd") && AwaitOpen("back.bd") && AwaitOpen("done.bd"));
  for (int i = 0; i < 5; ++i) Frame();
  unload("twice.bd");
  EXPECT_EQ(References("twice.bd"), 1);
  EXPECT_EQ(References("left.bd"), -1);
  EXPECT_EQ(References("back.bd"), 1);
  EXPECT_EQ(References("forced.bd"), -1);
  unload("twice.bd");
  EXPECT_EQ(References("twice.bd"), -1);
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(BundlesTest, OpensOneCopyForScenesAndHeroes) {
  Package("maincity_02.bd");
  Package("hr_tank01.bd");
  HotUpdate("maincity_02.bd");
  EXPECT_EQ(bundles.LoadSceneAssetBundle("maincity_02.bd", false), "maincity_02_1.2.3.bd");
  EXPECT_EQ(bundles.LoadHeroAssetBundle("hr_tank01.bd", false), std::nullopt);
  ASSERT_TRUE(AwaitOpen("hr_tank01.bd"));
  EXPECT_EQ(References("maincity_02_1.2.3.bd"), 1);
  EXPECT_EQ(References("maincity_02.bd"), -1);
}

TEST_F(BundlesTest, UsesThePackagesCopyOfADamagedUpdate) {
  for (const std::string name : {"closed.bd", "unreadable.bd"}) {
    Package(name);
    HotUpdate(name, {}, "text");
    const std::string path = AssetBundleManager::GetHotUpdateBundlePath(name, true);
    std::string bytes = Files::Read(path);
    // The checksum of the asset in the archive's directory.
    size_t entry = bytes.find("PK\1\2");
    if (bytes.substr(entry + 46, 8) == "manifest") entry = bytes.find("PK\1\2", entry + 1);
    bytes[entry + 16] ^= 1;
    Files::Write(path, name == "closed.bd" ? "no archive" : bytes);

    EXPECT_EQ(bundles.LoadSceneAssetBundle(name, false), std::nullopt);
    EXPECT_FALSE(bundles.HaveHotUpdateBundle(name));
    EXPECT_TRUE(AwaitOpen(name));
  }
  EXPECT_THAT(errors, testing::Contains(testing::StartsWith("Can't read the bundle unreadable_1.2.3.bd")));

  Package("city.bd");
  engine::BundleWriter(AssetBundleManager::GetHotUpdateBundleName("city.bd"))
      .Add("City", "scene", R"({"objects": [{"name": )")
      .Save(AssetBundleManager::GetHotUpdateBundlePath("city.bd", true));
  EXPECT_EQ(bundles.LoadSceneAssetBundle("city.bd", false), std::nullopt) << "its text breaks off";
}

TEST_F(BundlesTest, TellsWhatCannotBeOpened) {
  Files::Write(AssetBundleManager::GetHotUpdateBundlePath("broken.bd", true), "no archive");
  bundles.LoadAssetBundle("broken.bd", false);
  EXPECT_THAT(errors, testing::Contains("[AssetBundleManager] Can't load AssetBundle broken_1.2.3.bd"));
  const std::string missing = "[AssetBundleManager] Can't load AssetBundle broken.bd";
  EXPECT_TRUE(Await([&] { return std::ranges::find(errors, missing) != errors.end(); }));
  EXPECT_EQ(References("broken.bd"), -1);

  errors.clear();
  HotUpdate(std::string(AppConst::m_kHotfixBundleFileName));
  bundles.LoadAssetBundle(std::string(AppConst::m_kHotfixBundleFileName), false);
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_THAT(errors, IsEmpty()) << "its package copy was never asked for";
  EXPECT_TRUE(bundles.HaveHotUpdateBundle(std::string(AppConst::m_kHotfixBundleFileName)));
}

TEST_F(BundlesTest, TakesOverWhatIsOpenAfterARestart) {
  Package("loading.bd");
  engine::Bundle::Open(folder / "package/Android/loading.bd");
  AssetBundleManager::Instance()->Owner()->SetActive(false);
  AssetBundleManager::ClearInstance();
  EXPECT_FALSE(AssetBundleManager::Instance());
  auto& next = engine::SceneObject::New("AssetBundleManager").Add<AssetBundleManager>();
  EXPECT_EQ(AssetBundleManager::Instance(), &next);
  EXPECT_FALSE(next.GetAllreadyLoadAsset());
  next.GetAllreadyLoadAsset();
  EXPECT_EQ(next.GetLoadedAssetBundle("loading.bd")->m_ReferencedCount, 1);
}

TEST_F(BundlesTest, NamesBundles) {
  const auto hotUpdate = &AssetBundleManager::GetHotUpdateBundleName;
  EXPECT_EQ(hotUpdate("pt_ui.bd"), "pt_ui_1.2.3.bd");
  EXPECT_EQ(hotUpdate("lua/lua_ui.lab"), "lua/lua_ui_1.2.3.lab");

  const auto bundle = [](PrefabType type, const char* asset) {
    return AssetBundleManager::getPrefabPoolBundleName(type, asset);
  };
  EXPECT_EQ(bundle(PT_CUT_SCENE, "X"), "cut_scene.bd");
  EXPECT_EQ(bundle(PT_ART_CHARACTER_SPLICE, "HR_Tank01_L"), "hr_tank01.bd");
  EXPECT_EQ(bundle(PT_ART_CHARACTER_SPLICE, "Loading_Hero_Low"), "loading_hero_low.bd");
  UT_PerformanceSettings::Instance()->ChangeQualitySetting(UT_Helper::LOW_QUALITY);
  EXPECT_EQ(bundle(PT_ART_CHARACTER_SPLICE, "Loading_Hero_Low"), "loading_hero.bd");
  EXPECT_EQ(bundle(PT_ART_CHARACTER_SPLICE, "HR_Tank01_L_Low"), "hr_tank01.bd");
  EXPECT_EQ(bundle(PT_ART_CHARACTER_SPLICE, "Tank_Low"), "tank_low.bd");

  EXPECT_EQ(AssetBundleManager::getPrefabPoolBundleName(PT_ART_CHARACTER_SPLICE), "");
  EXPECT_THAT(errors, IsEmpty());
  EXPECT_EQ(AssetBundleManager::getPrefabPoolBundleName(PT_AI), "");
  EXPECT_EQ(bundle(static_cast<PrefabType>(-1), "X"), "");
  EXPECT_THAT(errors, ElementsAre("Unknow prefab type", "Unknow prefab type"));
}

TEST_F(BundlesTest, LoadsAssetsAtOnce) {
  EXPECT_FALSE(bundles.LoadAsset(PT_UI, "note", nullptr));
  EXPECT_FALSE(bundles.TryLoadAssetFromHotUpdate(PT_UI, "note", nullptr));
  EXPECT_THAT(errors, ElementsAre("[AssetBundleManager] Bundle not loaded yet:pt_ui.bd",
                                  "[AssetBundleManager] Bundle not loaded yet:pt_ui_1.2.3.bd"));
  errors.clear();

  Package("pt_ui.bd", {"Title"}, "package");
  HotUpdate("pt_ui.bd", {"Title_Low"}, "update");
  bundles.LoadAssetBundle(PT_UI);
  ASSERT_TRUE(AwaitOpen("pt_ui.bd"));
  EXPECT_EQ(bundles.LoadAsset<TextAsset>(PT_UI, "note")->Bytes(), "package");
  EXPECT_EQ(bundles.LoadAsset<TextAsset>("pt_ui_1.2.3.bd", "note")->Bytes(), "update");
  EXPECT_EQ(bundles.LoadNewestAsset<TextAsset>(PT_UI, "note")->Bytes(), "update");
  EXPECT_TRUE(bundles.LoadNewestAsset(PT_UI, "Title", nullptr)) << "which the update lacks";
  EXPECT_FALSE(bundles.LoadAsset(PT_UI, "none", nullptr));
  EXPECT_EQ(bundles.LoadAssetWithSubAssets("pt_ui.bd", "note", nullptr).size(), 1u);
  EXPECT_FALSE(bundles.TryPreLoadAssetFromHotUpdate(PT_UI, "Title", nullptr));
  UT_PerformanceSettings::Instance()->ChangeQualitySetting(UT_Helper::LOW_QUALITY);
  EXPECT_TRUE(bundles.TryPreLoadAssetFromHotUpdate(PT_UI, "Title", nullptr));
  EXPECT_TRUE(bundles.TryPreLoadAssetFromHotUpdate(PT_UI, "Title_Low", nullptr));

  EXPECT_EQ(bundles.TryGetHotFixLuaFile("pt_ui.bd", "note.lua"), "package");
  EXPECT_EQ(bundles.TryGetHotFixLuaFile("pt_ui.bd", "none.lua"), std::nullopt);
  EXPECT_EQ(bundles.TryGetHotFixLuaFile("none.bd", "note.lua"), std::nullopt);
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(BundlesTest, LoadsAssetsInLaterFramesFromThePackage) {
  EXPECT_FALSE(bundles.LoadAssetAsync(PT_MODEL, "House", nullptr));
  Package("pt_model.bd", {"House", "Barn"});
  HotUpdate("pt_model.bd", {"House"});
  HotUpdate("hr_tank01.bd", {"HR_Tank01"});
  bundles.LoadAssetBundle(PT_MODEL);
  EXPECT_FALSE(bundles.LoadAssetAsync(PT_MODEL, "House", nullptr)) << "only the update is open";
  ASSERT_TRUE(AwaitOpen("pt_model.bd"));
  bundles.LoadHeroAssetBundle("hr_tank01.bd", false);

  const auto house = bundles.LoadAssetAsync(PT_MODEL, "House", nullptr);
  const auto newHouse = bundles.TryLoadAssetFromHotUpdateAsync(PT_MODEL, "House", nullptr);
  const auto hero = bundles.LoadAssetAsync(PT_ART_CHARACTER_SPLICE, "HR_Tank01", nullptr);
  const auto stopped = bundles.LoadAssetAsync(PT_MODEL, "House", nullptr);
  const auto missing = bundles.LoadAssetAsync(PT_MODEL, "None", nullptr);
  ASSERT_TRUE(house && newHouse && hero && stopped && missing);
  EXPECT_FALSE(house->GetAsset());
  stopped->Stop();
  EXPECT_TRUE(Await([&] {
    return house->IsDone() && newHouse->IsDone() && hero->IsDone() && stopped->IsDone() && missing->IsDone();
  }));
  EXPECT_EQ(house->GetAsset(), engine::Bundle::Find("pt_model.bd")->Load("House"));
  EXPECT_EQ(newHouse->GetAsset(), engine::Bundle::Find("pt_model_1.2.3.bd")->Load("House"));
  EXPECT_TRUE(hero->GetAsset<engine::SceneObject>());
  EXPECT_FALSE(stopped->GetAsset() || missing->GetAsset());

  int calls = 0;
  EXPECT_FALSE(bundles.LoadSubAssetsAsync("none.bd", "House", nullptr, {}));
  bundles.LoadSubAssetsAsync("pt_model.bd", "Barn", nullptr, [&](const std::string& name, auto assets) {
    ++calls;
    EXPECT_EQ(name, "Barn");
    EXPECT_EQ(assets.front(), engine::Bundle::Find("pt_model.bd")->Load("Barn"));
  });
  EXPECT_TRUE(Await([&] { return calls; }));
  Frame();
  EXPECT_EQ(calls, 1);
}

TEST_F(BundlesTest, LoadsASceneAsSoonAsItsBundleIsOpen) {
  engine::BundleWriter("city.bd")
      .Add("City", "scene", R"({"objects": [{"name": "Gate"}]})")
      .Save(folder / "package/Android/city.bd");
  const auto city = bundles.LoadLevelAsync("city.bd", "City", true);
  for (int i = 0; i < 3; ++i) Frame();
  EXPECT_FALSE(city->m_Request || city->IsDone());
  bundles.LoadSceneAssetBundle("city.bd", false);
  EXPECT_TRUE(Await([&] { return city->IsDone(); }));
  EXPECT_TRUE(engine::Scenes::FindObject("Gate"));
}

TEST_F(BundlesTest, LoadsModelsForTheLoadingScreenOnTheSpot) {
  Package("hr_tank01.bd", {"HR_Tank01", "HR_Tank01_L"});
  Package("hr_plane.bd", {"HR_Plane"});
  HotUpdate("hr_tank01.bd", {"HR_Tank01"});
  const auto load = [&](const char* name) { return bundles.PreInitLoad(PT_ART_CHARACTER_SPLICE, name); };
  const engine::Ref<engine::Object> tank = load("HR_Tank01");
  EXPECT_EQ(tank, engine::Bundle::Find("hr_tank01_1.2.3.bd")->Load("HR_Tank01"));
  EXPECT_TRUE(load("HR_Tank01_L")) << "which only the package has";
  EXPECT_EQ(References("hr_tank01.bd"), 1);

  bundles.LoadHeroAssetBundle("hr_plane.bd", false);
  EXPECT_TRUE(load("HR_Plane")) << "though it is just being opened";
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_TRUE(Await([&] { return References("hr_plane.bd") == 2; }));
  EXPECT_FALSE(load("HR_None"));
}

TEST_F(BundlesTest, OpensTheBaseSetAndWhatThePackageLists) {
  engine::SceneObject::New("tasks").Add<UT_CoroutineManager>();
  const auto list = [&](const char* name, std::string_view text) { Files::Write(folder / name, text); };
  list("package/wfs.json", R"({"scenes": [{"name": "Assets/Scenes/MainCity_02.unit", "size": 1}, {}]})");
  list("package/pt_atlas.txt", "UI_A.bd\r\nui_b.bd\n\nUI_A.bd\nAllSprite.bd");
  for (const char* name :
       {"pt_shader.bd", "pt_res_battle.bd", "lua/lua.lab", "ui_a.bd", "ui_b.bd", "allsprite.bd"})
    Package(name);

  bundles.Init();
  AB_BundleHelper& helper = *AB_BundleHelper::Instance();
  EXPECT_FALSE(helper.IsBreakingBundleLoaded("pt_atlas"));
  EXPECT_TRUE(Await([&] { return helper.IsBreakingBundleLoaded("pt_atlas"); }));
  EXPECT_TRUE(AwaitOpen("pt_shader.bd") && AwaitOpen("lua/lua.lab") && AwaitOpen("pt_res_battle.bd"));
  EXPECT_EQ(References("allsprite.bd"), -1) << "the world map's own";
  std::vector<std::string> names{"before"};
  helper.GetBreakingBundleNameList("pt_atlas", names);
  EXPECT_THAT(names, ElementsAre("before", "UI_A.bd", "ui_b.bd", "AllSprite.bd"));

  EXPECT_TRUE(Await([&] { return !bundles.m_ScenesBundlesNameList.empty(); }));
  EXPECT_THAT(bundles.m_ScenesBundlesNameList, ElementsAre("maincity_02.bd"));
  EXPECT_THAT(errors,
              testing::Contains(testing::HasSubstr(" AssetBundleManager._parseFile error,jsontext: {")))
      << "the second scene has no name";

  helper.GetBreakingBundleName("missing", {});
  helper.GetBreakingBundleName("pt_atlas", {});
  EXPECT_FALSE(helper.IsBreakingBundleLoaded("pt_atlas")) << "read again";
  EXPECT_TRUE(Await([&] { return helper.IsBreakingBundleLoaded("pt_atlas"); }));
  const auto isUnread = testing::HasSubstr("missing.txt] error:");
  EXPECT_TRUE(Await([&] { return testing::Value(errors, testing::Contains(isUnread)); }));
}

TEST_F(BundlesTest, UnpacksFilesWholeOrNotAtAll) {
  const std::string source = folder / "list.bro", target = folder / "list.txt";
  const auto unpack = [&] { return AssetBundles::Utility::DecompressBrotli(source, target, true); };
  EXPECT_FALSE(unpack());
  Files::Write(source, engine::Pack(engine::Packing::Brotli, "first"));
  EXPECT_TRUE(unpack());
  EXPECT_EQ(Files::Read(target), "first");
  EXPECT_FALSE(Files::Exists(source));

  Files::Write(source, "no such thing");
  EXPECT_FALSE(unpack());
  EXPECT_EQ(Files::Read(target), "first");
  EXPECT_TRUE(Files::Exists(source));
  EXPECT_THAT(errors, ElementsAre("Decompress file:list.bro error,error code:0"));
}

}  // namespace
