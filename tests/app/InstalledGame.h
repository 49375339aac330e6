#pragma once

#include <gmock/gmock.h>

#include <filesystem>

#include "app/GameMain.h"
#include "app/lua/GameClasses.h"
#include "app/lua/LC_LuaManager.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/assets/BundleFile.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Content.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/App.h"
#include "engine/ui/Ui.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "launcher/config/GS_BuildConfigManager.h"
#include "launcher/config/GS_ClientConfigManager.h"
#include "launcher/hotupdate/GS_ProgressController.h"
#include "support/BuildPaths.h"
#include "support/LoopbackServer.h"
#include "support/TemporaryFolder.h"
#include "support/WaitUntil.h"

// The bundles without which the game doesn't start.
inline constexpr const char* neededBundles[] = {
    "pt_shader.bd", "pt_atlas_common.bd", "worlddata.bd", "citymaze.bd", "pt_ui.bd",
    "pt_audio.bd",  "lua/lua_ui.lab",     "lua/lua.lab",  "loading.bd",  "maincity_02.bd"};

// The sandbox's game as newly installed, with its first scene, tables and texts, but without bundles.
struct InstalledGame : testing::Test {
  InstalledGame()
      : subscription(engine::Log::Subscribe(engine::Log::Delivery::OnMainThread, [this](const auto& entry) {
          if (entry.kind != engine::Log::Kind::Message) log.push_back(entry.text);
        })) {
    namespace fs = std::filesystem;
    const fs::path package = folder / "package";
    for (const fs::directory_entry& file : fs::directory_iterator(BuildPaths::SandboxContent()))
      if (file.is_regular_file()) fs::copy(file, package);
    fs::copy(BuildPaths::Package() + "/scenes", package / "scenes");
    fs::create_directories(package / "GameData");
    fs::copy(BuildPaths::Tables(), package / "GameData/GameLogicData.db3");
    fs::create_directories(package / "lua");
    fs::copy(BuildPaths::ScriptSchema(), package / "lua/clientProtocol.pb");
    fs::create_directories(package / "Android/lua");
    engine::Files::Write(folder / "package/pt_atlas.txt", "pt_atlas_common.bd");
    engine::Files::Write(folder / "package/ClientConfig.txt", "CDN_URL=" + server.Address());
    server.On("/initialization.txt", {"RemoteVersion=1.8.3"});

    engine::Preferences::Shared().DeleteAll();
    GS_BuildConfigManager::Instance()->m_kPackageBuildConfig = {};
    GS_BuildConfigManager::Instance()->m_kPersistBuildConfig = {};
    LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
    *LC_DBHelper::Instance() = {};
    RegisterGameClasses();
  }
  ~InstalledGame() override {
    LC_LuaManager::OnQuit();
    engine::Log::SetTerminal(true);
  }

  void Frame() { app.Step(0.05f); }
  void Frames(int count) {
    while (count-- > 0) Frame();
  }
  // Steps frames until it holds.
  template <class Condition>
  bool Await(const Condition& condition) {
    return WaitUntil([&] {
      Frame();
      return condition();
    });
  }

  // Those of the screens' folders, on which the first script may depend.
  void PackageScreenScripts() {
    for (const auto& file : std::filesystem::directory_iterator(BuildPaths::Package() + "/Android/lua"))
      if (const std::string name = file.path().filename(); name.starts_with("lua_ui_"))
        Package("lua/" + name);
  }

  // With the scripts and templates that the sandbox has in it.
  static engine::BundleWriter Bundle(const std::string& name) {
    engine::BundleWriter writer(name);
    const std::string path = BuildPaths::Package() + "/Android/" + name;
    if (!engine::Files::Exists(path)) return writer;
    const engine::BundleFile packed(path);
    for (const auto& entry : packed.Entries())
      if (entry.name.ends_with(".lua") || (name == "pt_ui.bd" && entry.kind == "template"))
        writer.Add(entry.name, entry.kind, packed.Read(entry));
    return writer;
  }
  void Package(const std::string& name) { Bundle(name).Save(folder / ("package/Android/" + name)); }
  // As if it had just been read.
  void Arrive(const std::string& name) {
    const std::string file = folder / std::to_string(++files);
    Bundle(name).Save(file);
    AssetBundleManager::Instance()->OnBundleLoaded(true, engine::Bundle::Open(file), name);
  }

  LoopbackServer server;  // of the content
  TemporaryInstallation folder;
  std::vector<std::string> log;  // errors and warnings
  std::shared_ptr<void> subscription;
  engine::Content content;
  engine::App app;
  const engine::Input input;
  const engine::Ui ui;
  int files = 0;
};
