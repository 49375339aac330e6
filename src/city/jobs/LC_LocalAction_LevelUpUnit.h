#pragma once

#include "city/jobs/UnitJob.h"

// Units are raised to a higher level.
class LC_LocalAction_LevelUpUnit : public UnitJob {
 public:
  void EndAction() override;
};
