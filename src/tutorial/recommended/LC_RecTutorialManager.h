#pragma once

#include "engine/core/Singletons.h"

// Shows the way to what the player wants to do.
class LC_RecTutorialManager {
 public:
  static LC_RecTutorialManager* Instance() { return engine::PerGame<LC_RecTutorialManager>(); }

  void Init() {}
  // Shows how to choose a name; false when there is no such tutorial.
  bool StartChaneName() { return false; }
  // There are no guides yet, so none starts and none is ended.
  bool StartMissionConditionTutorial(int32_t /*missionID*/) { return false; }
  void StartMissionTutorial(int32_t /*missionTutorialID*/) {}
  void ForceEndTutorial(bool /*bCloseUI*/) {}
  void UpdateLogic(float /*fProcessTime*/) {}
};
