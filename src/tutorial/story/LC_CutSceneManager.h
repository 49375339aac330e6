#pragma once

#include <string>
#include <vector>

#include "engine/scene/Scene.h"

class LC_CutScene_Base;

// Loads cut scenes, which are templates or whole scenes, and steps the one that plays.
class LC_CutSceneManager : public engine::Behaviour {
 public:
  using OnLoad = engine::Callback<void(engine::Object* kPlayer)>;  // an LC_CutScene_TimeLine

  static engine::Ref<LC_CutSceneManager> Instance() { return engine::Single<LC_CutSceneManager>(); }

  // Each ends the one that plays.
  void StartCutScene(LC_CutScene_Base* kCutScene);
  void StopCutScene();

  // ---- Templates. Their bundle is open while any of them is loaded.
  void LoadCutScene(const std::string& name);
  // For a screen that shows it. If that is gone when it arrives, it is unloaded again.
  void LoadCutScene(const std::string& name, engine::SceneObject* ui, OnLoad kCallback, OnLoad kLuaCallback);
  // The oldest copy of that template.
  void UnloadCutScene(const std::string& kSceneResName);

  // ---- Scenes, out of a bundle that the caller has asked for, or else out of the package. To be run by the
  // caller.
  engine::Task AsynloadScene(std::string name, engine::Ref<engine::SceneObject> ui, OnLoad kCallback,
                             OnLoad kLuaCallback);
  engine::Task AsynloadSceneNoCallBack(std::string name);

  // How often the player was told what a kind of entry on the world map is. It is kept for each player.
  static constexpr const char* CLICK_ACTION_MINE = "ClickActionMine";
  static constexpr const char* CLICK_ACTION_MONSTER = "ClickActionMonster";
  static constexpr const char* CLICK_ACTION_CITY = "ClickActionCity";
  static constexpr const char* CLICK_ACTION_ENEMY = "ClickActionEnemy";
  static int32_t GetClickAction(const char* kKind);
  static void SetClickAction(const char* kKind, int32_t iCount);  // from 1 on

 private:
  friend void Describe(engine::Class<LC_CutSceneManager>& type);

  void OnStep() override;
  void _load(const std::string& name, engine::Callback<void(engine::SceneObject&)> kOnLoaded);
  engine::Task _instantiate(std::string name, engine::Callback<void(engine::SceneObject&)> kOnLoaded);
  void _giveBack(engine::SceneObject& kObject);

  engine::Ref<LC_CutScene_Base> m_kCurrentCutScene;
  std::vector<engine::Ref<engine::SceneObject>> m_LoadedCutScene;  // the oldest first
  int32_t m_iBundleLoaderRefCount = 0;                             // also counts those on their way
};
