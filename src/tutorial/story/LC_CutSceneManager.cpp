#include "tutorial/story/LC_CutSceneManager.h"

#include "app/GameMain.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/platform/Preferences.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "tutorial/story/CutScenes.h"
#include "util/UT_Helper.h"

using engine::Ref;
using engine::SceneObject;
using engine::Scenes;
using Manager = LC_CutSceneManager;

static constexpr auto poolKind = UT_PrefabPoolManager::PrefabType::PT_CUT_SCENE;

// ---------------------------------------------------------------- playing

void LC_CutSceneManager::StartCutScene(LC_CutScene_Base* kCutScene) {
  StopCutScene();
  m_kCurrentCutScene = kCutScene;
  if (kCutScene) kCutScene->StartCutScene();
}

void LC_CutSceneManager::StopCutScene() {
  if (const auto current = std::exchange(m_kCurrentCutScene, nullptr)) current->EndCutScene();
}

void LC_CutSceneManager::OnStep() {
  const Ref<LC_CutScene_Base> current = m_kCurrentCutScene;
  // It may have started the next one meanwhile.
  if (current && !current->UpdateCutScene(engine::Clock::Now()) && current == m_kCurrentCutScene)
    StopCutScene();
}

static void HandOver(LC_CutScene_TimeLine& player, const Manager::OnLoad& callback,
                     const Manager::OnLoad& luaCallback) {
  player.Init();
  if (player.camera) player.camera->SetForcesIntermediate(true);
  callback(&player);
  luaCallback(&player);
}

// ---------------------------------------------------------------- templates

void LC_CutSceneManager::_load(const std::string& name, engine::Callback<void(SceneObject&)> kOnLoaded) {
  if (!UT_PrefabPoolManager::Instance()->FindPool(poolKind, name))
    return engine::Log::Error("There is no cut scene " + name);
  if (m_iBundleLoaderRefCount++ < 1) AssetBundleManager::Instance()->LoadAssetBundle(poolKind);
  RunTask(_instantiate(name, std::move(kOnLoaded)));
}

engine::Task LC_CutSceneManager::_instantiate(std::string name,
                                              engine::Callback<void(SceneObject&)> kOnLoaded) {
  const Ref<AssetBundleManager> bundles = AssetBundleManager::Instance();
  while (!bundles->GetLoadedAssetBundle(poolKind) && bundles->IsOpening()) co_await engine::NextFrame();
  UT_PrefabPoolManager::Instance()->CreateAsyncLoadingTask(
      poolKind, name, {this, [kOnLoaded](engine::Object* loaded) {
                         if (auto* object = dynamic_cast<SceneObject*>(loaded)) kOnLoaded(*object);
                       }});
}

void LC_CutSceneManager::LoadCutScene(const std::string& name) {
  _load(name, {this, [this](SceneObject& object) { m_LoadedCutScene.push_back(&object); }});
}

void LC_CutSceneManager::LoadCutScene(const std::string& name, SceneObject* ui, OnLoad kCallback,
                                      OnLoad kLuaCallback) {
  _load(name, {this, [=, this, requester = Ref<SceneObject>(ui)](SceneObject& object) {
                 if (!requester) return _giveBack(object);
                 m_LoadedCutScene.push_back(&object);
                 if (const auto player = object.Get<LC_CutScene_TimeLine>())
                   HandOver(*player, kCallback, kLuaCallback);
               }});
}

void LC_CutSceneManager::UnloadCutScene(const std::string& kSceneResName) {
  const auto found = std::ranges::find_if(m_LoadedCutScene, [&](const Ref<SceneObject>& object) {
    return object && object->Name() == kSceneResName + "|";
  });
  if (found == m_LoadedCutScene.end()) return;
  SceneObject& object = **found;
  m_LoadedCutScene.erase(found);
  _giveBack(object);
}

void LC_CutSceneManager::_giveBack(SceneObject& kObject) {
  UT_PrefabPoolManager::Instance()->Dealloc(poolKind, &kObject);
  if (--m_iBundleLoaderRefCount <= 0) AssetBundleManager::Instance()->UnloadAssetBundle(poolKind, true);
}

