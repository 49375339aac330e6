/*
 * Checks the manager that opens, stacks, hides and closes screens. The fixture feeds it Lua
 * definitions and JSON templates and then initialises it; tests load screens by id and look at the
 * canvas each one lands on, at which canvases stay enabled, and at the calls the screens receive.
 * Screens written in C++ note those calls in a static string, scripts in a Lua global, and the
 * helpers that read these also empty them.
 */
#include "app/GameMain.h"
#include "app/lua/ScriptsFixture.h"
#include "engine/core/Class.h"
#include "engine/input/Input.h"
#include "render/camera/CA_GameCamera.h"
#include "ui/ScreenStage.h"
#include "ui/core/UI_PageBase.h"

namespace {

using engine::SceneObject;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Notes what it is told.
struct NotingScreen : UI_Base {
  // Static, because the manager creates and destroys the screens itself and a test must still read
  // the notes of one that is gone.
  static inline std::string notes;

  void OnShow(const engine::Value::List& args) override {
    UI_Base::OnShow(args);
    notes += "show";
    if (!args.empty()) {
      // The first argument is itself the list of what the caller passed: {"x"} gives ":x", an
      // empty list ":none" and a first entry that is no text ":table". A show without arguments
      // adds nothing.
      const engine::Value::List& given = args[0].Items();
      notes += given.empty() ? ":none" : given[0].IsText() ? ":" + given[0].Text() : ":table";
    }
    notes += " ";
  }
  void OnHide() override { notes += "hide "; }
  void OnClose() override {
    UI_Base::OnClose();
    notes += "close ";
  }
};
void Describe(engine::Class<NotingScreen>& type) {
  type.Base<UI_Base>();
}

struct ManagerTest : ScriptsFixture {
  ManagerTest() {
    // Templates name this class in $class, so it has to be registered before one is loaded.
    engine::Register<NotingScreen>("NotingScreen");
    NotingScreen::notes.clear();
    Open("lua/lua.lab",
         {{"lua_Global.lua", "calls = ''\nfunction note(text) calls = calls .. text .. ' ' end"}});
    // An entry that leaves out isFullScreen counts as a full screen, and numbers may also be given
    // as text, as in Effects. Bad and Worse are malformed and get reported.
    Open("lua/lua_ui.lab", {{"ui_define.lua", R"(enum_UIType = {
      A = {path = "UI/Plain.x"}, B = {path = "Plain"}, C = {path = "Plain"}, D = {path = "Plain"},
      UI_SYSTEM_MAINCITYUI = {path = "Plain"},
      Ground = {path = "Plain", uiType = 0},
      Window = {path = "Plain", isFullScreen = 0},
      Effects = {path = "Plain", isFullScreen = "0", gfx = "1"},
      Front = {path = "Plain", uiType = 3, isFullScreen = 0},
      Locked = {path = "Plain", isFullScreen = 0, returnKeyLocked = 1},
      Noting = {path = "Noting"}, Script = {path = "Script"}, Missing = {path = "Nothing"}, NoPath = {},
      Broken = {path = "Broken"},
      Bad = {path = "Plain", gfx = "many"}, Worse = 5,
      UI_SYSTEM_TOPBAR = {path = "Plain", uiType = 3, isFullScreen = 0},
      UI_SYSTEM_TIPSBROADCAST = {path = "Plain", uiType = 3, isFullScreen = 0},
      UI_SYSTEM_MAP_ACTION = {path = "Plain", uiType = 3, isFullScreen = 0},
      UI_SYSTEM_STORY_TALK = {path = "Plain", isFullScreen = 0},
      UI_SYSTEM_WORLDMAP = {path = "Plain", isFullScreen = 0},
    })"},
                            {"ui_type.lua", "ui_type = {}"},
                            {"noting.lua", R"(
      local Noting = {}
      function Noting.SetUIType(id) note("type:" .. id) end
      function Noting.OnCreate(root, data) note("create:" .. (data and data.text or "")) end
      function Noting.OnClose(root)
        note("close")
        if UI_Manager.Instance:GetUISystem("Script") == root then note("open") end
        UI_Manager.Instance:UnLoadUISystem("Script")
      end
      function Noting.ClearModel() error("no model") end
      return Noting)"}});
    // A path may have a folder and an extension: "UI/Plain.x" finds the template "Plain". "Broken"
    // is cut-off JSON, and the path "Nothing" has no template here.
    ScreenStage::OpenTemplates(
        folder.Path(), {{"Plain", "{}"},
                        {"Broken", "{"},
                        {"Noting", R"({"active": false, "components": [{"$class": "NotingScreen"}]})"},
                        {"Script", R"({"components": [
                                   {"$class": "LC_LuaComponent", "m_kLuaFileName": "ui/noting"}]})"}});
    // Has to follow the bundles above, whose definitions it reads.
    screens.Init();
  }

  std::string Calls() {
    const engine::LuaTable globals = LC_LuaManager::Instance()->LuaState()->Globals();
    const std::string calls = globals.Get<std::string>("calls");
    globals.Set("calls", "");
    return calls;
  }
  std::string Notes() { return std::exchange(NotingScreen::notes, {}); }
  void Load(std::initializer_list<const char*> ids) {
    for (const char* id : ids) screens.LoadUISystem(id);
  }
  std::vector<std::string> Places(std::initializer_list<const char*> ids) {
    std::vector<std::string> places;
    for (const char* id : ids) places.push_back(stage.PlaceOf(id));
    return places;
  }

  // Declared before screens, which is bound to a member of it.
  ScreenStage stage;
  UI_Manager& screens = stage.manager;
};

TEST_F(ManagerTest, ReadsWhatScriptsDefine) {
  EXPECT_THAT(log, testing::UnorderedElementsAre(HasSubstr("enum_UIType: Bad"), HasSubstr("Worse")));
  log.clear();
  EXPECT_TRUE(screens.IsFullScreenUI("A"));
  EXPECT_FALSE(screens.IsFullScreenUI("Effects"));
  EXPECT_FALSE(screens.IsFullScreenUI("Unknown"));

  Load({"Unknown", "Bad"});
  EXPECT_FALSE(screens.GetUISystem("Unknown"));
  screens.UnLoadUISystem("Unknown");
  // Asking whether an unknown id is full screen logs nothing, while loading, getting and unloading
  // it each log a message of their own.
  EXPECT_THAT(
      log, ElementsAre("Can't Find UISystem Config,UI Type:Unknown", "Can't Find UISystem Config,UI Type:Bad",
                       "Can't Find UISystem Config : Unknown", "Can't Find UISystem Config"));
}

TEST_F(ManagerTest, GivesEachScreenTheCanvasOfItsPlace) {
  Load({"A", "Window", "B"});
  // A screen's canvas is 1 plus the number of full screens below it, at most 3: A has none below
  // it, Window and B have A, and Window, not being full, does not lift B.
  EXPECT_THAT(Places({"A", "Window", "B"}), ElementsAre("screens 1", "screens 2", "screens 2"));
  Load({"A"});  // again: on top
  EXPECT_THAT(Places({"Window", "B", "A"}), ElementsAre("screens 1", "screens 1", "screens 2"));
  Load({"C", "D", "Ground", "Front"});
  // D has B, A and C below it and would be on 4, but 3 is the last. Ground and Front go to the
  // canvas of their uiType.
  EXPECT_THAT(Places({"C", "D", "Ground", "Front"}),
              ElementsAre("screens 3", "screens 3", "screens 0", "screens 3"));
  screens.ShowSystemUI("C");
  const auto canvas = stage.manager.m_kScreenUIRootList[3]->GetTransform().Children();
  EXPECT_EQ(canvas.back()->Owner(), screens.GetUISystem("C")) << "on top of those that share its canvas";
  screens.UnLoadUISystem("B");
  // Showing C moved it above D, and without B the others move down: Window and A are on 1, D above
  // one full screen is on 2, C on 3.
  EXPECT_THAT(Places({"Window", "B", "A", "D", "C"}),
              ElementsAre("screens 1", "", "screens 1", "screens 2", "screens 3"));

  Load({"UI_SYSTEM_TIPSBROADCAST", "UI_SYSTEM_TOPBAR", "UI_SYSTEM_MAP_ACTION", "UI_SYSTEM_STORY_TALK"});
  EXPECT_THAT(
      Places({"UI_SYSTEM_TIPSBROADCAST", "UI_SYSTEM_TOPBAR", "UI_SYSTEM_MAP_ACTION", "UI_SYSTEM_STORY_TALK"}),
      ElementsAre("overlay", "overlay", "low", "tutorials"));
  for (const auto show : {false, true}) {
    if (show) screens.ShowSystemUI("UI_SYSTEM_TOPBAR");
    // Showing the top bar again must not lift it over the broadcast.
    EXPECT_EQ(screens.GetUISystem("UI_SYSTEM_TIPSBROADCAST")->GetTransform().SiblingIndex(), 1);
  }
}

TEST_F(ManagerTest, DrawsScreensOnOneCanvasInTheOrderOfTheStack) {
  Load({"A", "Window", "A"});
  ASSERT_THAT(Places({"Window", "A"}), ElementsAre("screens 1", "screens 1"));
  // Both are on canvas 1, so their sibling order decides that A, loaded again last, covers Window.
  EXPECT_GT(screens.GetUISystem("A")->GetTransform().SiblingIndex(),
            screens.GetUISystem("Window")->GetTransform().SiblingIndex());
}

TEST_F(ManagerTest, HidesWhatLiesBehindAFullScreen) {
  SceneObject& camera = SceneObject::New("camera");
  auto& cameras = SceneObject::New("root").Add<CA_GameCamera>();
  GameMain& root = SceneObject::New("GameAPP").Add<GameMain>();
  root.m_kMainCamera = &cameras;
  engine::ClassInfo::Find("CA_GameCamera")
      ->FindField("m_kCityCamera")
      ->write(static_cast<engine::Object*>(&cameras), &camera.Add<engine::Camera>());
  const auto shown = [&] {
    // Gives one digit per canvas, from 0 up: "0011" means that canvases 0 and 1 are off.
    std::string shown = stage.low.Enabled() ? "low " : "";
    for (const auto& canvas : screens.m_kScreenUIRootList) shown += canvas->Enabled() ? "1" : "0";
    return shown + (camera.Get<engine::Camera>()->Layers() ? " world" : "");
  };
  Load({"Window"});
  EXPECT_EQ(shown(), "low 1111 world");
  Load({"A", "B"});
  // B is full and sits on canvas 2, so the canvases below it, the low one and the world are
  // switched off. Once it is unloaded, A is the topmost full screen and its canvas 1 comes back.
  EXPECT_EQ(shown(), "0011");
  screens.HideSystemUI("B");
  EXPECT_EQ(shown(), "0011") << "a hidden one still counts";
  screens.UnLoadUISystem("B");
  EXPECT_EQ(shown(), "0111");
  Load({"UI_SYSTEM_WORLDMAP"});
  screens.UnLoadUISystem("A");
  EXPECT_EQ(shown(), "low 1111") << "the open map leaves the world alone";
  screens.UnLoadUISystem("UI_SYSTEM_WORLDMAP");
  EXPECT_EQ(shown(), "low 1111 world");
}

TEST_F(ManagerTest, TellsScreensWrittenInCpp) {
  std::string called;
  screens.LoadUISystem("Noting", [&](SceneObject* root) { called = root->Name(); }, {"x"});
  EXPECT_EQ(Notes(), "show:x ");
  EXPECT_EQ(std::exchange(called, {}), "Noting(Clone)");
  const engine::Ref<SceneObject> root = screens.GetUISystem("Noting");
  EXPECT_TRUE(root->ActiveSelf());
  screens.HideSystemUI("Noting");
  EXPECT_FALSE(root->ActiveSelf());
  EXPECT_FALSE(root->Get<UI_Base>()->Visible());
  // The screen is already open: it is shown again, but this callback is not called.
  screens.LoadUISystem("Noting", [&](SceneObject*) { called = "again"; });
  EXPECT_EQ(called, "");
  EXPECT_TRUE(root->ActiveSelf());
  screens.UnLoadUISystem("Noting");
  EXPECT_FALSE(root->ActiveSelf()) << "in its last frame it takes no tap";
  // The old object lives until the next step, so this makes a new one beside it; the old reference
  // turns empty after the step.
  screens.LoadUISystem("Noting");
  EXPECT_EQ(Notes(), "hide show close show:none ");
  app.Step(0.1f);
  EXPECT_FALSE(root);
}

TEST_F(ManagerTest, FollowsTheContractOfScripts) {
  log.clear();
  engine::Lua& scripts = *LC_LuaManager::Instance()->LuaState();
  scripts.RunText(R"(
    local screens = UI_Manager.Instance
    screens:LoadUISystemLua("Script", function(root, data) note("done:" .. data.text) end, {text = "hello"})
    screens:LoadUISystemLua("Script", {text = "again"})
    screens:UnLoadUISystem("Script"))",
                  "test");
  // Loading an open screen calls SetUIType again but not OnCreate. "open" shows that the manager
  // still knows the screen while it closes, and the nested unload there does not close it twice.
  EXPECT_EQ(Calls(), "type:Script create:hello done:hello type:Script close open ");
  // The callback may come right after the id or behind the arguments, as for "B"; either one is
  // called.
  scripts.RunText(R"(
    local screens = UI_Manager.Instance
    screens:LoadUISystem("Script")
    screens:LoadUISystem("Noting", function(root) note(root.Name) end, "first", 2)
    screens:LoadUISystem("B", nil, {}, function(root) note("B") end)
    screens:UnLoadUISystem("Noting")
    screens:LoadUISystem("Noting", nil, {}))",
                  "test");
  EXPECT_EQ(Calls(), "type:Script create: Noting(Clone) B ");
  EXPECT_EQ(Notes(), "show:first close show:table ");
  EXPECT_THAT(log, IsEmpty());
  screens.HideAllSystemUI();
  screens.ReshowAllSystemUI();
  EXPECT_EQ(Notes(), "hide show ") << "although a script before it failed";
  EXPECT_THAT(log, ElementsAre(HasSubstr("no model")));
}

