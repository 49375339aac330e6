#pragma once

#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/ui/text/Text.h"
#include "net/GameServerFixture.h"
#include "stores/AllStores.h"
#include "support/BuildPaths.h"
#include "support/SandboxBundles.h"
#include "ui/ScreenStage.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/core/UI_TipManager.h"

// The sandbox's screens and game tables, before a player who is signed in.
struct SandboxScreens : GameServerFixture {
  SandboxScreens() {
    OpenSandboxBundles(
        {"uicommonatlas.bd", "commonatlas.bd", "ui3atlas.bd", "pt_texture.bd", "pt_ui.bd", "lua/lua_ui.lab"});
    LC_DBManager::m_kHotUpdateFolder = BuildPaths::Package() + "/GameData";
    LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
    LC_DBManager::Instance()->InitFromHotFix();
    for (engine::Canvas* canvas : engine::Canvas::Roots())
      canvas->Owner()->Add<engine::CanvasScaler>().SetReferenceSize({1080, 1920});
    pools.m_kPrefabPoolNode = &engine::SceneObject::New("waiting").GetTransform();
    for (const char* part : {"UI_Component_SpeedUp", "UI_Component_UnitInfo", "UIComponent_HeadItem"})
      pools.m_kUIPrefabPoolConfigList.push_back({part, "", 5});
    for (const char* texture : {"icon_hero_Basics", "icon_hero_marshal", "icon_hero_captain",
                                "icon_hero_pilot", "icon_hero_engineer", "default_headbox"})
      pools.m_kTexturePrefabPoolConfigList.push_back({texture, "", 5});
    pools.Init();
    game._initAssets();
    screens.Init();
    Steps(2);
  }
  ~SandboxScreens() override {
    LC_DBManager::CreateInstance(nullptr);
    LC_DBManager::m_kHotUpdateFolder.clear();
  }

  void Steps(int count, float seconds = 0.1f) {
    for (int i = 0; i < count; ++i) app.Step(seconds);
  }
  // The screen is open afterwards.
  template <class T>
  T& Open(const std::string& id) {
    screens.LoadUISystem(id);
    Steps(2);
    return *screens.GetUISystem(id)->Get<T>();
  }
  using ScriptsFixture::Open;

  engine::Ref<engine::SceneObject> Find(const std::string& name) { return engine::Scenes::FindObject(name); }
  template <class T>
  T& Part(const std::string& name) {
    return *Find(name)->Get<T>();
  }
  const std::string& TextOf(const std::string& name) { return Part<engine::Text>(name).Content(); }
  void Tap(const std::string& name) {
    const auto corners = Find(name)->GetRect()->Corners();
    const engine::Vector3 middle = (corners[0] + corners[2]) / 2;
    input.Press({middle.x, middle.y});
    Steps(1);
    input.Release();
    Steps(2);
  }

  // Writes a field that only layouts write.
  template <class T>
  static void Set(T& component, const char* field, const engine::Value& value) {
    engine::classOf<T>->FindField(field)->write(static_cast<engine::Object*>(&component), value);
  }
  // The tips that float by now.
  std::vector<std::string> Tips() {
    Steps(2);
    std::vector<std::string> texts;
    if (const auto root = screens.GetUISystem("UI_SYSTEM_TIPS_ANIMATION"))
      for (const auto& text : root->GetAllBelow<engine::Text>()) texts.push_back(text->Content());
    return texts;
  }
  static std::string Say(int32_t id, const std::vector<std::string>& arguments = {}) {
    return LC_DBHelper::GetString(id, arguments);
  }

  // The server tells of a part of the player's state.
  template <class M>
  void Receive(const char* key, const M& message) {
    NW_DataForm answer;
    answer.AddEntry(key, NW_Helper::SerializeInt32(++version) + GamePBSerializer::Encode(message));
    NW_HandlerManager::UpdateAssets(answer, nullptr);
  }

  engine::Screen screen{engine::Screen::Kind::OffScreen, 540, 960};
  engine::Input input;
  engine::Ui ui{0};  // taps count at once
  ScreenStage stage;
  UI_Manager& screens = stage.manager;
  engine::SceneObject& services = engine::SceneObject::New("services");
  UT_PrefabPoolManager& pools = services.Add<UT_PrefabPoolManager>();
  UI_SpriteManager& sprites = services.Add<UI_SpriteManager>();
  UI_TipManager& tips = services.Add<UI_TipManager>();
  UT_CoroutineManager& tasks = services.Add<UT_CoroutineManager>();
  int32_t version = 0;
};
