#pragma once

#include "city/jobs/LC_LocalAction_Base.h"
#include "protocol/City.h"
#include "protocol/Marches.h"

// A new building goes up.
class LC_LocalAction_BuildEmpty : public LC_LocalAction_Base {
 public:
  void SetActionData(const Protocol::ST_LocalActionEntry_PB& kEntry) override {
    LC_LocalAction_Base::SetActionData(kEntry);
    m_iBuildingTypeID = Protocol::Detail(kEntry.details, 0);
  }

  int32_t m_iBuildingTypeID = 0;
};
