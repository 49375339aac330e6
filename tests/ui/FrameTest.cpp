#include "app/GameMain.h"
#include "app/SM_Machine_Base.h"
#include "app/lua/LC_LuaComponent.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "app/time/UT_TimeManager.h"
#include "engine/animation/Tweens.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/ui/text/Text.h"
#include "net/NW_NetworkManager.h"
#include "stores/world/AS_Radar.h"
#include "support/SandboxBundles.h"
#include "ui/HelperStage.h"
#include "ui/ScreenStage.h"
#include "ui/anim/UI_Sequence_Image.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/core/UI_TipManager.h"
#include "ui/screens/UI_System_QucikUseItem.h"
#include "ui/widgets/Buttons.h"

namespace {

using engine::SceneObject;
using testing::ElementsAre;

constexpr const char* dialog = "UI_SYSTEM_COMMON_TIPS_CSHARPE";

struct Machine : SM_Machine_Base {
  Machine() { m_eCurrentStateType = SM_Define::StateType_GameApp_Playing; }
  using SM_Machine_Base::m_eCurrentStateType;
};
struct Battle : LC_SceneBase {
  void OnInit() override { m_eSceneType = SceneType::ST_ECS_PLAIN_BATTLE; }
};

// The player is in the game, with the main city's screen open.
struct FrameTest : HelperStage {
  FrameTest() {
    OpenSandboxBundles({"pt_ui.bd"});
    Open("lua/lua_ui.lab", {{"ui_define.lua", R"(
      enum_UIType = {}
      for _, id in ipairs {"A", "B", "UI_SYSTEM_MAINCITYUI", "UI_SYSTEM_TIPSBROADCAST", "UI_SYSTEM_RADAR",
                           "UI_SYSTEM_COMMON_TIPS_CSHARPE"} do
        enum_UIType[id] = {path = "UI_System_CommonTips", isFullScreen = 0}
      end
      enum_UIType.Supplies = {path = "UI_System_QucikUseItem", isFullScreen = 0}
      enum_UIType.Locked = {path = "UI_System_CommonTips", isFullScreen = 0, returnKeyLocked = 1}
      enum_UIType.UI_SYSTEM_BattleECS = {path = "UI_System_CommonTips", isFullScreen = 0})"},
                            {"ui_type.lua", "ui_type = {}"},
                            {"battle.lua", "return {OnExitBattle = function() hasLeft = true end}"}});
    game.IsForUIView = true;
    game.m_kStateMachine_GameAPP = &machine;
    screens.Init();
    screens.LoadUISystem("UI_SYSTEM_MAINCITYUI");
    Steps(2);
  }

  void Steps(int count) {
    for (int i = 0; i < count; ++i) app.Step(0.1f);
  }
  void PressBack() {
    input.PressKey(engine::Key::Back);
    Steps(1);
    input.ReleaseKey(engine::Key::Back);
    Steps(1);
  }
  std::vector<std::string> OpenScreens() const {
    std::vector<std::string> open;
    for (const char* id : {"Locked", "A", "B", "UI_SYSTEM_TIPSBROADCAST", "UI_SYSTEM_BattleECS", dialog})
      if (screens.IsUIOpened(id)) open.push_back(id);
    return open;
  }

