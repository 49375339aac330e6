#include "app/lua/LC_LuaComponent.h"
#include "app/pools/UT_PrefabPool.h"
#include "config/LC_DBManager.h"
#include "engine/animation/Tweens.h"
#include "engine/ui/CanvasLayer.h"
#include "protocol/Common.h"
#include "render/effects/RD_GfxManager.h"
#include "support/FillTable.h"
#include "support/SandboxBundles.h"
#include "ui/WidgetFixture.h"
#include "ui/anim/UI_GetAssetAnimationGroup.h"
#include "ui/anim/UI_IncreaseAssetAnimation.h"
#include "ui/anim/UT_AnimaManager.h"

namespace {

using engine::Text;
using engine::TextureImage;
using engine::Vector3;
using testing::HasSubstr;
using PrefabType = UT_PrefabPoolManager::PrefabType;

// The templates of the sandbox, and a main screen with a counter and a bag.
struct FlightsTest : WidgetFixture {
  FlightsTest() {
    OpenSandboxBundles({"pt_ui.bd", "pt_texture.bd"});
    OpenTemplates({{"Main", R"({
      "rect": {"AnchorMin": [0, 0], "AnchorMax": [1, 1], "SizeDelta": [0, 0]},
      "components": [{"$class": "LC_LuaComponent", "m_kLuaFileName": "ui/main", "m_kExpotNodeEntries_Single": [
        {"m_kNodeAliasName": "counter", "m_kNodeObject": {"$ref": "Counter"}},
        {"m_kNodeAliasName": "bag", "m_kNodeObject": {"$ref": "Bag"}}]}],
      "children": [
        {"name": "Counter", "rect": {"AnchoredPosition": [300, 200]}, "components": [
          {"$class": "UI_IncreaseAssetAnimation", "m_kTargetText": {"$ref": "Amount"}, "m_kTargetIcon": {"$ref": "Icon"}}],
         "children": [{"name": "Icon", "rect": {}},
                      {"name": "Amount", "rect": {}, "components": [{"$class": "Text", "Content": "?"}]}]},
        {"name": "Bag", "rect": {"AnchoredPosition": [300, -200]}, "components": [
          {"$class": "TweenAnimation", "id": "blink", "property": "LocalScale", "to": [1, 1, 1], "autoPlay": false}]}]
    })"}});
    Open("lua/lua.lab", {{"lua_Global.lua", ""}});
    Open("lua/lua_ui.lab", {{"ui_define.lua", "enum_UIType = {UI_SYSTEM_MAINCITYUI = {path = 'Main'}}"},
                            {"ui_type.lua", "ui_type = {}"},
                            {"main.lua", R"(
      local Main = {counter = {}, bag = {}}
      function Main.GetCashComp() return Main.counter.value end
      function Main.GetCashPos() return Main.counter.value:GetTransform().Position end
      function Main.GetBagGo() return Main.bag.value end
      function Main.GetBagPos() return Main.bag.value:GetTransform().Position end
      return Main)"}});
    pools.m_kTexturePrefabPoolConfigList = {{.m_kResName = "icon_box_metal"}};
    pools.m_kGfxPrefabPoolConfigList = {{.m_kResName = "FX_model_mine_metal_01"},
                                        {.m_kResName = "FX_cloud_Spread_03_juji"}};
    pools.m_kUIPrefabPoolConfigList = {
        {.m_kResName = "GetAssetAnimationGroup", .m_iMaxDeactiveInstanceCount = 1},
        {.m_kResName = "UI_FadingInfo", .m_iMaxDeactiveInstanceCount = 1}};
    pools.Init();
    LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
    stage.manager.Init();
    stage.manager.LoadUISystem("UI_SYSTEM_MAINCITYUI");
    Steps(2);
  }
  ~FlightsTest() override { LC_DBManager::CreateInstance(nullptr); }

  Ref<engine::Transform> Main(const char* part) {
    return stage.manager.GetUISystem("UI_SYSTEM_MAINCITYUI")->GetTransform().Child(part);
  }
  UI_IncreaseAssetAnimation& Counter() { return *Main("Counter")->Get<UI_IncreaseAssetAnimation>(); }
  // What lies over the screens now.
  Ref<SceneObject> Flying(const char* name) {
    const auto found = stage.overlay.GetTransform().Child(std::string(name) + "|");
    return found ? found->Owner() : nullptr;
  }
  UT_AnimaManager::Done Count() {
    return [this] { ++done; };
  }
  // Copies that nobody has given back.
  size_t InUse(PrefabType kind, const char* name) {
    const auto pool = pools.FindPool(kind, name);
    return pool ? pool->m_kActiveInstanceList.size() : 0;
  }

  UT_AnimaManager& flights = SceneObject::New("flights").Add<UT_AnimaManager>();
  const Vector3 start{100, 100, 0}, end{900, 300, 0};
  int done = 0;
};

TEST_F(FlightsTest, FliesRewardsToAPoint) {
  const Protocol::ST_Vector4Int_PB metal{.X = 1, .Y = 1, .W = 1200};
  flights.PlayAnima(metal, start, end, "GetRewardAnimation", Count(), 2);
  const auto icon = Flying("GetRewardAnimation");
  EXPECT_EQ(icon->GetBelow<Text>()->Content(), "X1200");
  Steps(24);
  EXPECT_EQ(done, 0);
  const Vector3 place = icon->GetTransform().Child("Icon")->Position();
  EXPECT_NEAR(place.x, end.x, 1);
  EXPECT_NEAR(place.y, end.y, 1);
  Steps(4);
  EXPECT_EQ(done, 1);
  Steps(30);
  EXPECT_TRUE(icon) << "it stays for two seconds";
  Steps(15);
  EXPECT_FALSE(icon);

  flights.PlayGetReward(metal, start, "GetAssetAnimation", Count(), 0);
  Steps(80);
  EXPECT_EQ(done, 2);
  EXPECT_FALSE(Flying("GetAssetAnimation"));
  EXPECT_THROW(flights.PlayAnima(metal, start, end, "Nothing", Count(), 0), engine::NullReference);
  EXPECT_EQ(done, 2);
}

TEST_F(FlightsTest, LetsTheCounterWaitForItsIcons) {
  Counter().SetData(1000, 100, 0, false);
  flights.PlayGetAsset(1, 10, start, Count());
  const auto group = Flying("GetAssetAnimationGroup");
  Steps(10);
  EXPECT_TRUE(Counter().isLock);
  EXPECT_EQ(Part<Text>(*Main("Counter")->Owner(), "Amount").Content(), "?");
  Steps(10);
  EXPECT_FALSE(Counter().isLock) << "the first one has arrived";
  EXPECT_EQ(Main("Counter/Icon")->LocalScale().x, 0.8f);
  EXPECT_EQ(done, 0);
  Steps(30);
  EXPECT_EQ(done, 1) << "though no effect could be made";
  EXPECT_FALSE(group->ActiveSelf());
}

TEST_F(FlightsTest, LeavesNothingBehindWhenThereIsNowhereToFlyTo) {
  flights.PlayGetAsset(9, 10, start, Count());
  flights.PlayGetAsset(1, 0, start, Count());
  EXPECT_FALSE(Counter().isLock);
  stage.manager.UnLoadUI_ReLogin();
  flights.PlayGetAsset(1, 10, start, Count());
  flights.PlayGetItem({.X = 2, .Y = 1}, start, Count());
  EXPECT_EQ(done, 4);
  EXPECT_FALSE(Flying("GetAssetAnimationGroup"));
}

TEST_F(FlightsTest, ShowsAPictureAfterModels) {
  ScreenStage::OpenTemplates(folder.Path(), {{"FX_model_mine_metal_01", "{}"}}, "pt_gfx.bd");
  flights.PlayGetAsset(1, 3, start, Count());
  const auto group = Flying("GetAssetAnimationGroup");
  const auto pictures = [&] { return group->GetAllBelow<TextureImage>(true); };
  EXPECT_EQ(pictures().size(), 3u);
  EXPECT_FALSE(pictures()[0]->Enabled());
  EXPECT_EQ(InUse(PrefabType::PT_GFX, "FX_model_mine_metal_01"), 3u);
  Steps(40);
  EXPECT_EQ(InUse(PrefabType::PT_GFX, "FX_model_mine_metal_01"), 0u);

  flights.PlayGetItem({.X = 2, .Y = 1}, start, Count());
  ASSERT_EQ(Flying("GetAssetAnimationGroup"), group) << "the same one";
  Steps(2);
  EXPECT_EQ(pictures().size(), 1u);
  EXPECT_TRUE(pictures()[0]->Enabled());
  EXPECT_EQ(pictures()[0]->GetTransform().ChildCount(), 0);
  Steps(40);
  EXPECT_EQ(done, 2);
  EXPECT_FALSE(Flying("GetAssetAnimationGroup"));

  flights.PlayGetAsset(1, INT32_MAX, start, Count());
  EXPECT_EQ(pictures().size(), 100u);
}

TEST_F(FlightsTest, ThrowsAnIconAndPullsItIn) {
  const auto add = [&](const char* name, engine::Vector2 place) -> SceneObject& {
    SceneObject& object = SceneObject::NewRect(name, &stage.overlay.GetTransform());
    object.GetRect()->SetAnchoredPosition(place);
    return object;
  };
  auto& item = add("item", {}).Add<UI_GetAssetAnimation3>();
  item.TarImage = &SceneObject::NewRect("picture", &item.GetTransform()).Add<TextureImage>();
  item.OnDing = Count();
  item.PlayAnima({}, add("from", {-300, -200}).GetRect(), nullptr, add("to", {300, 200}).GetRect());
  Steps(8);
  EXPECT_GT(item.TarImage->GetRect().AnchoredPosition().y, -150) << "up first";
  EXPECT_EQ(done, 0);
  Steps(200);
  EXPECT_EQ(done, 1) << "after 9 seconds at the latest";
  EXPECT_FALSE(item.Owner()->ActiveSelf());
}

TEST_F(FlightsTest, FliesAnIconOfAScreen) {
  SceneObject& icon = SceneObject::NewRect("icon", &stage.low.GetTransform());
  auto& picture = icon.Add<TextureImage>();
  SceneObject& quality = SceneObject::NewRect("quality", &stage.low.GetTransform());
  icon.GetTransform().SetPosition(start);
  flights.PlayGetRewardAndInfo({.X = 2, .Y = 1}, &icon.GetTransform(), 1, 0.5f, 0.2f, quality.GetRect(),
                               nullptr, Count(), {}, {}, 0, true, true, 0.3f, 0);
  const auto xAfter = [&](int steps) {
    Steps(steps, 0.01f);
    return icon.GetTransform().Position().x;
  };
  EXPECT_EQ(xAfter(72), start.x) << "0.72 s: it still waits";
  EXPECT_NEAR(quality.Get<engine::CanvasGroup>()->Alpha(), 0, 0.001f);
  EXPECT_GT(xAfter(10), start.x);
  xAfter(60);  // 1.42 s
  EXPECT_EQ(picture.GetColor().a, 1);
  EXPECT_EQ(done, 0);
  EXPECT_NEAR(xAfter(14), Main("Bag")->Position().x, 0.1f);  // 1.56 s
  EXPECT_LT(picture.GetColor().a, 1);
  EXPECT_EQ(done, 1);
  EXPECT_LT(Main("Bag")->LocalScale().x, 1) << "it blinks";
  EXPECT_FALSE(quality.Get<engine::CanvasGroup>());
  xAfter(25);
  EXPECT_EQ(picture.GetColor().a, 0);

  flights.PlayGetRewardAndInfo({.X = 2, .Y = 1}, &icon.GetTransform(), 1, 0, 0, nullptr, nullptr, Count(), {},
                               {}, 0, true, true, 0, 0);
  Steps(10);
  engine::Destroy(&icon);
  Steps(20);
  EXPECT_EQ(done, 1) << "its screen was closed";
}

TEST_F(FlightsTest, CountsUp) {
  const auto shown = [&] { return Part<Text>(*Main("Counter")->Owner(), "Amount").Content(); };
  Counter().SetData(1000, 100, 2, false);
  Steps(1);
  EXPECT_EQ(shown(), "?");
  Steps(1);
  EXPECT_EQ(shown(), "115");
  Steps(59);
  EXPECT_EQ(shown(), "1,000");
  Counter().SetData(5, 2000000, 0, true);
  Steps(1);
  EXPECT_EQ(shown(), "5");
}

TEST_F(FlightsTest, ShowsANoticeThatFades) {
  flights.ShowFadingInfo("Wall finished", "icon_box_metal");
  const auto notice = Flying("UI_FadingInfo");
  Steps(20);
  EXPECT_EQ(notice->GetBelow<Text>()->Content(), "Wall finished");
  EXPECT_TRUE(notice->GetBelow<TextureImage>()->GetTexture());
  Steps(25);
  EXPECT_FALSE(Flying("UI_FadingInfo"));
  flights.ShowFadingInfo({}, "icon_box_metal");
  EXPECT_FALSE(Flying("UI_FadingInfo")->GetBelow<Text>());

  Steps(34);
  EXPECT_LT(Flying("UI_FadingInfo")->Get<engine::CanvasGroup>()->Alpha(), 1);
  engine::Tweens::KillAll();  // as some screens do
  Steps(2);
  EXPECT_FALSE(Flying("UI_FadingInfo"));
  flights.ShowFadingInfo("Wall finished", {});
  Steps(2);
  EXPECT_EQ(Flying("UI_FadingInfo")->Get<engine::CanvasGroup>()->Alpha(), 1);
}

struct CurtainTest : FlightsTest {
  CurtainTest() {
    Fill(LC_DBManager::Instance()->m_kCSVGameConfig,
         {{.ID = 83, .ValueInt = 5000}, {.ID = 84, .ValueInt = 8000}, {.ID = 85, .ValueInt = 3000}});
    stage.manager.m_kCurtainMask = &mask.GetTransform();
    mask.SetActive(false);
    ScreenStage::OpenTemplates(folder.Path(), {{clouds, R"({"components": [{"$class": "RD_Gfx"}]})"}},
                               "pt_gfx.bd");
  }
  static constexpr const char* clouds = "FX_cloud_Spread_03_juji";
  SceneObject& mask = SceneObject::NewRect("mask", &stage.low.GetTransform());
};

TEST_F(CurtainTest, AndIconsKeepTheirSizeOnAScaledCanvas) {
  ScreenStage::OpenTemplates(folder.Path(), {{"FX_model_mine_metal_01", "{}"}},
                             AssetBundleManager::GetHotUpdateBundleName("pt_gfx.bd"));
  stage.overlay.GetTransform().SetLocalScale({0.01f, 0.01f, 0.01f});
  flights.ShowCurtain(true, {}, {});
  EXPECT_NEAR(Flying(clouds)->GetTransform().WorldScale().x, 1, 0.001f);
  EXPECT_EQ(Flying(clouds)->GetTransform().LocalPosition(), Vector3());

  flights.PlayGetAsset(1, 1, start, Count());
  const auto picture = Flying("GetAssetAnimationGroup")->GetAllBelow<TextureImage>(true).at(0);
  EXPECT_NEAR(picture->GetTransform().ChildAt(0)->LocalScale().x, 100, 0.1f);
}

TEST_F(CurtainTest, CoversTheChangeOfScenes) {
  flights.ShowCurtain(true, Count(), {});
  flights.ShowCurtain(true, Count(), {});
  EXPECT_TRUE(mask.ActiveSelf());
  Steps(9);
  EXPECT_EQ(done, 0);
  Steps(2);
  EXPECT_EQ(done, 1) << "the second one asked too late";
  Steps(60);
  RD_GfxManager::Instance()->Update();
  EXPECT_TRUE(mask.ActiveSelf()) << "it waits";
  EXPECT_TRUE(Flying(clouds));
  flights.ShowCurtain(false, Count(), {});
  Steps(29);
  EXPECT_TRUE(mask.ActiveSelf());
  EXPECT_FALSE(Flying(clouds));
  Steps(5);
  EXPECT_FALSE(mask.ActiveSelf());
  EXPECT_EQ(done, 1);
}

TEST_F(CurtainTest, OpensWhateverGoesWrongBehindIt) {
  flights.ShowCurtain(true,
                      [&] {
                        flights.ShowCurtain(false, {}, {});
                        throw std::runtime_error("no such scene");
                      },
                      {});
  Steps(20);
  flights.ShowCurtain(true, Count(), {});  // while the first one parts
  Steps(30);
  EXPECT_TRUE(mask.ActiveSelf()) << "the second one needs it";
  flights.ShowCurtain(false, {}, {});
  Steps(50);
  EXPECT_FALSE(mask.ActiveSelf());
  EXPECT_THAT(log, testing::Contains(HasSubstr("no such scene")));
}

}  // namespace
