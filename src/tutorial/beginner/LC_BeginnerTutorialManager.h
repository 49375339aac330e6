#pragma once

// Leads new players through their first steps.
class LC_BeginnerTutorialManager {
 public:
  static LC_BeginnerTutorialManager* Instance() {
    static LC_BeginnerTutorialManager instance;
    return &instance;
  }

  void Init() {}
  void UpdateLogic(float /*fProcessTime*/) {}
};
