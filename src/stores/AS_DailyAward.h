#pragma once

#include "stores/AS_Base.h"

// Rewards for signing in and for staying.
class AS_DailyAward : public AS_Base {
 public:
  // Whether its screen may show by itself.
  bool CanShowUI() const { return false; }
};
