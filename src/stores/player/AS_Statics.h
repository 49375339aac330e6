#pragma once

#include "stores/AS_Base.h"

// What the server has counted about the player.
class AS_Statics : public AS_Base {
 public:
  bool IsFirstUploadAvatar() const { return m_bFirstUploadAvatar; }  // the next one is free
  int32_t GetReportedTimes() const { return m_iReportedTimes; }

  // How many rewards for levels of the main city wait: 1 or 0.
  int32_t UnGetCityLevelRewardNum() const;
  // Rewards begin above this level.
  int32_t GetMinLevelLimit() const;

  int64_t GetServerOpenTime() const { return m_nServerOpenTime; }
  void SetServerOpenTime(int64_t time) { m_nServerOpenTime = time; }

  int64_t m_iPower = 0;

  void ReUse() override;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  bool m_bFirstUploadAvatar = false;
  int32_t m_iReportedTimes = 0;
  int32_t m_iLastMainCityRewardLevel = 0;
  int64_t m_nServerOpenTime = 0;
};
