#pragma once

#include "app/lua/LC_LuaComponent.h"
#include "city/CitySceneFixture.h"
#include "engine/codecs/Text.h"
#include "engine/ui/widgets/Button.h"
#include "stores/AllStores.h"
#include "stores/StoresFixture.h"
#include "support/FillTable.h"
#include "support/OutlivesEvent.h"
#include "tutorial/recommended/Actions.h"
#include "tutorial/recommended/LC_RecTutorialManager.h"
#include "ui/core/UI_TipManager.h"

// A player in the city, the guides' overlay, and empty screens that get the nodes which a test asks for.
struct GuidesFixture : CitySceneFixture {
  using Overlay = UI_System_RecommendTutorial;
  using Goal = LC_RecTutorialBase::Goal;

  GuidesFixture() : CitySceneFixture(Screens(), {{"Guide", overlayTemplate}, {"Tips", R"({"rect": {}})"}}) {
    Store<AS_UserInfo>()->SetUserID(7);
    object.Add<UI_TipManager>();
    game.m_kUI3DRenderCamera = &engine::SceneObject::New("model camera").Add<engine::Camera>();
    game.m_kUI3DRenderNode = &engine::SceneObject::New("models").GetTransform();
    game.m_kUI3DBackGround = &engine::SceneObject::New("background");
    guides.Init();
  }

  void Pass(float seconds = 0.5f) {
    for (; seconds > 0; seconds -= 0.125f) guides.UpdateLogic(now += 0.125f);
  }
  // Opens the screen if need be, and makes what is missing of the path.
  engine::SceneObject& Node(const targets::Target& target) {
    if (!IsOpen(target.screen)) stage.manager.LoadUISystem(target.screen);
    engine::Transform* node = &stage.manager.GetUISystem(target.screen)->GetTransform();
    const auto names = engine::Split(target.path, '/');
    node->Owner()->SetName(std::string(names[0]));
    for (size_t i = 1; i < names.size(); ++i) {
      engine::Transform* child = node->Child(names[i]);
      node = child ? child : &engine::SceneObject::NewRect(std::string(names[i]), node).GetTransform();
    }
    return *node->Owner();
  }
  engine::Button& Button(const targets::Target& target) {
    engine::SceneObject& node = Node(target);
    auto& button = node.Add<engine::Button>();
    button.Clicked.Add(OutlivesEvent([this, name = node.Name()] { clicked.push_back(name); }));
    return button;
  }
  void TapTarget() {
    Overlay::Find()->OnButtonFocus();
    Pass();
  }
  // The screen's script notes its calls of that function in `called`.
  void Offer(const std::string& screen, const std::string& function) {
    stage.manager.LoadUISystem(screen);
    stage.manager.GetUISystem(screen)->Get<LC_LuaComponent>()->LuaModule().Set(
        function, Run("return function(...) called = table.concat({...}, ' ') end"));
  }
  static engine::SceneObject& Part(const char* path) {
    return *Overlay::Find()->GetTransform().Child(path)->Owner();
  }
  // What the running step points at.
  std::string Pointed() const {
    const auto& guide = guides.ConditionTutorial();
    const auto* click =
        guide ? dynamic_cast<LC_RecTutorialAction_Click*>(guide->GetCurTutorialAction()) : nullptr;
    return click ? click->m_kTargetPath : "nothing";
  }
  bool IsOver() const { return !guides.HaveTutorial() && !IsOpen(Overlay::id); }
  template <class Store_, class Message>
  static void Give(const char* key, const Message& value) {
    static int32_t version = 0;
    NW_DataForm answer;
    answer.AddEntry(key, NW_Helper::SerializeInt32(++version) + GamePBSerializer::Encode(value));
    Store<Store_>()->ParseResponData(answer);
  }

  LC_RecTutorialManager& guides = *LC_RecTutorialManager::Instance();
  LC_DBManager& tables = *LC_DBManager::Instance();
  std::vector<std::string> clicked;
  float now = 1;

 private:
  static std::string Screens() {
    std::string rows = R"(UI_SYSTEM_RECOMMEND_TUTORIAL = {path = "Guide", uiType = 3, isFullScreen = 0},
                          UI_SYSTEM_TIPS_ANIMATION = {path = "Tips", uiType = 3, isFullScreen = 0},)";
    for (const char* id :
         {"FREE_STYLE_BUILD", "BUILDING_BUILD_LEVELUP", "RESEARCH", "RESEARCH_TREE", "RESEARCH_DETAIL_POPUP",
          "CHANGENAME", "LEAGUE", "CHAT", "BEGINNER_MISSION_TIP_TECH", "COMMANDERLEVELUP_NOTICE"})
      rows += engine::Concat("UI_SYSTEM_", id, " = {path = 'Panel', isFullScreen = 0},");
    return rows;
  }

  static constexpr char overlayTemplate[] =
      R"({"rect": {}, "components": [{"$class": "UI_System_RecommendTutorial",
    "m_kMainNode": {"$ref": "Pointer"}, "m_kFocusNode": {"$ref": "Pointer"}, "m_kBlockButton": {"$ref": "Target"},
    "m_kArrow": {"$ref": "Arrow"}, "m_kTween": {"$ref": "Arrow"}, "m_kTalkNode": {"$ref": "Talk"},
    "m_kTalkName": {"$ref": "Name"}, "m_kTalkContent": {"$ref": "Words"}, "m_kTalkHeroModel": {"$ref": "Model"},
    "m_kIntroduceNode": {"$ref": "Introduce"}, "m_kIntroduceName": {"$ref": "Name"},
    "m_kIntroduceContent": {"$ref": "Words"}, "m_kInHeroModel": {"$ref": "Model"}, "m_kEnCircle": {"$ref": "Circle"},
    "m_kCopyNode": {"$ref": "Introduce"}}], "children": [
    {"name": "Pointer", "rect": {}, "children": [
      {"name": "Target", "rect": {}, "components": [{"$class": "Image"}, {"$class": "Button"}]},
      {"name": "Arrow", "rect": {}, "components": [{"$class": "Image"}, {"$class": "UT_SimpleAnimation"}]}]},
    {"name": "Talk", "rect": {}}, {"name": "Introduce", "rect": {}},
    {"name": "Circle", "rect": {}, "components": [{"$class": "Image"}]},
    {"name": "Name", "rect": {}, "components": [{"$class": "Text"}]},
    {"name": "Words", "rect": {}, "components": [{"$class": "Text"}]},
    {"name": "Model", "rect": {}, "components": [{"$class": "TextureImage"}]}]})";
};
