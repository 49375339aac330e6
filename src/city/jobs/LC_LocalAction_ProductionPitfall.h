#pragma once

#include "city/jobs/UnitJob.h"

// Traps are made.
class LC_LocalAction_ProductionPitfall : public UnitJob {
 public:
  void EndAction() override;
};
