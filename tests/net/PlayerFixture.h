#pragma once

#include <filesystem>

#include "config/LC_DBManager.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/ui/text/Text.h"
#include "net/GameServerFixture.h"
#include "stores/LC_SemaphoreManager.h"
#include "support/BuildPaths.h"
#include "support/SandboxBundles.h"
#include "ui/ScreenStage.h"
#include "ui/core/UI_TipManager.h"

// A player with the sandbox's screens and texts, whose server answers as a test wants.
struct PlayerFixture : GameServerFixture {
  PlayerFixture() {
    const std::string tables = folder / "data/files/PackageAssets/Android/Assets/GameData";
    std::filesystem::create_directories(tables);
    std::filesystem::copy(BuildPaths::Package() + "/GameData", tables);
    LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
    LC_DBManager::Instance()->Init(false);
    OpenSandboxBundles({"uicommonatlas.bd", "pt_ui.bd", "lua/lua_ui.lab"});
    stage.manager.Init();
    engine::SceneObject::New("tips").Add<UI_TipManager>();
    game._initAssets();
    LC_SemaphoreManager::Instance()->Init();
    server.On("/servertime",
              {.body = Plain({{"st", NW_Helper::SerializeUint64(5000)}})});  // asked now and then
    log.clear();
  }
  ~PlayerFixture() override { LC_DBManager::CreateInstance(nullptr); }

  // Sends it, and lets the answer be handled.
  void Do(const std::string& name, const Values& answer, const NW_Params& sent = {}) {
    server.On("/" + name, {.body = Plain(answer)});
    Ask(name, sent);
  }
  // Changes of that kind, since the last time.
  bool Changed(int32_t tag, uint64_t id = 0, uint64_t part = 0) {
    LC_Semaphore& key = seen.try_emplace({tag, id, part}, tag, id, part).first->second;
    return key.Check(true);
  }
  // The tip that floats by; it is gone afterwards.
  std::string Tip() {
    std::string tip;
    const auto screen = [&] { return stage.manager.GetUISystem("UI_SYSTEM_TIPS_ANIMATION"); };
    for (int i = 0; i < 3; ++i) app.Step(0.1f);
    if (const auto root = screen())
      for (const auto& text : root->GetAllBelow<engine::Text>())
        if (text->Owner()->ActiveInHierarchy() && !text->Content().empty()) tip = text->Content();
    for (int i = 0; i < 100 && screen(); ++i) app.Step(0.1f);
    return tip;
  }

  engine::Screen screen{engine::Screen::Kind::OffScreen, 540, 960};
  engine::Input input;
  engine::Ui ui;
  ScreenStage stage;
  std::map<std::tuple<int32_t, uint64_t, uint64_t>, LC_Semaphore> seen;
};
