#pragma once

#include <string>

#include "engine/scene/Scene.h"

// Plays cut scenes.
class LC_CutSceneManager : public engine::Behaviour {
 public:
  static engine::Ref<LC_CutSceneManager> Instance() { return engine::Single<LC_CutSceneManager>(); }

  void LoadCutScene(const std::string& kName) { m_kCutSceneName = kName; }
  const std::string& CutSceneName() const { return m_kCutSceneName; }

  // How often the player was told what a kind of entry on the world map is. It is kept for each player.
  static constexpr const char* CLICK_ACTION_MINE = "ClickActionMine";
  static constexpr const char* CLICK_ACTION_MONSTER = "ClickActionMonster";
  static constexpr const char* CLICK_ACTION_CITY = "ClickActionCity";
  static constexpr const char* CLICK_ACTION_ENEMY = "ClickActionEnemy";
  static int32_t GetClickAction(const char* kKind);
  static void SetClickAction(const char* kKind, int32_t iCount);  // from 1 on

 private:
  friend void Describe(engine::Class<LC_CutSceneManager>& type);

  std::string m_kCutSceneName;
};
