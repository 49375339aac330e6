#pragma once

#include "city/jobs/BarJob.h"

// A new building goes up, in dust and noise.
class LC_LocalAction_BuildEmpty : public BarJob {
 public:
  void SetActionData(const Protocol::ST_LocalActionEntry_PB& kEntry) override;
  void StartAction() override;
  bool UpdateAction() override;
  void EndAction() override;
  std::string GetActionDescribtion() const override;

  int32_t m_iBuildingTypeID = 0;

 private:
  void _startEffect();

  bool m_bHasEffect = false;
};
