#pragma once

#include "engine/core/Singletons.h"

// Shows the way to what the player wants to do.
class LC_RecTutorialManager {
 public:
  static LC_RecTutorialManager* Instance() { return engine::PerGame<LC_RecTutorialManager>(); }

  void Init() {}
  // Shows how to choose a name; false when there is no such tutorial.
  bool StartChaneName() { return false; }
  void UpdateLogic(float /*fProcessTime*/) {}
};
