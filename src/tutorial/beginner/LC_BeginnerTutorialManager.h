#pragma once

// Leads new players through their first steps.
class LC_BeginnerTutorialManager {
 public:
  static LC_BeginnerTutorialManager* Instance() {
    static LC_BeginnerTutorialManager instance;
    return &instance;
  }

  void Init() {}
  // Whether the player is led now.
  bool InTutorial() const { return m_bInTutorial; }
  void UpdateLogic(float /*fProcessTime*/) {}

 private:
  bool m_bInTutorial = false;
};