// ---------------------------------------------------------------- scenes

static bool IsBundleOnItsWay(const std::string& scene) {
  const AssetBundleManager& bundles = *AssetBundleManager::Instance();
  return !bundles.GetLoadedAssetBundle(engine::LowerCase(scene) + ".bd") && bundles.IsOpening();
}

engine::Task LC_CutSceneManager::AsynloadSceneNoCallBack(std::string name) {
  while (IsBundleOnItsWay(name)) co_await engine::NextFrame();
  Scenes::LoadMore(name);
}

engine::Task LC_CutSceneManager::AsynloadScene(std::string name, Ref<SceneObject> ui, OnLoad kCallback,
                                               OnLoad kLuaCallback) {
  while (IsBundleOnItsWay(name)) co_await engine::NextFrame();
  const std::shared_ptr<engine::SceneLoad> load = Scenes::LoadMore(name);
  co_await load;

  const Ref<engine::Scene> scene = Scenes::Find(name);
  if (scene && !ui) {
    Scenes::Unload(name);
    co_return;
  }
  if (scene)
    for (const engine::Transform* root : scene->Roots())
      if (const auto player = root->Get<LC_CutScene_TimeLine>())
        co_return HandOver(*player, kCallback, kLuaCallback);
  UT_Helper::Log(UT_Helper::LogLevel::LL_ERROR, "Load Scene Error " + name);
}

// ---------------------------------------------------------------- first taps on the world map

// Stored preferences rely on this form.
static std::string ClickActionKey(const char* kind) {
  return std::to_string(GameMain::Instance()->GetPlayerId() + 95) + kind;
}

int32_t LC_CutSceneManager::GetClickAction(const char* kKind) {
  return std::max(engine::Preferences::Shared().GetInt(ClickActionKey(kKind)), 0);
}

void LC_CutSceneManager::SetClickAction(const char* kKind, int32_t iCount) {
  if (iCount >= 1) engine::Preferences::Shared().SetInt(ClickActionKey(kKind), iCount);
}

template <const char* const& kind>
static void DescribeCounter(engine::Class<Manager>& type, const char* name) {
  type.Property<[](const Manager&) { return Manager::GetClickAction(kind); },
                [](Manager&, int32_t count) { Manager::SetClickAction(kind, count); }>(name);
}

void Describe(engine::Class<LC_CutSceneManager>& type) {
  using engine::Overload;
  using T = LC_CutSceneManager;
  DescribeCounter<T::CLICK_ACTION_MINE>(type, "ClickActionMine");
  DescribeCounter<T::CLICK_ACTION_MONSTER>(type, "ClickActioMonster");
  DescribeCounter<T::CLICK_ACTION_CITY>(type, "ClickActionCity");
  DescribeCounter<T::CLICK_ACTION_ENEMY>(type, "ClickActionEnemy");
  for (const char* name : {"LoadCutScene", "LoadCutScenePrefab"})
    type.Method<Overload<const std::string&>(&T::LoadCutScene)>(name)
        .Method<[](T& manager, const std::string& scene, SceneObject* ui, engine::Rest callbacks) {
          if (callbacks.size() != 2) throw engine::ValueError("it takes one argument or four");
          manager.LoadCutScene(scene, ui, engine::FromValue<T::OnLoad>(callbacks[0]),
                               engine::FromValue<T::OnLoad>(callbacks[1]));
        }>(name);
  type.Base<engine::Behaviour>()
      .Scriptable()
      .StaticProperty<&T::Instance>()
      .Method<&T::StartCutScene>()
      .Method<&T::StopCutScene>()
      .Method<&T::UnloadCutScene>()
      // Scripts can't run tasks, so these start at once.
      .Method<[](T& manager, std::string name, SceneObject* ui, T::OnLoad callback, T::OnLoad luaCallback) {
        manager.RunTask(
            manager.AsynloadScene(std::move(name), ui, std::move(callback), std::move(luaCallback)));
      }>("AsynloadScene")
      .Method<[](T& manager, std::string name) {
        manager.RunTask(manager.AsynloadSceneNoCallBack(std::move(name)));
      }>("AsynloadSceneNoCallBack");
}
