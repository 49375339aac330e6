#include "app/GameMain.h"
#include "app/SM_Machine_Base.h"
#include "app/device/UT_MemoryManager.h"
#include "app/lua/GameClasses.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "app/time/UT_TimeManager.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/ScreenEffects.h"
#include "engine/lua/Lua.h"
#include "engine/platform/Preferences.h"
#include "launcher/BundleFixture.h"
#include "net/NW_NetworkManager.h"
#include "render/camera/CA_GameCamera.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/social/AS_Mail.h"
#include "support/OutlivesEvent.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/widgets/GesturesManager.h"
#include "util/LC_Helper.h"
#include "world/scene/LC_Scene_World.h"

namespace {

using engine::Ref;
using engine::SceneObject;
using testing::Contains;
using testing::ElementsAre;
using enum SceneType;

// A city with nothing in it.
struct EmptyCity : LC_Scene_MainCity {
  void OnInit() override { m_eSceneType = ST_MAIN_CITY; }
  void ShowScene() override { Owner()->SetActive(true); }
  void HideScene() override { Owner()->SetActive(false); }
};
void Describe(engine::Class<EmptyCity>& type) {
  type.Base<LC_Scene_MainCity>();
}

struct BrokenScene : LC_SceneBase {
  void OnInit() override { throw std::runtime_error("no chapters"); }
};
void Describe(engine::Class<BrokenScene>& type) {
  type.Base<LC_SceneBase>();
}

struct AllClasses {
  AllClasses() {
    RegisterGameClasses();
    engine::Register<EmptyCity>("EmptyCity");
    engine::Register<BrokenScene>("BrokenScene");
    LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
  }
};

// The root of a game that has started, with the city and the world in bundles.
struct SceneTest : AllClasses, BundleFixture {
  SceneTest() {
    game._initAssets();
    game.m_kAS_UserInfo->m_bUseChangeName = true;
    game.m_kStateMachine_GameAPP = &root.Add<SM_Machine_Base>();
    root.Add<UT_CoroutineManager>();
    root.Add<UT_TimeManager>();
    root.Add<NW_NetworkManager>();
    root.Add<UI_Manager>();
    root.Add<GesturesManager>();
    root.Add<UI_SpriteManager>();
    game.m_kMainCamera = &root.Add<CA_GameCamera>();
    root.Add<UT_PrefabPoolManager>().m_kPrefabPoolNode = &SceneObject::New("Pools").GetTransform();
    loader.SkipType = Pv_SceneLoader::SceneSkipType::Instant;
    scenes.m_kUILoader = &loader;
    scenes.Init();
    AddScene("MainCity_02", "EmptyCity");
    AddScene("World", "LC_Scene_World");
    AddScene("Empty", "");
  }

  void AddScene(const std::string& name, const std::string& controller) {
    const std::string parts = controller.empty() ? "" : R"({"$class": ")" + controller + R"("})";
    const std::string bundle = engine::LowerCase(name) + ".bd";
    engine::BundleWriter(bundle)
        .Add(name, "scene", R"({"objects": [{"name": "Root", "components": [)" + parts + "]}]}")
        .Save(folder / ("package/Android/" + bundle));
  }
  bool Shows(SceneType type) {
    return Await([&] { return scenes.GetCurrentShowSceneType() == type; });
  }
  static size_t Copies(std::string_view name) {
    const auto all = engine::Scenes::All();
    return std::ranges::count_if(all, [=](const auto& scene) { return scene->Name() == name; });
  }

