#pragma once

// Shows the way to what the player wants to do.
class LC_RecTutorialManager {
 public:
  static LC_RecTutorialManager* Instance() {
    static LC_RecTutorialManager instance;
    return &instance;
  }

  void Init() {}
  // Shows how to choose a name; false when there is no such tutorial.
  bool StartChaneName() { return false; }
  void UpdateLogic(float /*fProcessTime*/) {}
};
