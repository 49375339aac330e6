#pragma once

#include "config/LC_DBManager.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/ui/text/Text.h"
#include "net/GameServerFixture.h"
#include "stores/AllStores.h"
#include "ui/ScreenStage.h"

// The sandbox's screens and game tables, before a player who is signed in.
struct SandboxScreens : GameServerFixture {
  SandboxScreens() {
    for (const std::string name : {"uicommonatlas.bd", "pt_ui.bd", "lua/lua_ui.lab"}) {
      const auto bundle = engine::Bundle::Open(SANDBOX_PACKAGE "/Android/" + name);
      AssetBundleManager::Instance()->OnBundleLoaded(bool(bundle), bundle, name);
    }
    LC_DBManager::m_kHotUpdateFolder = SANDBOX_PACKAGE "/GameData";
    LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
    LC_DBManager::Instance()->InitFromHotFix();
    for (engine::Canvas* canvas : {&stage.overlay, &stage.low, screens.m_kScreenUIRootList.back().Get()})
      canvas->Owner()->Add<engine::CanvasScaler>().SetReferenceSize({1136, 640});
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

  // The server tells of a part of the player's state.
  template <class M>
  void Receive(const char* key, const M& message) {
    NW_DataForm answer;
    answer.AddEntry(key, NW_Helper::SerializeInt32(++version) + GamePBSerializer::Encode(message));
    NW_HandlerManager::UpdateAssets(answer, nullptr);
  }

  engine::Screen screen{engine::Screen::Kind::OffScreen, 1136, 640};
  engine::Input input;
  engine::Ui ui;
  ScreenStage stage;
  UI_Manager& screens = stage.manager;
  int32_t version = 0;
};
