#pragma once

#include "stores/AS_Base.h"

// The player's VIP level.
class AS_VIP : public AS_Base {
 public:
  bool GetIsMaxLevel() const { return false; }
};
