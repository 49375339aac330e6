#pragma once

#include "stores/AS_Base.h"

// Rewards for signing in and for staying online.
class AS_DailyAward : public AS_Base {
 public:
  bool CanDailyAwardGet() const { return m_iDailyID != 0; }
  bool CanOlineAwardGet() const;
  // Whether its screen may show by itself.
  bool CanShowUI() const;
  // How long the player must stay online for the next reward, and how much of that is left, in seconds.
  int32_t GetTotleTime() const;
  int32_t GetLeftTime() const;

  void ReUse() override;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  uint64_t m_iAwardID = 0;
  uint64_t m_iStartTime = 0;
  uint64_t m_iLastDailyTime = 0;
  uint32_t m_iLastDailyID = 0;
  uint32_t m_iDailyID = 0;
  uint32_t m_iCanShowUI = 0;
  int64_t m_iAccTime = 0;  // seconds that were counted before the start time
};
