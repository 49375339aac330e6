#pragma once

#include "city/jobs/BarJob.h"

// A technology is researched.
class LC_LocalAction_Research : public BarJob {
 public:
  void SetActionData(const Protocol::ST_LocalActionEntry_PB& kEntry) override;
  void EndAction() override;

  int32_t m_TekID = 0;
  int32_t m_TekLevel = 0;
};
