#include "app/lua/LC_LuaComponent.h"
#include "app/lua/LC_LuaHelper.h"
#include "app/lua/LuaTester.h"
#include "app/lua/ScriptsFixture.h"
#include "engine/animation/Tweens.h"
#include "engine/core/ClassInfo.h"
#include "engine/scene/Scene.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/Toggle.h"
#include "support/OutlivesEvent.h"
#include "ui/ScreenStage.h"

namespace {

using engine::SceneObject;
using testing::ElementsAre;
using testing::HasSubstr;

// Modules whose functions note their calls in the text "calls".
struct LuaComponentTest : ScriptsFixture {
  LuaComponentTest() {
    Open("lua/lua.lab", {{"lua_Global.lua", R"(
      calls = ""
      function note(...)
        for _, part in ipairs{...} do calls = calls .. tostring(part) end
        calls = calls .. " "
      end)"}});
    Open("lua/lua_ui.lab", {{"life.lua", R"(
      local Life = {title = {}, parts = {}}
      for _, name in ipairs{"Awake", "OnEnable", "Start", "Update", "LateUpdate", "OnDisable"} do
        Life[name] = function(self, object)
          assert(self == Life)
          note(name, ":", object.Name)
        end
      end
      function Life.OnStart(object) note("OnStart:", object.Name) end
      function Life.OnClose(object) note("OnClose:", object.Name) end
      return Life)"},
                            {"nothing.lua", ""}});
  }

  std::string Calls() {
    engine::LuaTable globals = LC_LuaManager::Instance()->LuaState()->Globals();
    const std::string calls = globals.Get<std::string>("calls");
    globals.Set("calls", "");
    return calls;
  }
  engine::LuaFunction Function(const std::string& text) {
    return engine::LuaFunction(LC_LuaManager::Instance()->LuaState()->RunText("return " + text, "test"));
  }

  SceneObject& object = SceneObject::New("window");
  LC_LuaComponent& component = object.Add<LC_LuaComponent>();
};

TEST_F(LuaComponentTest, PassesTheObjectsLifeToItsModule) {
  app.Step(0.1f);
  EXPECT_FALSE(component.LuaModule());
  component.SetUpdateFrameInterval(1);
  component.Initilize("ui/life");
  component.Initilize("ui/nothing");
  component.CallLuaFunction("Awake");
  app.Step(0.1f);
  EXPECT_EQ(Calls(), "Awake:window Update:window LateUpdate:window ");

  component.SetUpdateFrameInterval(5);
  for (int i = 0; i < 10; ++i) app.Step(0.1f);
  EXPECT_EQ(Calls(), "Update:window LateUpdate:window Update:window LateUpdate:window ");

  // A copy has all of it from the beginning.
  SceneObject& copy = SceneObject::Copy(object);
  copy.Get<LC_LuaComponent>()->SetUpdateFrameInterval(1000000);
  app.Step(0.1f);
  EXPECT_THAT(Calls(), HasSubstr("Awake:window(Clone) OnEnable:window(Clone) Start:window(Clone) "
                                 "OnStart:window(Clone) "));
  copy.SetActive(false);
  EXPECT_EQ(Calls(), "OnDisable:window(Clone) ");

  component.OnClose(&copy);
  EXPECT_EQ(Calls(), "OnClose:window(Clone) ");
  EXPECT_FALSE(component.LuaModule());
  object.SetActive(false);
  object.SetActive(true);
  EXPECT_TRUE(component.LuaModule()) << "from the same script";
  EXPECT_EQ(Calls(), "OnEnable:window ");
}

TEST_F(LuaComponentTest, IsUpdatedAsOftenAsItsLayoutSays) {
  for (const int interval : {1, 0}) {
    engine::Object* self = &component;
    engine::classOf<LC_LuaComponent>->FindField("m_iUpdateFrameInterval")->write(self, interval);
    component.Initilize("ui/life");
    app.Step(0.1f);
    EXPECT_THAT(Calls(), HasSubstr("Update:window LateUpdate:window ")) << interval;
  }
}

TEST_F(LuaComponentTest, TellsWhatIsMissing) {
  component.CallLuaFunction("Jump");
  component.Initilize("ui/nothing");
  object.Add<LC_LuaComponent>().Initilize("ui/life");
  object.GetAll<LC_LuaComponent>().back()->CallLuaFunction("Jump");
  EXPECT_THAT(log, ElementsAre("Can't Find Lua Table On window", "Lua脚本没有返回Table对象：ui/nothing",
                               "Can't Find Lua Func ui/life.Jump"));
  EXPECT_THROW(object.Add<LC_LuaComponent>().Initilize("ui/missing"), engine::ScriptError);
}

TEST_F(LuaComponentTest, HandsOverPartsOfTheTree) {
  const std::string tree =
      R"({"children": [{"name": "Title", "components": [{"$class": "Button"}]}, {"name": "Bare"}],
    "components": [{"$class": "LC_LuaComponent", "m_kLuaFileName": "ui/life",
      "m_kExpotNodeEntries_Single": [
        {"m_kNodeAliasName": "title", "m_kNodeExportType": "Button", "m_kNodeObject": {"$ref": "Title"}},
        {"m_kNodeAliasName": "title", "m_kNodeExportType": "Slider", "m_kNodeObject": {"$ref": "Title"}},
        {"m_kNodeAliasName": "title"},
        {"m_kNodeAliasName": "none", "m_kNodeObject": {"$ref": "Title"}}],
      "m_kExpotNodeEntries_Multi": [
        {"m_kNodeAliasName": "parts", "m_kNodeObjects": [{"$ref": "Title"}, {"$ref": "Bare"}]},
        {"m_kNodeAliasName": "parts", "m_kNodeExportType": "Button",
         "m_kNodeObjects": [{"$ref": "Title"}, {"$ref": "Bare"}]},
        {"m_kNodeAliasName": "parts"}]}]})";
  engine::BundleWriter("pt_test.bd").Add("Window", "template", tree).Save(folder / "pt_test.bd");
  const engine::Held<SceneObject> original =
      engine::Bundle::Open(folder / "pt_test.bd")->Load<SceneObject>("Window");
  SceneObject& window = SceneObject::Copy(*original);
  EXPECT_THAT(log, ElementsAre("Can't Get Lua Prefab Node Type:title|Slider|Prefab Name=Window(Clone)",
                               "Can't Register Lua Prefab Node title.  lua file name:ui/life",
                               "Export table is null,NodeAliasName=none ui/life",
                               "Lua Export Error:parts[1]|Button", "Can't Register Lua Prefab Node parts"));

