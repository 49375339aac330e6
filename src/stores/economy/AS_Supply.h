/*
 * Holds the count of free supplies, which is 0 before the first answer and after ReUse.
 */
#pragma once

#include "stores/AS_Base.h"

// Free supplies.
class AS_Supply : public AS_Base {
 public:
  bool CanFreeSupply() const;

  void ReUse() override { m_iFreeTimes = 0; }

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  int32_t m_iFreeTimes = 0;
};
