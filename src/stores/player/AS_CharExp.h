/*
 * Holds the experience and two separate levels; GetCharLevel gives the one derived from the
 * experience, not the main city's.
 */
#pragma once

#include "stores/AS_Base.h"

// The player's experience and level.
class AS_CharExp : public AS_Base {
 public:
  int32_t GetCharLevel() const { return m_iPlayerLevel; }

  uint64_t m_lUserExp = 0;
  uint32_t m_uiMainCityLevel = 0;
  int32_t m_iPlayerLevel = 0;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;
};
