#pragma once

#include "stores/AS_Base.h"

// The player's VIP level.
class AS_VIP : public AS_Base {
 public:
  bool GetIsMaxLevel() const { return m_iVIPLevel >= m_iMaxLevel; }

  uint32_t m_uiVIP = 0;  // of the row in the table VIP
  uint64_t m_ulVipPoint = 0;
  int32_t m_iVIPLevel = 0;

  void ReUse() override;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  int32_t m_iMaxLevel = 0;
};
