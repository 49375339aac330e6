#pragma once

#include "engine/assets/Classes.h"
#include "engine/assets/Content.h"
#include "engine/codecs/Text.h"
#include "engine/core/Clock.h"
#include "engine/scene/Classes.h"
#include "engine/ui/Ui.h"
#include "launcher/Classes.h"
#include "launcher/LauncherTest.h"
#include "launcher/hotupdate/GS_CDNManager.h"
#include "launcher/hotupdate/GS_GameInitialization.h"
#include "launcher/hotupdate/GS_GameStartLangauge.h"
#include "launcher/hotupdate/GS_ProgressController.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "support/LoopbackServer.h"

// Content outlives the app.
struct ContentFixture {
  ContentFixture() {
    engine::RegisterSceneClasses();
    engine::RegisterAssetClasses();
    engine::RegisterUiClasses();
    RegisterLauncherClasses();
  }
  engine::Content content;
};

// A client of version 1.2.3 with the screen of its launcher, and its content server. A second passes in 20
// frames, however long they take.
struct LaunchFixture : ContentFixture, LauncherTest {
  using Answer = LoopbackServer::Answer;

  LaunchFixture() {
    engine::Clock::LetRealTimeFollowFrames(true);
    Install("BuildConfig.txt", "BuildTime=10\nClientVersion=1.2.3");
    std::string texts;
    for (int id = 1001; id <= 1020; ++id)
      texts += engine::Concat(id == 1001 ? "" : ",", R"({"id": ")", id,
                              R"(", "language": [{"type": "en", "content": ")", id, R"( {0}"}]})");
    Install("GameStartLanguage.json", R"({"config": [)" + texts + "]}");
    Run(GS_GameStartLangauge::Instance()->Init());
    *GS_GameInitialization::Instance() = {};
    engine::Files::CreateFolder(folder / "data/files/PackageAssets/Android/Assets");
    engine::Files::Write(GS_BuildConfigManager::pro_PersistBuildConfigPath(),
                         "BuildTime=10\nClientVersion=1.2.3");
    OpenScreen();
  }
  ~LaunchFixture() override {
    *GS_ProgressController::Instance() = {};
    engine::Clock::LetRealTimeFollowFrames(false);
  }

  void OpenScreen() {
    engine::Files::CreateFolder(folder / "package/scenes");
    Install("scenes/Progress.json", R"({"objects": [{"name": "Progress", "components": [
        {"$class": "UI_GameStartProgress", "m_kMainProgressText": {"$ref": "Percent"},
         "m_kCurrentStepSlider": {"$ref": "Bar"}, "m_kTipsText": {"$ref": "Tip"},
         "m_kClientVersion": {"$ref": "Version"}, "m_kHotUpdatePopup": {"$ref": "HotUpdate"},
         "m_kForceUpdatePopup": {"$ref": "ForceUpdate"}, "m_kConnectErrorPopup": {"$ref": "ConnectError"}}],
      "children": [
        {"name": "Percent", "rect": {}, "components": [{"$class": "Text"}]},
        {"name": "Bar", "rect": {}, "components": [{"$class": "Slider"}]},
        {"name": "Tip", "rect": {}, "components": [{"$class": "Text"}]},
        {"name": "Version", "rect": {}, "components": [{"$class": "Text"}]},
        {"name": "HotUpdate", "components": [
          {"$class": "UI_HotUpdatePopup", "m_kTopTitle": {"$ref": "Title"}, "m_kTipsText": {"$ref": "Question"},
           "m_kUpdateNow": {"$ref": "Yes"}}], "children": [
          {"name": "Title", "rect": {}, "components": [{"$class": "Text"}]},
          {"name": "Question", "rect": {}, "components": [{"$class": "Text"}]},
          {"name": "Yes", "rect": {}, "components": [{"$class": "Text"}]}]},
        {"name": "ForceUpdate", "components": [
          {"$class": "UI_ForceUpdatePopup", "m_kTopTitle": {"$ref": "Title"}, "m_kContent": {"$ref": "Content"},
           "m_kUpdateNow": {"$ref": "Yes"}}], "children": [
          {"name": "Title", "rect": {}, "components": [{"$class": "Text"}]},
          {"name": "Content", "rect": {}, "components": [{"$class": "Text"}]},
          {"name": "Yes", "rect": {}, "components": [{"$class": "Text"}]}]},
        {"name": "ConnectError", "components": [
          {"$class": "UI_ConnectErrorPopup", "m_kTipsText": {"$ref": "Failure"}}], "children": [
          {"name": "Failure", "rect": {}, "components": [{"$class": "Text"}]}]}]}]})");
    engine::Scenes::LoadMore("Progress");
    EXPECT_TRUE(StepUntil([&] { return bool(screen = engine::Scenes::FindFirst<UI_GameStartProgress>()); }));
  }

  // Steps frames until it holds.
  template <class Condition>
  bool Await(const Condition& condition) {
    return WaitUntil([&] {
      app.Step(0.05f);
      return condition();
    });
  }
  void Play(engine::Task task) {
    const engine::TaskHandle handle = engine::Tasks::Start(&host, std::move(task));
    EXPECT_TRUE(Await([&] { return !handle.IsRunning(); }));
  }

  // Starts the program anew, up to the end of the content server's check.
  void Launch() {
    lines.clear();
    launcher = {};
    build = {};
    screen->Init();
    launcher.m_kGameStartUI = screen;
    launcher.SetState(GS_ProgressController::LauncherState::LS_GAME_START, 0, 0);
    Run(build.ReadPackgeBuildConfig());
    Run(build.ReadPersistBuildConfig());
    Configure("CDN_URL=" + server.Address());
    Play(GS_GameInitialization::Instance()->ReadConfig(engine::Clock::Real()));
    Play(cdn.Init(server.Address()));
  }

  // Whether a text, or a popup, is on the screen.
  template <class T>
  static bool IsOpen() {
    return bool(engine::Scenes::FindFirst<T>());
  }
  static std::string Shown(const char* name) {
    const engine::Ref<engine::SceneObject> object = engine::Scenes::FindObject(name);
    return object ? object->Get<engine::Text>()->Content() : "";
  }

  LoopbackServer server;
  GS_ProgressController& launcher = *GS_ProgressController::Instance();
  GS_BuildConfigManager& build = *GS_BuildConfigManager::Instance();
  GS_CDNManager& cdn = engine::SceneObject::New("CDN").Add<GS_CDNManager>();
  UT_ReportManagerImpl& telemetry = engine::SceneObject::New("UT_ReportManager").Add<UT_ReportManagerImpl>();
  engine::Ref<UI_GameStartProgress> screen;
};
