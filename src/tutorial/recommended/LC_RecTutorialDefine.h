#pragma once

#include <cstdint>

#include "protocol/Task.h"

// Constants of the first-time tutorials.
struct LC_RecTutorialDefine {
  static constexpr uint32_t TIME_ARM_CURE = 2;
  static constexpr uint32_t TIME_LEAGUE_JOIN = 1;

  // How often one may be shown.
  static constexpr uint32_t _tutorialTimes(Protocol::FirstTutorialType eType) {
    switch (eType) {
      case Protocol::FirstTutorialType::FTT_ARM_CURE:
        return TIME_ARM_CURE;
      case Protocol::FirstTutorialType::FTT_LEAGUE_JOIN:
        return TIME_LEAGUE_JOIN;
      default:
        return 1;
    }
  }
};
