#pragma once

#include "engine/scene/Scene.h"

// Lives in the scene "Loading", behind which everything is unloaded, and then loads the first scene again.
class GS_ReStart : public engine::Behaviour {
 public:
  static engine::Ref<GS_ReStart> Instance() { return engine::Single<GS_ReStart>(); }

  bool CanStartLoading = false;

 private:
  friend void Describe(engine::Class<GS_ReStart>& type);

  void OnStarted() override { CanStartLoading = false; }
  void OnStep() override;
};
