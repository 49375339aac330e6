#pragma once

#include <cstdint>

#include "engine/core/Singletons.h"

// The chapters of missions that follow a new player's first steps.
class LC_BeginnerMissionManager {
 public:
  static LC_BeginnerMissionManager* Instance() { return engine::PerGame<LC_BeginnerMissionManager>(); }

  // Announces a chapter that has just begun, if there is one.
  void ShowChapterTip() {}
  // The rewards that wait in the present chapter: of its missions, and its own once all are done.
  int32_t GetCanReceiveRewardNum() const;
};