  const engine::LuaTable module = window.Get<LC_LuaComponent>()->LuaModule();
  EXPECT_EQ(module.Table("title").Get<engine::Button*>("value"),
            window.GetTransform().Child("Title")->Get<engine::Button>());
  const engine::Value::List parts = module.Table("parts").Table("value").Items();
  ASSERT_EQ(parts.size(), 2u);
  EXPECT_EQ(parts[1].ObjectOrNone(), window.GetTransform().Child("Bare")->Owner());
}

TEST_F(LuaComponentTest, BindsClicksAndWidgets) {
  component.Initilize("ui/life");
  SceneObject& child = SceneObject::NewRect("ok");
  engine::Button& button = child.Add<engine::Button>();
  component.AddClick(&child, Function("function(object) note('first') end"));
  component.AddClick(&child, Function("function(object) note('click:', object.Name) end"));
  button.Click();
  EXPECT_EQ(Calls(), "click:ok ");
  component.RemoveClick(&child);
  button.Click();
  EXPECT_EQ(Calls(), "");

  SceneObject& widgets = SceneObject::NewRect("widgets");
  engine::InputField& input = widgets.Add<engine::InputField>();
  engine::Slider& slider = widgets.Add<engine::Slider>();
  engine::Toggle& toggle = widgets.Add<engine::Toggle>();
  const engine::LuaFunction listener = Function(R"(function(object, event, data)
    local told = data.value
    if told == nil then told = data.sliderValue end
    if told == nil then told = data.toggleValue end
    note(event, ":", told)
  end)");
  component.AddEventListener(&widgets, listener);
  component.AddEventListener(&widgets, listener);
  input.SetContent("hi");
  slider.SetValue(0.5f);
  toggle.SetIsOn(true);
  EXPECT_EQ(Calls(), "InputField_onValueChanged:hi Slider_onValueChanged:0.5 Toggle_onValueChanged:true ");
  component.RemoveEventListener(&widgets);
  slider.SetValue(0.25f);
  EXPECT_EQ(Calls(), "");
  component.RemoveEventListener(&child);
  EXPECT_THAT(log, ElementsAre("Remove event listener error,can not found gameobject:ok"));

  component.AddEventListener(&widgets, listener);
  component.AddClick(&child, Function("function() note('click') end"));
  component.OnClose(&object);
  Calls();
  button.Click();
  slider.SetValue(1);
  EXPECT_EQ(Calls(), "") << "nothing is bound once it is closed";
}

TEST_F(LuaComponentTest, TakesTheEventsOfAWidgetOver) {
  SceneObject& widgets = SceneObject::NewRect("widgets");
  engine::Slider& slider = widgets.Add<engine::Slider>();
  engine::Button& button = widgets.Add<engine::Button>();
  engine::ScrollView& view = widgets.Add<engine::ScrollView>();
  int heard = 0;
  slider.Changed.Add(OutlivesEvent([&](float) { ++heard; }));
  button.Clicked.Add(OutlivesEvent([&] { ++heard; }));
  view.Changed.Add(OutlivesEvent([&](auto) { ++heard; }));
  const auto use = [&] {
    heard = 0;
    slider.SetValue(1 - slider.Value());
    button.Click();
    view.Changed.Raise({});
    return Calls();
  };
  LC_LuaComponent& other = object.Add<LC_LuaComponent>();
  other.AddEventListener(&widgets, Function("function(object, event) note('a:', event) end"));
  component.AddEventListener(&widgets, Function("function(object, event) note('b:', event) end"));
  EXPECT_EQ(use(),
            "b:Slider_onValueChanged b:Button_onClick a:ScrollRect_OnValueChange "
            "b:ScrollRect_OnValueChange ")
      << "the last one counts, but all may follow a view";
  EXPECT_EQ(heard, 1) << "the view's";
  component.AddClick(&widgets, Function("function() note('click') end"));
  EXPECT_EQ(use(), "b:Slider_onValueChanged click a:ScrollRect_OnValueChange b:ScrollRect_OnValueChange ");
  component.OnClose(&object);
  EXPECT_EQ(use(), "");
  EXPECT_EQ(heard, 0);
}

TEST_F(LuaComponentTest, FollowsTweensAndFrames) {
  component.Initilize("ui/life");
  engine::Ref<engine::Tween> tween = &engine::Tweens::Move(&object.GetTransform(), {1, 0, 0}, 0.1f);
  component.AddTweenerCallback(tween, Function("function(...) note('done', select('#', ...)) end"));
  for (int i = 0; i < 3; ++i) app.Step(0.1f);
  EXPECT_THAT(Calls(), HasSubstr("done0 "));

  component.SetUpdateFrameInterval(1000000);
  component.AddLuaLooper();
  Function("function() Frame.Step:Add(function() note('frame') end) end")();
  app.Step(0.1f);
  EXPECT_EQ(Calls(), "frame ");
  component.DestroyLuaLooper();
  app.Step(0.1f);
  EXPECT_EQ(Calls(), "");
}

TEST_F(LuaComponentTest, OpensTheMapMenuWithWhatScriptsMakeOfIt) {
  const ScreenStage stage;
  UI_Manager& screens = stage.manager;
  ScreenStage::OpenTemplates(folder.Path(), {{"Menu", "{}"}});
  Function("function() enum_UIType = {UI_SYSTEM_MAP_ACTION = {path = 'Menu'}} end")();
  screens.Init();
  LC_LuaHelper::CallMapAction(1, 2, {}, 3, false, nullptr);
  EXPECT_FALSE(screens.GetUISystem("UI_SYSTEM_MAP_ACTION")) << "without the script's function";
  Function(R"(function()
    function g_MapActionCreateList(id, tile, actions, user, hasPrisoner)
      note(id, " ", tile, " ", #actions, " ", user, " ", hasPrisoner)
      return {}
    end
    function g_MapActionCreateMoveList(object, id, actions) note(object.Name, " ", id, " ", actions[2]) return {} end
  end)")();
  LC_LuaHelper::CallMapAction(18446744073709551615u, -2, {5, 6}, 3, true, nullptr);
  EXPECT_EQ(Calls(), "18446744073709551615 -2 2 3 true ");
  EXPECT_TRUE(screens.GetUISystem("UI_SYSTEM_MAP_ACTION"));
  LC_LuaHelper::CallMoveMapAction(&object, 9, {5, 6});
  EXPECT_EQ(Calls(), "window 9 6 ");
}

TEST_F(LuaComponentTest, LetsDevelopersCallItsFunctions) {
  LuaTester& tester = object.Add<LuaTester>();
  component.Initilize("ui/life");
  component.LuaModule().Set("Try", Function("function(a, b) note(a, b) end"));
  tester.LuaFunctionName = "Try";
  tester.param1 = "x";
  tester.DoLuaFunction();
  EXPECT_EQ(Calls(), "x ");
  tester.LuaFunctionName = "Jump";
  tester.DoLuaFunction();
  SceneObject::New("bare").Add<LuaTester>().DoLuaFunction();
  EXPECT_THAT(log, ElementsAre("LuaTester Error, cant find lua function: Jump",
                               "LuaTester Error, cant find LC_LuaComponent"));
  EXPECT_EQ(LC_LuaHelper::GetExportNodeTypeIndex("LC_LuaComponent"), 33);
  EXPECT_EQ(LC_LuaHelper::GetExportNodeTypeIndex("Nothing"), -1);
}

TEST_F(LuaComponentTest, OutlivesTheScripts) {
  component.Initilize("ui/life");
  component.SetUpdateFrameInterval(1);
  SceneObject& child = SceneObject::NewRect("ok");
  engine::Button& button = child.Add<engine::Button>();
  component.AddClick(&child, Function("function() note('click') end"));
  LC_LuaManager::OnQuit();

  app.Step(0.1f);
  button.Click();
  object.SetActive(false);
  object.SetActive(true);
  engine::DestroyNow(&object);
  EXPECT_THAT(log, ElementsAre());
}

}  // namespace
