#pragma once

#include "stores/AS_Base.h"

// The present streak of killed wild monsters.
class AS_KillWildMontser : public AS_Base {
 public:
  void ReUse() override;

  uint64_t monsterID = 0;
  uint32_t comboNum = 0;
  uint64_t comboTime = 0;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;
};
