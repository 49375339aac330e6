#pragma once

#include "stores/AS_Base.h"

// How many messages of the alliance are unread.
class AS_LeagueVersion : public AS_Base {
 public:
  void ReUse() override { m_uiUnreadLeagueMessageCount = 0; }
  // Also true when the answer tells nothing of it.
  bool ParseResponData(const NW_DataForm& form) override;

  uint32_t m_uiUnreadLeagueMessageCount = 0;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;
};
