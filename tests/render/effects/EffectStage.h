#pragma once

#include "app/GameMain.h"
#include "app/lua/ScriptsFixture.h"
#include "app/time/UT_TimeManager.h"
#include "render/effects/RD_Gfx.h"
#include "render/effects/RD_GfxManager.h"

// A game whose process time runs, and whose effect pool holds the templates of the test. These may use the
// materials "Glow" and "Stone", of which only the first can be coloured by a layer.
struct EffectStage : ScriptsFixture {
  EffectStage() {
    engine::SceneObject::New("GameAPP").Add<GameMain>().IsForUIView = true;
    pools.m_kPrefabPoolNode = &engine::SceneObject::New("waiting").GetTransform();
    app.Step(0);
  }

  void Install(const std::map<std::string, std::string>& templates) {
    engine::BundleWriter writer("pt_gfx.bd");
    writer.Add("Glow", "material", R"({"shader": "Particle Add"})");
    writer.Add("Stone", "material", R"({"shader": "Lit"})");
    for (const auto& [name, json] : templates) {
      writer.Add(name, "template", json);
      pools.m_kGfxPrefabPoolConfigList.push_back({name, "", 5});
    }
    writer.Save(folder / "gfx");
    if (const auto former = engine::Bundle::Find("pt_gfx.bd")) former->Close(false);
    bundle = engine::Bundle::Open(folder / "gfx");
    AssetBundleManager::Instance()->OnBundleLoaded(true, bundle, "pt_gfx.bd");
    pools.Init();
  }
  engine::SceneObject& Copy(const std::string& name) {
    return engine::SceneObject::Copy(*bundle->Load<engine::SceneObject>(name));
  }

  // The template of an effect with a single node, "Layer".
  static std::string EffectOf(const std::string& components, const std::string& more = "") {
    return R"({"components": [{"$class": "RD_Gfx"}], "children": [{"name": "Layer", "components": [)" +
           components + "]" + more + "}]}";
  }

  void Run(float seconds, int frames = 1) {
    while (frames-- > 0) {
      effects.Update();
      app.Step(seconds);
    }
    effects.Update();
  }

  UT_PrefabPoolManager& pools = engine::SceneObject::New("pools").Add<UT_PrefabPoolManager>();
  UT_TimeManager& time = engine::SceneObject::New("time").Add<UT_TimeManager>();
  RD_GfxManager& effects = *RD_GfxManager::Instance();
  engine::Ref<engine::Bundle> bundle;
};

inline auto IsNear(const engine::Vector3& point) {
  return testing::Truly([point](const engine::Vector3& other) { return Distance(point, other) < 1e-3f; });
}
