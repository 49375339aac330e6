#pragma once

#include "city/jobs/BarJob.h"

// A statue is made.
class LC_LocalAction_ProductionStatue : public BarJob {
 public:
  bool CanShowAction() const override { return _isCityShown() && !_isWorldMapScreenActive(); }
};
