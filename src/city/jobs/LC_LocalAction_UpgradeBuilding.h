#pragma once

#include "city/jobs/BarJob.h"

// A building rises to its next level. Its dust and noise come and go with the bar.
class LC_LocalAction_UpgradeBuilding : public BarJob {
 public:
  void SetActionData(const Protocol::ST_LocalActionEntry_PB& kEntry) override;
  void ShowAction() override;
  void HideAction() override;
  std::string GetActionDescribtion() const override;

  int32_t m_iBuildingTypeID = 0;
  int32_t m_iBuildingLevel = 0;
};
