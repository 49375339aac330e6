#include "app/GameMain.h"
#include "app/lua/ScriptsFixture.h"
#include "app/time/UT_TimeManager.h"
#include "battle/replay/front/LC_ECSBattleManager.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "protocol/Chat.h"
#include "render/effects/RD_Gfx.h"
#include "support/SandboxBundles.h"
#include "ui/ScreenStage.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/core/UI_System_Tips_Animation.h"

namespace {

using engine::Ref;
using engine::SceneObject;
using engine::Value;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char* dialog = "UI_SYSTEM_COMMON_TIPS_CSHARPE";
constexpr const char* floating = "UI_SYSTEM_TIPS_ANIMATION";

// The tips and the dialog as the sandbox has them, on a screen.
struct TipsTest : ScriptsFixture {
  TipsTest() {
    Open("lua/lua.lab", {{"lua_Global.lua", ""}});
    OpenSandboxBundles({"uicommonatlas.bd", "pt_ui.bd", "lua/lua_ui.lab"});
    for (engine::Canvas* canvas : {&stage.overlay, screens.m_kScreenUIRootList.back().Get()})
      canvas->Owner()->Add<engine::CanvasScaler>().SetReferenceSize({1080, 1920});
    GameMain& root = SceneObject::New("GameAPP").Add<GameMain>();
    root.IsForUIView = true;
    screens.Init();
    Steps(2);
  }

  void Steps(int count) {
    for (int i = 0; i < count; ++i) app.Step(0.1f);
  }
  void Tap(engine::Vector2 point) {
    input.Press(point);
    Steps(1);
    input.Release();
    Steps(2);
  }
  void Tap(const char* button) {
    const auto corners = Find(button)->GetRect()->Corners();
    const engine::Vector3 middle = (corners[0] + corners[2]) / 2;
    Tap({middle.x, middle.y});
  }
  Ref<SceneObject> Find(const char* name) { return engine::Scenes::FindObject(name); }
  std::string Question() {
    const auto root = screens.GetUISystem(dialog);
    return root ? root->GetTransform().Child("Panel/Message")->Get<engine::Text>()->Content() : "";
  }
  UI_TipManager::TipsCallBack Note(const std::string& text) {
    return [this, text](Value::List data) { notes += text + (data.empty() ? "" : data[0].Text()) + " "; };
  }
  // What each slot shows.
  std::vector<std::string> Shown() {
    std::vector<std::string> shown;
    if (const auto root = screens.GetUISystem(floating))
      for (const auto& slot : root->GetAllBelow<UI_Component_TipsAnimation>())
        shown.push_back(slot->GetActiveState() ? slot->Owner()->GetBelow<engine::Text>()->Content() : "");
    return shown;
  }

