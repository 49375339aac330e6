#pragma once

#include <gmock/gmock.h>

#include <map>
#include <mutex>

#include "app/lua/GameClasses.h"
#include "app/lua/LC_LuaManager.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Content.h"
#include "engine/core/Log.h"
#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "launcher/config/GS_BuildConfigManager.h"
#include "support/TemporaryFolder.h"

// An installed game whose scripts are those of the test.
struct ScriptsFixture : testing::Test {
  ScriptsFixture()
      : subscription(engine::Log::Subscribe(engine::Log::Delivery::AtOnce, [this](const auto& entry) {
          const std::scoped_lock lock(mutex);  // bundles are opened by several threads
          if (entry.kind != engine::Log::Kind::Message) log.push_back(entry.text);
        })) {
    RegisterGameClasses();
    engine::SceneObject::New("AssetBundleManager").Add<AssetBundleManager>();
  }
  ~ScriptsFixture() override { LC_LuaManager::OnQuit(); }

  using Scripts = std::map<std::string, std::string>;  // by the names of their assets

  // Opens a bundle of scripts, of the package or of a hot update, under its built name.
  void Open(const std::string& name, const Scripts& scripts) {
    engine::BundleWriter writer(name);
    for (const auto& [asset, text] : scripts) writer.Add(asset, "text", text);
    const std::string file = folder / std::to_string(++files);
    writer.Save(file);
    AssetBundleManager::Instance()->OnBundleLoaded(true, engine::Bundle::Open(file), name);
  }

  TemporaryInstallation folder;
  std::mutex mutex;              // for the log
  std::vector<std::string> log;  // errors and warnings
  std::shared_ptr<void> subscription;
  engine::Content content;
  engine::App app;
  int files = 0;
};