  engine::Screen screen{engine::Screen::Kind::OffScreen, 540, 960};
  engine::Input input;
  engine::Ui ui{0};  // taps count at once
  ScreenStage stage;
  UI_Manager& screens = stage.manager;
  SceneObject& root = SceneObject::New("GameAPP");
  GameMain& game = root.Add<GameMain>();
  Machine& machine = root.Add<Machine>();
  UT_TimeManager& time = root.Add<UT_TimeManager>();
  NW_NetworkManager& network = root.Add<NW_NetworkManager>();
  LC_SceneManager& scenes = root.Add<LC_SceneManager>();
  UI_TipManager& tips = root.Add<UI_TipManager>();
};

TEST_F(FrameTest, TheBackKeyClosesTheTopScreen) {
  screens.LoadUISystem("Locked");
  screens.LoadUISystem("A");
  machine.m_eCurrentStateType = SM_Define::StateType_GameApp_Login;
  PressBack();
  EXPECT_THAT(OpenScreens(), ElementsAre("Locked", "A")) << "only while the player plays";
  machine.m_eCurrentStateType = SM_Define::StateType_GameApp_Playing;
  screens.LoadUISystem("UI_SYSTEM_TIPSBROADCAST");
  PressBack();
  EXPECT_THAT(OpenScreens(), ElementsAre("Locked", "UI_SYSTEM_TIPSBROADCAST"));
  PressBack();
  EXPECT_THAT(OpenScreens(), ElementsAre("Locked", "UI_SYSTEM_TIPSBROADCAST"));
}

TEST_F(FrameTest, TheBackKeyAsksWhetherToQuit) {
  PressBack();
  ASSERT_THAT(OpenScreens(), ElementsAre(dialog));
  EXPECT_EQ(
      screens.GetUISystem(dialog)->GetTransform().Child("Panel/Message")->Get<engine::Text>()->Content(),
      LC_DBHelper::GetString(11000409));
  PressBack();
  EXPECT_THAT(OpenScreens(), ElementsAre());
}

TEST_F(FrameTest, TheBackKeyLeavesBattlesToTheirScript) {
  root.Add<UT_CoroutineManager>();
  SceneObject::New("battle").Add<Battle>();
  scenes.OnLoadScene(engine::Scenes::Active().Name());
  screens.LoadUISystem("UI_SYSTEM_BattleECS");
  PressBack();  // its screen has no script
  LC_LuaComponent::AddLuaComponent(screens.GetUISystem("UI_SYSTEM_BattleECS"), "ui/battle");
  PressBack();
  EXPECT_THAT(OpenScreens(), ElementsAre("UI_SYSTEM_BattleECS"));
  EXPECT_TRUE(LC_LuaManager::Instance()->LuaState()->Globals().Get<bool>("hasLeft"));
}

TEST_F(FrameTest, TheSuppliesCloseUnderAnyId) {
  screens.LoadUISystem("Supplies");
  screens.GetUISystem("Supplies")->Get<UI_System_QucikUseItem>()->CloseBtnClick();
  EXPECT_FALSE(screens.IsUIOpened("Supplies"));
}

TEST_F(FrameTest, PressedButtonsGrow) {
  const auto newButton = [&](const char* name, engine::Vector2 place) -> engine::Button& {
    auto& button = SceneObject::NewRect(name, &stage.overlay.GetTransform()).Add<engine::Button>();
    button.Owner()->Add<engine::Image>();
    button.GetRect().SetAnchorMin({0, 0});
    button.GetRect().SetAnchorMax({0, 0});
    button.GetRect().SetAnchoredPosition(place);
    return button;
  };
  const auto scaleOf = [](const engine::Button& button) { return button.GetTransform().LocalScale().x; };
  engine::Button& plain = newButton("plain", {100, 100});
  engine::Text& label = SceneObject::NewRect("label", &plain.GetTransform()).Add<engine::Text>();
  label.SetContent("Go");
  engine::Button& still = newButton("NoUIEffect_still", {300, 100});
  engine::Button& filtered = newButton("filtered", {500, 100});
  auto& filter = filtered.Owner()->Add<ButtonFilter>();
  filter.m_bScaleOffset = 1.1f;
  Steps(1);

  input.Press({100, 100});
  Steps(4);
  EXPECT_NEAR(scaleOf(plain), 1.2f, 0.001f) << "though the finger is on its label";
  input.Release();
  Steps(4);
  EXPECT_NEAR(scaleOf(plain), 1, 0.001f);

  for (const float x : {300.0f, 500.0f, 800.0f}) {
    input.Press({x, 100});
    Steps(4);
    EXPECT_EQ(scaleOf(still) + scaleOf(filtered), 2);
    input.Release();
    Steps(2);
  }
  filter.m_bPlayScaleAnimation = true;
  input.Press({500, 100});
  Steps(4);
  EXPECT_NEAR(scaleOf(filtered), 1.1f, 0.001f);
}

TEST_F(FrameTest, AButtonGrowsFromItsOwnScale) {
  auto& button = SceneObject::NewRect("button", &stage.overlay.GetTransform()).Add<engine::Button>();
  button.Owner()->Add<engine::Image>();
  engine::Transform& place = button.GetTransform();
  place.SetLocalScale({-2, 2, 1});
  engine::Tweens::Scale(&place, {-4, 2, 1}, 2).SetEase(engine::Ease::Linear);
  Steps(1);
  engine::Clock::SetScale(0);  // only the game stands still
  const float own = place.LocalScale().x;
  input.Press({270, 480});
  Steps(4);
  EXPECT_NEAR(place.LocalScale().x, own * 1.2f, 0.001f);
  input.Release();
  Steps(3);
  EXPECT_NEAR(place.LocalScale().x, own, 0.001f);

  engine::Clock::SetScale(1);
  input.Press({270, 480});
  Steps(20);
  EXPECT_NEAR(place.LocalScale().x, -4 * 1.2f, 0.001f) << "the button's own tween went on";
  button.Owner()->SetActive(false);  // as when it goes back to its pool
  EXPECT_NEAR(place.LocalScale().x, -4, 0.001f);
}

TEST_F(FrameTest, WarnsOfMarches) {
  EXPECT_FALSE(screens.SetRadarWarningEnable(true, {}));
  root.Add<UI_SpriteManager>();
  SceneObject& warning = SceneObject::NewRect("warning", &stage.overlay.GetTransform());
  screens.m_kRadarWarn = &warning.GetTransform();
  auto& button = SceneObject::NewRect("radar", &warning.GetTransform()).Add<engine::Button>();
  button.Owner()->Add<engine::Image>();
  button.Owner()->Add<UI_Sequence_Image>();
  screens.m_kRadarBtn = &button;
  screens.m_kRadarMask = &SceneObject::NewRect("mask", &warning.GetTransform()).Add<engine::Image>();
  SceneObject& busy = SceneObject::NewRect("busy", &stage.overlay.GetTransform());
  screens.m_kNetIcon = &busy;
  const auto radar = engine::Make<AS_Radar>();
  currentStore<AS_Radar> = radar.get();
  time.SetServerTime(1000);
  Steps(2);
  EXPECT_FALSE(warning.ActiveSelf());
  EXPECT_FALSE(busy.ActiveSelf()) << "the network has nothing to do";

  radar->warningType = 2;
  radar->WarningReprotDic.Set(1, std::make_shared<Protocol::ST_BaseEarlyWarningReport_PB>());
  Steps(2);
  EXPECT_FALSE(warning.ActiveSelf()) << "the player hasn't entered the game";
  game.m_ShowSceneTime = 999;
  Steps(2);
  EXPECT_TRUE(warning.ActiveSelf());
  EXPECT_EQ(screens.m_iCurWarningType, 2);
  EXPECT_FALSE(screens.m_kRadarMask->Enabled());
  radar->warningType = 1;
  Steps(2);
  EXPECT_TRUE(screens.m_kRadarMask->Enabled());
  button.Click();
  EXPECT_TRUE(screens.IsUIOpened("UI_SYSTEM_RADAR"));

  radar->WarningReprotDic.Clear();
  Steps(2);
  EXPECT_FALSE(warning.ActiveSelf());
  EXPECT_EQ(screens.m_iCurWarningType, 0);
}

}  // namespace
