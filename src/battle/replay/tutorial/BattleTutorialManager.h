#pragma once

#include "engine/scene/Scene.h"

// Leads a new player through the tutorial's battle.
class BattleTutorialManager : public engine::Behaviour {
 public:
  static engine::Ref<BattleTutorialManager> Instance() {
    if (const auto manager = engine::Single<BattleTutorialManager>()) return manager;
    return &engine::SceneObject::New("BattleTutorialManager").Add<BattleTutorialManager>();
  }

  void Init() { battleStart = true; }

  bool battleStart = false;
};
