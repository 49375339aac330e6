#pragma once

#include "stores/AS_Base.h"

// Free supplies.
class AS_Supply : public AS_Base {
 public:
  bool CanFreeSupply() const;

  void ReUse() override { m_iFreeTimes = 0; }
  bool ParseResponData(const NW_DataForm& form) override;

 private:
  int32_t m_iFreeTimes = 0;
};
