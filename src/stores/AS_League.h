#pragma once

#include <cstdint>

#include "stores/AS_Base.h"

// The player's alliance.
class AS_League : public AS_Base {
 public:
  // Of the detail that was received last.
  uint32_t GetLeagueDetailVersion() const { return m_uiDetailVersion; }
  bool InLeague() const { return m_bInLeague; }

  void ReUse() override {
    m_uiDetailVersion = 0;
    m_bInLeague = false;
  }

  bool m_bInLeague = false;

 private:
  uint32_t m_uiDetailVersion = 0;
};
