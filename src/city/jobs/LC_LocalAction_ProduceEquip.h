#pragma once

#include "city/jobs/BarJob.h"

// A piece of the commander's equipment is made.
class LC_LocalAction_ProduceEquip : public BarJob {
 public:
  void SetActionData(const Protocol::ST_LocalActionEntry_PB& kEntry) override;
  bool CanShowAction() const override { return _isCityShown() && !_isWorldMapScreenActive(); }

  int32_t m_iEquipID = 0;
};