TEST_F(ManagerTest, SurvivesMissingTemplates) {
  log.clear();
  Load({"A", "Missing", "NoPath", "Broken", "B"});
  // A screen whose template fails must not count as open, and hiding and showing the rest later
  // has to work despite it.
  for (const char* id : {"Missing", "NoPath", "Broken"}) EXPECT_FALSE(screens.IsUIOpened(id));
  EXPECT_THAT(log, Contains("Can't Find UISystem Template:Nothing,UI Type:Missing"));
  screens.HideAllSystemUI();
  screens.ReshowAllSystemUI();
  EXPECT_TRUE(screens.GetUISystem("B")->ActiveSelf());
}

TEST_F(ManagerTest, TakesTemplatesOfAHotUpdateFirst) {
  ScreenStage::OpenTemplates(folder.Path(), {{"Plain", R"({"tag": "newer"})"}},
                             AssetBundleManager::GetHotUpdateBundleName("pt_ui.bd"));
  Load({"A", "Noting"});
  EXPECT_EQ(screens.GetUISystem("A")->Tag(), "newer");
  // The newer bundle holds just "Plain", so "Noting" still comes from the first one.
  EXPECT_TRUE(screens.GetUISystem("Noting"));
}

TEST_F(ManagerTest, ClosesWhatMayBeClosed) {
  Load({"UI_SYSTEM_MAINCITYUI", "A", "Locked", "UI_SYSTEM_TIPSBROADCAST"});
  EXPECT_FALSE(screens.IsMainUIInTop());
  // Locked is on top and has returnKeyLocked, so it stays; unloading it by its id works.
  screens.UnLoadTopUI();
  EXPECT_TRUE(screens.IsUIOpened("Locked"));
  screens.UnLoadUISystem("Locked");
  screens.UnLoadTopUI();
  EXPECT_FALSE(screens.IsUIOpened("A"));
  screens.UnLoadTopUI();
  EXPECT_TRUE(screens.IsMainUIInTop()) << "the broadcast never covers it";
  Load({"A", "B"});
  screens.UnLoadAllTopUIEx({"A"});
  EXPECT_TRUE(screens.IsUIOpened("A"));
  EXPECT_FALSE(screens.IsUIOpened("B"));
  screens.UnLoadAllTopUI();
  screens.UnLoadUISystem("UI_SYSTEM_MAINCITYUI");
  // The main screen ignores a plain unload; UnLoadUI_ReLogin() does close it.
  EXPECT_TRUE(screens.IsUIOpened("UI_SYSTEM_MAINCITYUI"));
  screens.UnLoadUI_ReLogin();
  EXPECT_FALSE(screens.IsUIOpened("UI_SYSTEM_MAINCITYUI"));
}

