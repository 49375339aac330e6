#pragma once

#include "city/jobs/UnitJob.h"

// Units are trained.
class LC_LocalAction_ProductionUnit : public UnitJob {
 public:
  void EndAction() override;
  bool CanShowAction() const override { return _isCityShown() && !_isWorldMapScreenActive(); }
};
