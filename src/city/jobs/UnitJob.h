#pragma once

#include "city/jobs/BarJob.h"

// A job that makes a number of units of one kind.
class UnitJob : public BarJob {
 public:
  void SetActionData(const Protocol::ST_LocalActionEntry_PB& kEntry) override;
  std::string GetActionDescribtion() const override;

  int32_t m_iUnitID = 0;
  int32_t m_iUnitCount = 0;

 protected:
  // If its building is of that kind.
  template <class Kind>
  void _playEndAnimation();
};