TEST_F(ManagerTest, MayChangeTheStackInEveryCallback) {
  // A's callback changes the stack while A is still being loaded. B has to end on canvas 1, as no
  // full screen is left below it.
  screens.LoadUISystem("A", [&](SceneObject*) {
    Load({"B"});
    screens.UnLoadUISystem("A");
  });
  EXPECT_THAT(Places({"A", "B"}), ElementsAre("", "screens 1"));
}

TEST_F(ManagerTest, HandsOutComponentsOfAPool) {
  auto& pools = SceneObject::New("pools").Add<UT_PrefabPoolManager>();
  pools.m_kPrefabPoolNode = &SceneObject::New("waiting").GetTransform();
  pools.m_kUIPrefabPoolConfigList = {{"Noting", "", 5}, {"Script", "", 5}, {"Plain", "", 5}};
  pools.Init();
  log.clear();

  const engine::Ref<NotingScreen> part = screens.LoadUIComponent<NotingScreen>("Noting");
  ASSERT_TRUE(part);
  // A component from the pool is not on the stack of screens.
  EXPECT_FALSE(screens.IsUIOpened("Noting"));
  screens.UnLoadUIComponent(part);
  EXPECT_FALSE(part->Visible());
  EXPECT_EQ(screens.LoadUIComponent("Noting"), part->Owner());
  EXPECT_EQ(Notes(), "show close show ");
  const engine::Ref<SceneObject> scripted = screens.LoadUIComponent("Script");
  // A pooled script gets neither SetUIType nor OnCreate. When it closes there is no "open", since
  // the manager has no screen open under that id.
  EXPECT_EQ(Calls(), "");
  screens.UnLoadUIComponent(scripted.Get());
  EXPECT_EQ(Calls(), "close ");
  EXPECT_THAT(log, IsEmpty());

  // This template carries no NotingScreen, so the typed load fails; the message gives the path as
  // it was defined.
  EXPECT_FALSE(screens.LoadUIComponent<NotingScreen>("A"));
  EXPECT_FALSE(screens.LoadUIComponent("Missing"));
  EXPECT_FALSE(screens.LoadUIComponent("Unknown"));
  EXPECT_FALSE(screens.LoadCityBuildingTitle());
  EXPECT_THAT(log, ElementsAre("Can't Create UIComponent  UI/Plain.x", "Can't Create UIComponent  Nothing",
                               "Can't Find UISystem Config:Unknown",
                               "Can't Find UISystem Config:UI_CITY_BUILDING_TITLE"));
}

TEST_F(ManagerTest, LetsOneHandlerActOnATap) {
  std::string taken;
  // The first call in a frame returns false and sets the mark, so the later phase sees true. The
  // next frame starts unmarked.
  const engine::Event<>::Listener handler{
      &screens, [&] { taken += screens.HasBtnClickCurrentFrameAndSet() ? "late " : "first "; }};
  for (const auto phase : {engine::App::Phase::Input, engine::App::Phase::Entities})
    app.At(phase).Add(handler);
  for (int i = 0; i < 2; ++i) app.Step(0.1f);
  EXPECT_EQ(taken, "first late first late ");
}

TEST_F(ManagerTest, SwitchesPages) {
  UI_PageBase& page = SceneObject::New("page").Add<UI_PageBase>();
  // Init() leaves the page inactive, and Show() turns it on.
  page.Init();
  EXPECT_FALSE(page.Owner()->ActiveSelf());
  page.Show({});
  EXPECT_TRUE(page.pro_Visable() && page.Owner()->ActiveSelf());
}

}  // namespace