  SceneObject& root = SceneObject::New("GameAPP");
  GameMain& game = root.Add<GameMain>();
  LC_SceneManager& scenes = root.Add<LC_SceneManager>();
  Pv_SceneLoader& loader = SceneObject::NewRect("LoadingScreen").Add<Pv_SceneLoader>();
};

TEST_F(SceneTest, LoadsAndHidesScenesAndTellsOfIt) {
  std::vector<std::string> told;
  const LC_SceneManager::Listener starts =
      OutlivesEvent([&](int32_t type) { told.push_back("to " + std::to_string(type)); });
  scenes.AddSceneStartChangeNotify(starts);
  scenes.AddSceneStartChangeNotify(starts);
  scenes.AddSceneChangeNotify(
      OutlivesEvent([&](int32_t type) { told.push_back("at " + std::to_string(type)); }));

  scenes.ShowScene(ST_MAIN_CITY);
  EXPECT_TRUE(scenes.IsMapLoading());
  ASSERT_TRUE(Shows(ST_MAIN_CITY));
  EXPECT_FALSE(scenes.IsMapLoading());
  EXPECT_TRUE(loader.pro_FinishedLoad());
  const Ref<LC_Scene_MainCity> city = scenes.GetMainCity();
  ASSERT_TRUE(city);
  EXPECT_EQ(engine::Scenes::Active().Name(), "MainCity_02");

  scenes.ShowScene(ST_WORLD);
  EXPECT_EQ(scenes.GetCurrentShowSceneType(), ST_NONE) << "between two scenes";
  EXPECT_FALSE(scenes.GetScene(ST_MAIN_CITY));
  EXPECT_EQ(scenes.GetMainCity(), city) << "also while it is hidden";
  ASSERT_TRUE(Shows(ST_WORLD));
  EXPECT_EQ(scenes.GetLastShowSceneType(), ST_MAIN_CITY);

  scenes.ShowScene(ST_MAIN_CITY);
  EXPECT_EQ(scenes.GetCurrentShowSceneType(), ST_MAIN_CITY) << "at once, the second time";
  EXPECT_THAT(told, ElementsAre("to 2", "at 2", "to 3", "at 3", "to 2", "at 2"));

  scenes.OnUnLoadScene(ST_MAIN_CITY);
  EXPECT_FALSE(scenes.GetScene(ST_MAIN_CITY));
  EXPECT_TRUE(Await([&] { return !city; }));
}

TEST_F(SceneTest, TakesOverThePreloadedCity) {
  game.RunTask(loader.PreloadScene("MainCity_02"));
  Frame();
  scenes.ShowScene(ST_MAIN_CITY);  // its bundle isn't open yet
  ASSERT_TRUE(Shows(ST_MAIN_CITY));
  EXPECT_EQ(Copies("MainCity_02"), 1);

  bundles.LoadSceneAssetBundle("world.bd", false);
  ASSERT_TRUE(AwaitOpen("world.bd"));
  game.RunTask(loader.PreloadScene("World"));
  game.RunTask(loader.PreloadScene("World"));
  ASSERT_TRUE(Await([&] { return Copies("World") == 1; }));
  scenes.ShowScene(ST_WORLD);
  ASSERT_TRUE(Shows(ST_WORLD));
  for (int i = 0; i < 10; ++i) Frame();
  EXPECT_EQ(Copies("World"), 1);
}

TEST_F(SceneTest, NeverWaitsForASceneThatDoesNotCome) {
  scenes.ShowScene(ST_NONE);
  EXPECT_THAT(errors, Contains("Can't Load Scene ST_NONE"));
  EXPECT_FALSE(scenes.IsMapLoading());

  engine::BundleWriter("3dui.bd").Save(folder / "package/Android/3dui.bd");
  scenes.LoadChapterScene(1, 1, 0);
  EXPECT_TRUE(scenes.IsMapLoading());
  EXPECT_TRUE(Await([&] { return !scenes.IsMapLoading(); }));
  EXPECT_THAT(errors, Contains("_startAsyncOperation error , async object is null!"));

  loader.LoadLevel("");
  EXPECT_TRUE(loader.pro_FinishedLoad());
  loader.LoadLevel("Empty");
  EXPECT_TRUE(Await([&] { return std::ranges::count(errors, "Load Scene Error Empty") == 1; }));
  EXPECT_TRUE(Await([&] { return Copies("Empty") == 0; }));

  scenes.m_kUILoader = nullptr;
  scenes.ShowScene(ST_WORLD);
  EXPECT_THAT(errors, Contains("m_kUILoader = null"));
  EXPECT_FALSE(scenes.IsMapLoading());
}

TEST_F(SceneTest, StaysInTheFormerSceneWhenABundleCannotBeOpened) {
  engine::Files::Write(folder / "package/Android/world.bd", "no archive");
  scenes.ShowScene(ST_MAIN_CITY);
  ASSERT_TRUE(Shows(ST_MAIN_CITY));
  scenes.ShowScene(ST_WORLD);
  ASSERT_TRUE(Await([&] { return !scenes.IsMapLoading(); }));
  EXPECT_EQ(scenes.GetCurrentShowSceneType(), ST_MAIN_CITY);
  EXPECT_TRUE(scenes.GetScene(ST_MAIN_CITY));
  EXPECT_THAT(errors, Contains("[AssetBundleManager] Can't load AssetBundle world.bd"));
}

TEST_F(SceneTest, LeadsBackFromScenesThatCannotBeShown) {
  AddScene("3DUI", "BrokenScene");
  scenes.ShowScene(ST_MAIN_CITY);
  ASSERT_TRUE(Shows(ST_MAIN_CITY));
  scenes.ShowScene(static_cast<SceneType>(99));
  EXPECT_TRUE(scenes.GetScene(ST_MAIN_CITY));

  scenes.ShowScene(ST_3D_CHAPTER);
  ASSERT_TRUE(Await([&] { return !scenes.IsMapLoading(); }));
  EXPECT_THAT(errors, Contains("no chapters"));
  EXPECT_TRUE(scenes.GetScene(ST_MAIN_CITY));
  EXPECT_EQ(engine::Scenes::Active().Name(), "MainCity_02");
  EXPECT_TRUE(Await([&] { return Copies("3DUI") == 0; }));
  EXPECT_FALSE(AssetBundleManager::Instance()->GetLoadedAssetBundle("3dui.bd"));
}

TEST_F(SceneTest, ShowsTheSceneWhateverTheCallbackDoes) {
  engine::Lua lua;
  scenes.ShowScene(ST_MAIN_CITY,
                   engine::LuaFunction(lua.RunText("return function() error('mine') end", "test")));
  EXPECT_TRUE(Shows(ST_MAIN_CITY));
  EXPECT_THAT(errors, Contains("test:1: mine"));
}

TEST_F(SceneTest, HidesASceneThatArrivesAfterThePlayerWentBack) {
  scenes.ShowScene(ST_MAIN_CITY);
  ASSERT_TRUE(Shows(ST_MAIN_CITY));
  scenes.ShowScene(ST_WORLD);
  scenes.ShowScene(ST_MAIN_CITY);
  EXPECT_FALSE(scenes.IsMapLoading());
  ASSERT_TRUE(Await([&] { return Copies("World") == 1; }));
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_EQ(scenes.GetCurrentShowSceneType(), ST_MAIN_CITY);
  EXPECT_EQ(engine::Scenes::Active().Name(), "MainCity_02");
  EXPECT_FALSE(engine::Scenes::FindFirst<LC_Scene_World>());
  scenes.ShowScene(ST_WORLD);
  EXPECT_EQ(scenes.GetCurrentShowSceneType(), ST_WORLD) << "at once";
}

TEST_F(SceneTest, ShowsTheLastOfSeveralScenesThatAreAskedForWhileOneLoads) {
  loader.SkipType = Pv_SceneLoader::SceneSkipType::InstantComplete;
  scenes.ShowScene(ST_WORLD);
  ASSERT_TRUE(Await([&] { return loader.IsOperationStarted(); }));
  for (const SceneType type : {ST_MAIN_CITY, ST_WORLD, ST_MAIN_CITY}) scenes.ShowScene(type);
  ASSERT_TRUE(Shows(ST_MAIN_CITY));
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_FALSE(engine::Scenes::FindFirst<LC_Scene_World>());
  EXPECT_EQ(Copies("World"), 1);
  EXPECT_EQ(Copies("MainCity_02"), 1);
}

TEST_F(SceneTest, GoesOnAtAButtonOnceTheBarIsFull) {
  loader.SkipType = Pv_SceneLoader::SceneSkipType::Button;
  for (const SceneType type : {ST_MAIN_CITY, ST_WORLD}) {
    scenes.ShowScene(type);
    loader.LoadNextScene();
    ASSERT_TRUE(Await([&] { return loader.IsOperationStarted(); }));
    loader.LoadNextScene();
    ASSERT_TRUE(Await([&] { return loader.pro_FinishedLoad(); }));
    EXPECT_EQ(scenes.GetCurrentShowSceneType(), ST_NONE);
    loader.LoadNextScene();
    loader.LoadNextScene();
    EXPECT_TRUE(Shows(type));
  }
}

TEST_F(SceneTest, GoesOnWhateverAListenerDoes) {
  scenes.AddSceneStartChangeNotify([](int32_t) { throw std::runtime_error("a listener's error"); });
  scenes.ShowScene(ST_MAIN_CITY);
  EXPECT_THAT(errors, Contains("a listener's error"));
  EXPECT_TRUE(Shows(ST_MAIN_CITY));
}

TEST_F(SceneTest, RemembersWhoFightsInAReplay) {
  scenes.LoadScene_ECS_Battle(77, 5, false, 31);
  EXPECT_THAT(errors, Contains("不存在战斗数据,请重新加载 -- 邮件ID:77"));
  EXPECT_EQ(scenes.BattleMailID(), 77);
  EXPECT_EQ(scenes.GetAtkID(), 5);
  EXPECT_EQ(scenes.GetDefID(), 31);
  scenes.LoadScene_ECS_Battle(78, 5, true, 32);
  EXPECT_EQ(scenes.TargetUID(), 32);
  EXPECT_EQ(scenes.TargetCityID(), 0);
  scenes.LoadScene_ECS_PvE(1, true, nullptr, nullptr, 2);
  EXPECT_THAT(errors, Contains("战斗数据异常"));
  EXPECT_EQ(scenes.BattleMailID(), 0);
}

TEST_F(SceneTest, ShowsModelsAtTheCurrentQuality) {
  engine::Preferences::Shared().SetInt("Hdr", 1);
  game.m_kUI2DRenderCamera = &SceneObject::New("Camera").Add<engine::Camera>();
  game.m_kUI3DRenderCamera = &SceneObject::New("Models").Add<engine::Camera>();
  game.m_kUI3DBackGround = &SceneObject::New("Background");
  UT_PerformanceSettings::Instance()->ChangeQualitySetting(UT_Helper::LOW_QUALITY);
  engine::Preferences::Shared().SetInt(LC_Helper::GAME_QUALITY_STEEING, UT_Helper::HIGH_QUALITY);
  game.m_kUI2DRenderCamera->SetAllowsHdr(false);
  game.SetBloomOptimizedVisible(0, 0);
  EXPECT_FALSE(game.m_kUI2DRenderCamera->AllowsHdr());
  UT_PerformanceSettings::Instance()->ChangeQualitySetting(UT_Helper::HIGH_QUALITY);
  game.SetBloomOptimizedVisible(0, 0);
  EXPECT_TRUE(game.m_kUI2DRenderCamera->AllowsHdr());

  const auto& bloom = game.m_kUI2DRenderCamera->Owner()->Add<engine::ScreenEffects>();
  game.Close3DUICamera();
  EXPECT_FALSE(bloom.Enabled());
  game.SetBloomOptimizedVisible(0, 0);
  EXPECT_TRUE(bloom.Enabled());
}

TEST_F(SceneTest, LightsModelsByAText) {
  SceneObject& lights = SceneObject::New("Lights", &root.GetTransform());
  engine::Light& light = SceneObject::New("Light", &lights.GetTransform()).Add<engine::Light>();
  game.m_kUnitLight = &lights.GetTransform();
  game.SetModelLight("COLOR=#FF0000|pos=1 2 3|strength|shine=5");
  EXPECT_EQ(game.m_kModelLight, &light);
  EXPECT_EQ(light.GetColor(), (engine::Color{1, 0, 0, 1}));
  EXPECT_EQ(light.GetTransform().LocalPosition(), engine::Vector3(1, 2, 3));
  EXPECT_FLOAT_EQ(light.ShadowStrength(), 0.6f);

  game.SetModelLight("color=#FF80|pos=1 2|rotate=a b c|intensity=x");
  EXPECT_EQ(light.GetColor(), engine::Color::Black());
  EXPECT_EQ(light.GetTransform().LocalPosition(), engine::Vector3::One());
  EXPECT_EQ(light.Intensity(), 0);
}

}  // namespace
