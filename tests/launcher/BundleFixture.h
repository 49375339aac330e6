#pragma once

#include <gmock/gmock.h>

#include <thread>

#include "app/AppConst.h"
#include "app/device/UT_PerformanceSettings.h"
#include "app/pools/Classes.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Content.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "launcher/Classes.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "launcher/config/GS_BuildConfigManager.h"
#include "support/TemporaryFolder.h"
#include "support/WaitUntil.h"

// A newly installed client of version 1.2.3 with a bundle manager.
struct BundleFixture : testing::Test {
  using PrefabType = UT_PrefabPoolManager::PrefabType;

  BundleFixture()
      : subscription(
            engine::Log::Subscribe(engine::Log::Delivery::AtOnce, [this](const engine::Log::Entry& entry) {
              if (entry.kind == engine::Log::Kind::Error && std::this_thread::get_id() == thread)
                errors.push_back(entry.text);
            })) {
    engine::RegisterSceneClasses();
    engine::RegisterAssetClasses();
    RegisterLauncherClasses();
    RegisterPoolsClasses();
    UT_PerformanceSettings::Instance()->ChangeQualitySetting(UT_Helper::HIGH_QUALITY);
    GS_BuildConfigManager::Instance()->m_kPackageBuildConfig = {.m_bInit = true, .m_kClientVersion = "1.2.3"};
    GS_BuildConfigManager::Instance()->m_kPersistBuildConfig = {};
    engine::Files::CreateFolder(AssetBundleManager::GetBundlePath("lua", false, true));
    engine::Files::CreateFolder(folder / "package/Android/lua");
    engine::Files::CreateFolder(AssetBundleManager::GetHotUpdateBundlePath("lua", false));
  }

  // Adds the assets as texts, or as templates of empty objects.
  static engine::BundleWriter Bundle(const std::string& name, std::initializer_list<const char*> templates,
                                     const std::string& text = {}) {
    engine::BundleWriter writer(name);
    for (const char* each : templates) writer.Add(each, "template", "{}");
    if (!text.empty()) writer.Add("note", "text", text);
    return writer;
  }
  void Package(const std::string& name, std::initializer_list<const char*> templates = {},
               const std::string& text = {}) {
    Bundle(name, templates, text).Save(folder / ("package/Android/" + name));
  }
  void HotUpdate(const std::string& name, std::initializer_list<const char*> templates = {},
                 const std::string& text = {}) {
    Bundle(AssetBundleManager::GetHotUpdateBundleName(name), templates, text)
        .Save(AssetBundleManager::GetHotUpdateBundlePath(name, true));
  }

  void Frame() { app.Step(0.1f); }
  // Steps frames until it holds.
  template <class Condition>
  bool Await(const Condition& condition) {
    return WaitUntil([&] {
      Frame();
      return condition();
    });
  }
  bool AwaitOpen(const std::string& name) {
    return Await([&] { return bundles.GetLoadedAssetBundle(name); });
  }
  // -1 for a bundle that isn't open.
  int References(const std::string& name) {
    const LoadedAssetBundle* loaded = bundles.GetLoadedAssetBundle(name);
    EXPECT_EQ(bool(loaded), bool(engine::Bundle::Find(name))) << name;
    return loaded ? loaded->m_ReferencedCount : -1;
  }

  TemporaryInstallation folder;
  const std::thread::id thread = std::this_thread::get_id();
  std::vector<std::string> errors;  // of this thread; others open bundles meanwhile
  std::shared_ptr<void> subscription;
  engine::Content content;
  engine::App app;
  AssetBundleManager& bundles = engine::SceneObject::New("AssetBundleManager").Add<AssetBundleManager>();
};
