#pragma once

#include "engine/scene/Scene.h"

// Hands what servers have answered to those who asked, and to the stores.
class NW_HandlerManager : public engine::Behaviour {
 public:
  static engine::Ref<NW_HandlerManager> Instance() { return engine::Single<NW_HandlerManager>(); }

  void Init() {}

  // While set, the stores take values of any version.
  static inline bool m_bResetAssetVersion = false;

 private:
  friend void Describe(engine::Class<NW_HandlerManager>& type);
};
