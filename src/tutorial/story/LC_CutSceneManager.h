#pragma once

#include <string>

#include "engine/scene/Scene.h"

// Plays cut scenes.
class LC_CutSceneManager : public engine::Behaviour {
 public:
  static engine::Ref<LC_CutSceneManager> Instance() { return engine::Single<LC_CutSceneManager>(); }

  void LoadCutScene(const std::string& kName) { m_kCutSceneName = kName; }
  const std::string& CutSceneName() const { return m_kCutSceneName; }

 private:
  friend void Describe(engine::Class<LC_CutSceneManager>& type);

  std::string m_kCutSceneName;
};
