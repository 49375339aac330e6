#pragma once

#include "app/GameMain.h"
#include "app/pools/UT_PrefabLoadingQueueManager.h"
#include "app/pools/UT_PrefabPool.h"
#include "app/time/UT_TimeManager.h"
#include "ui/HelperStage.h"

// A started game with the sandbox's tables, whose pools hold the templates of the test.
struct UnitsFixture : HelperStage {
  using PrefabType = UT_PrefabPoolManager::PrefabType;
  static constexpr int32_t tank = 3101001;

  UnitsFixture() {
    game.IsForUIView = true;
    root.Add<UT_TimeManager>();
    UT_PrefabLoadingQueueManager::Instance()->Init();
    app.Step(0);
    app.Step(1);
  }

  // The template is written as in a bundle.
  void Offer(PrefabType pool, const std::string& name, const std::string& json) {
    const std::string bundleName = "templates" + std::to_string(++files), file = folder / bundleName;
    engine::BundleWriter writer(bundleName);
    writer.Add(name, "template", json);
    writer.Save(file);
    AssetBundleManager::Instance()->OnBundleLoaded(true, engine::Bundle::Open(file), bundleName);
    const auto load = [=](const auto&...) {
      return AssetBundleManager::Instance()->LoadAsset(bundleName, name, nullptr);
    };
    const auto made = pools.AddPrefabPool(pool, name, true, load);
    made->SetPrefabObject(load());
    made->m_iMaxDeactiveInstanceCount = 5;
  }
  engine::SceneObject& Make(const std::string& json) {
    const std::string name = "Made" + std::to_string(files);
    Offer(PrefabType::PT_LOGIC, name, json);
    return *pools.Alloc<engine::SceneObject>(PrefabType::PT_LOGIC, name);
  }
  static engine::Lua& Scripts() { return *LC_LuaManager::Instance()->LuaState(); }

  engine::SceneObject& root = engine::SceneObject::New("GameAPP");
  GameMain& game = root.Add<GameMain>();
  UT_PrefabPoolManager& pools = root.Add<UT_PrefabPoolManager>();
};