  engine::Screen screen{engine::Screen::Kind::OffScreen, 540, 960};
  engine::Input input;
  engine::Ui ui{0};  // taps count at once
  ScreenStage stage;
  UI_Manager& screens = stage.manager;
  UT_TimeManager& time = SceneObject::New("time").Add<UT_TimeManager>();
  UI_TipManager& tips = SceneObject::New("tips").Add<UI_TipManager>();
  std::string notes;
};

TEST_F(TipsTest, AsksThePlayer) {
  tips.ShowCommonTips("Leave the game?", Note("yes"), Note("no"), {"!"});
  Steps(2);
  tips.ShowCommonTips("Another one?", Note("wrong"), {});
  EXPECT_EQ(Question(), "Leave the game?");
  Tap("Yes");
  EXPECT_EQ(notes, "yes! ");
  EXPECT_FALSE(screens.IsUIOpened(dialog));

  tips.ShowCommonTips("Stay?", Note("stay"), {});
  Steps(2);
  EXPECT_FALSE(Find("No")) << "nobody wants to hear a no";
  Tap("Close");
  EXPECT_FALSE(screens.IsUIOpened(dialog));
  tips.ShowCommonTips("Stay?", {}, Note("no"));
  Steps(2);
  Tap({5, 5});  // beside the panel
  EXPECT_FALSE(screens.IsUIOpened(dialog));
  EXPECT_EQ(notes, "yes! ");
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(TipsTest, InsistsOnAnAnswerToAModalQuestion) {
  tips.ShowModalTpsWithCloseBtnCallback("Update now?", Note("yes"), Note("no"), [&] { notes += "close "; });
  Steps(2);
  Tap({5, 5});
  tips.ShowModalTips("Twice?", {}, {});
  EXPECT_THAT(log, ElementsAre("UI_SYSTEM_COMMON_TIPS_CSHARPE is alive."));
  EXPECT_EQ(Question(), "Update now?");
  Tap("Close");
  tips.ShowCommonTips("Leave?", Note("yes"), Note("no"));
  Steps(2);
  Tap("Close");
  EXPECT_EQ(notes, "close no ");
}

TEST_F(TipsTest, AsksTheNewQuestionInAHiddenDialog) {
  tips.ShowCommonTips("Sell the sword?", Note("sold"), {});
  screens.HideAllSystemUI();
  tips.ShowCommonTips("Keep the shield?", Note("kept"), {});
  Steps(2);
  EXPECT_EQ(Question(), "Keep the shield?");
  Tap("Yes");
  EXPECT_EQ(notes, "kept ");
}

TEST_F(TipsTest, SurvivesAnAnswerThatAsksAnew) {
  const std::string answer = "a long answer that the question keeps";
  tips.ShowCommonTips("Fight?",
                      [this, answer](Value::List) {
                        screens.HideAllSystemUI();
                        tips.ShowCommonTips("Really?", Note("really"), {});
                        notes += answer;
                      },
                      {});
  Steps(2);
  Tap("Yes");
  EXPECT_EQ(notes, answer);
}

TEST_F(TipsTest, FloatsThreeTipsAtATime) {
  for (const char* tip : {"one", "two", "three", "four", ""}) tips.RegisterTipTask(tip);
  Steps(1);
  EXPECT_THAT(Shown(), ElementsAre("four", "two", "three"));
  tips.RegisterTipTask("dropped");
  Steps(5);
  EXPECT_THAT(Shown(), ElementsAre("four", "two", "three"));
  Steps(40);
  EXPECT_FALSE(screens.IsUIOpened(floating)) << "it goes with the last tip";

  tips.RegisterTipTask("first");
  Steps(5);
  const auto heightOf = [&](const char* text) {
    for (const auto& each : screens.GetUISystem(floating)->GetAllBelow<engine::Text>())
      if (each->Content() == text) return each->GetTransform().Position().y;
    return -1.0f;
  };
  const float height = heightOf("first");
  tips.RegisterTipTask("second");
  Steps(5);
  EXPECT_GT(heightOf("first"), height + 40) << "it makes room";
  EXPECT_NEAR(heightOf("second"), height, 1);

  LC_ECSBattleManager::Instance()->SetIsLoadingPushmapBattleScene(true);
  tips.RegisterTipTask("during a load");
  LC_ECSBattleManager::Instance()->SetIsLoadingPushmapBattleScene(false);
  Steps(1);
  EXPECT_THAT(Shown(), ElementsAre("first", "second", ""));
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(TipsTest, FloatsATipAfterAllScreensWereHidden) {
  tips.RegisterTipTask("The battle begins");
  Steps(1);
  screens.HideAllSystemUI();
  tips.RegisterTipTask("Well done");
  Steps(1);
  EXPECT_TRUE(screens.GetUISystem(floating)->ActiveInHierarchy());
  EXPECT_THAT(Shown(), testing::Contains("Well done"));
}

TEST_F(TipsTest, FloatsWithAnEffect) {
  auto& pools = SceneObject::New("pools").Add<UT_PrefabPoolManager>();
  pools.m_kPrefabPoolNode = &SceneObject::New("waiting").GetTransform();
  pools.m_kGfxPrefabPoolConfigList = {{"Sparks", "", 5}};
  pools.Init();
  ScreenStage::OpenTemplates(folder.Path(), {{"Sparks", R"({"components": [{"$class": "RD_Gfx"}]})"}},
                             "pt_gfx.bd");
  tips.RegisterTipTask("A dragon!", "Sparks");
  const auto sparks = [&] { return screens.GetUISystem(floating)->GetBelow<RD_Gfx>(); };
  Steps(1);
  EXPECT_FALSE(sparks());
  Steps(4);
  const Ref<RD_Gfx> effect = sparks();
  ASSERT_TRUE(effect && effect->IsGfxPlaying());
  Steps(40);
  EXPECT_TRUE(effect && !effect->IsGfxPlaying()) << "it went back to its pool";
}

TEST_F(TipsTest, HandsScriptsWhatTheyShow) {
  engine::Lua& scripts = *LC_LuaManager::Instance()->LuaState();
  const auto message = std::make_shared<Protocol::ST_GlobalMessageList_PB>();
  tips.ShowBroadcastTips(message);  // nobody is there to hear
  scripts.RunText(R"(
    lua_ui_tipsmanager = {ShowTipsBroadcast = function(bytes) heard = type(bytes) end}
    local tips = UI_TipManager.Instance
    tips:ShowCommonTips("Sure?", function(data) answer = data[1] end, nil, {"of course"})
    tips:RegisterTipTask("From a script"))",
                  "test");
  tips.ShowBroadcastTips(message);
  EXPECT_EQ(scripts.Globals().Get<std::string>("heard"), "string");
  message->messages.push_back(std::make_shared<Protocol::ST_GlobalMessage_PB>());
  message->messages[0]->conditions.push_back(std::make_shared<Protocol::ST_EveryoneMailCondition>());
  tips.ShowBroadcastTips(message);
  EXPECT_THAT(log, ElementsAre("Can't Encode PB ST_GlobalMessageList_PB")) << "a condition needs its kind";
  Steps(2);
  EXPECT_THAT(Shown(), ElementsAre("From a script", "", ""));
  Tap("Yes");
  EXPECT_EQ(scripts.Globals().Get<std::string>("answer"), "of course");
  EXPECT_FALSE(tips.GetAnimatorData());
}

TEST_F(TipsTest, FindsSpritesByAtlasAndName) {
  auto& sprites = SceneObject::New("sprites").Add<UI_SpriteManager>();
  const Ref<engine::Sprite> panel = sprites.LoadAtlasSprite("UICommonAtlas", "panel");
  ASSERT_TRUE(panel);
  EXPECT_TRUE(panel->HasBorders());
  EXPECT_EQ(sprites.LoadAtlasSprite("uicommonATLAS", "panel"), panel) << "whatever the case of its letters";
  sprites.LoadAtlasAsync("uicommonatlas");
  Steps(5);
  EXPECT_THAT(log, IsEmpty());
  EXPECT_FALSE(sprites.LoadAtlasSprite("UICommonAtlas", "nothing"));
  EXPECT_FALSE(sprites.LoadAtlasSprite("Nowhere", "panel"));
  EXPECT_THAT(log, ElementsAre("Can't Find Atlas's Sprite UICommonAtlas/nothing",
                               "[AssetBundleManager] Bundle not loaded yet:nowhere.bd",
                               "Atlas Load Error Nowhere", "Can't Find Atlas Nowhere"));
  log.clear();
  sprites.UnLoadAtlas("UICommonAtlas");
  sprites.LoadAtlasAsync("UICommonAtlas");
  sprites.LoadAtlas("UICommonAtlas");  // meanwhile
  Steps(5);
  EXPECT_EQ(sprites.LoadAtlasSprite("UICommonAtlas", "panel"), panel);
  EXPECT_THAT(log, IsEmpty());
}

}  // namespace
