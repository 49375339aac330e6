#pragma once

#include <cstdint>

#include "protocol/March.h"

// A timed job in the player's city.
class LC_LocalAction_Base {
 public:
  virtual ~LC_LocalAction_Base() = default;

  uint32_t m_uiActionID = 0;
  Protocol::ActionType m_eActionType{};
  int32_t m_iBuildingID = 0;
  bool m_bIsHelped = false;  // by members of the alliance
};
