#pragma once

#include <cstdint>

#include "engine/core/Math.h"
#include "protocol/Task.h"

// Constants of the first-time tutorials.
struct LC_RecTutorialDefine {
  enum class CirclePositionType { CPT_NONE = 0, CPT_ARMCURE_UNITLIST = 1 };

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

  // Of the circle from what it surrounds.
  static engine::Vector2 GetOffset(CirclePositionType eType) {
    return {0, eType == CirclePositionType::CPT_ARMCURE_UNITLIST ? 20.f : 0.f};
  }
};
