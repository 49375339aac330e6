#pragma once

#include "city/jobs/LC_LocalAction_Base.h"

// A building produces a resource.
class LC_LocalAction_ProduceResoure : public LC_LocalAction_Base {
 public:
  // Over the building, when the player has collected it.
  void PlayAnimation() {}

  int32_t m_iCashType = 0;  // of the resource; 0 = not known yet
};
