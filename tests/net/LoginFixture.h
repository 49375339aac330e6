#pragma once

#include <filesystem>

#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "config/LC_DBManager.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/services/MobileServices.h"
#include "launcher/hotupdate/GS_GameStartLangauge.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "net/GameServerFixture.h"
#include "net/accounts/LC_AccountController.h"
#include "support/BuildPaths.h"
#include "support/OutlivesEvent.h"
#include "support/SandboxBundles.h"
#include "ui/ScreenStage.h"
#include "ui/core/UI_TipManager.h"
#include "util/LC_Helper.h"

inline std::string Number(uint32_t value) {
  return NW_Helper::SerializeUint32(value);
}

// The sandbox's screens, texts and settings, and a device that gives no platform account.
struct LoginFixture : GameServerFixture {
  LoginFixture() {
    namespace fs = std::filesystem;
    const std::string tables =
        engine::Folders::Current().Persistent() + "/PackageAssets/Android/Assets/GameData";
    fs::create_directories(tables);
    fs::copy(BuildPaths::Package() + "/GameData/GameLogicData.db3", tables + "/GameLogicData.db3");
    fs::copy(BuildPaths::Package() + "/GameStartLanguage.json", folder / "package/GameStartLanguage.json");
    LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
    LC_DBManager::Instance()->Init(false);
    OpenSandboxBundles({"uicommonatlas.bd", "pt_ui.bd", "lua/lua_ui.lab"});
    for (const engine::Ref<engine::Canvas>& canvas : screens.m_kScreenUIRootList)
      canvas->Owner()->Add<engine::CanvasScaler>().SetReferenceSize({1080, 1920});
    screens.Init();
    engine::Clock::LetRealTimeFollowFrames(true);
    engine::Preferences::Shared().SetInt(LC_Helper::LANGUAGE, 3);
    engine::Preferences::Shared().SetInt(LC_Helper::FIRSTLOGIN, 1);
    LC_Helper::SetServerCommand("setloginserver 127.0.0.1:" + std::to_string(server.Port()));
    Configure("");
    Finish(GS_GameStartLangauge::Instance()->Init());
    Services() = {};
    accounts.ForceVisitorLogin();
    network.m_eContentState = NetState::NS_NotContent;
    network.m_kUserID = "device";
    game._initAssets();
    // Each sign-in tells when it was sent.
    app.At(engine::App::Phase::Input).Add(OutlivesEvent([this] {
      network.m_kPassworld = std::to_string(engine::Clock::Real());
    }));
    log.clear();
  }
  ~LoginFixture() override {
    LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
    Services() = {};
    engine::Clock::LetRealTimeFollowFrames(false);
  }

  static engine::MobileServices& Services() { return engine::MobileServices::Instance(); }
  void Configure(const std::string& settings) {
    engine::Files::Write(folder / "package/ClientConfig.txt", settings);
    Finish(GS_ClientConfigManager::Instance()->ReadPackageClientConfig());
  }
  void Finish(engine::Task task) {
    const engine::TaskHandle handle = tasks.StartCast(std::move(task));
    ASSERT_TRUE(StepUntil([&] { return !handle.IsRunning(); }));
  }
  // Ten seconds of the game go by in one, or in more on a busy machine.
  template <class Condition>
  bool Play(const Condition& condition) {
    auto last = std::chrono::steady_clock::now();
    return WaitUntil([&] {
      const auto now = std::chrono::steady_clock::now();
      const std::chrono::duration<float> passed = now - std::exchange(last, now);
      app.Step(std::min(passed.count() * 10, 0.25f));
      return condition();
    });
  }

  // What a text of the shown screens says; none while it is hidden.
  std::string Shown(const std::string& path) {
    const auto object = engine::Scenes::FindObject(path);
    return object ? object->Get<engine::Text>()->Content() : "";
  }

  engine::Screen screen{engine::Screen::Kind::OffScreen, 540, 960};
  engine::Input input;
  engine::Ui ui;
  ScreenStage stage;
  UI_Manager& screens = stage.manager;
  UT_CoroutineManager& tasks = engine::SceneObject::New("tasks").Add<UT_CoroutineManager>();
  UI_TipManager& tips = engine::SceneObject::New("tips").Add<UI_TipManager>();
  UT_ReportManagerImpl& telemetry = engine::SceneObject::New("UT_ReportManager").Add<UT_ReportManagerImpl>();
  LC_SceneManager& scenes = engine::SceneObject::New("scenes").Add<LC_SceneManager>();
  LC_AccountController& accounts = *LC_AccountController::Instance();
};
