#pragma once

#include "engine/scene/Scene.h"

// Which scene is shown, and the way from one to another.
class LC_SceneManager : public engine::Behaviour {
 public:
  static engine::Ref<LC_SceneManager> Instance() { return engine::Single<LC_SceneManager>(); }

  bool IsMapLoading() const { return m_bMapLoading; }

 private:
  friend void Describe(engine::Class<LC_SceneManager>& type);

  bool m_bMapLoading = false;
};
