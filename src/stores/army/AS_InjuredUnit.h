/*
 * Keeps one count per unit type id, filled from the server's values. The total is summed anew for
 * each question, so nothing has to be kept in step.
 */
#pragma once

#include "engine/core/OrderedMap.h"
#include "stores/AS_Base.h"

// The units in the hospital.
class AS_InjuredUnit : public AS_Base {
 public:
  struct DataEntry {
    int32_t m_iUnitTypeID = 0;
    int32_t m_iUnitCount = 0;
  };

  int32_t GetInjuredUnitCount() const;  // of all types
  bool HaveInjuredUnit() const { return GetInjuredUnitCount() > 0; }

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  engine::OrderedMap<int32_t, DataEntry> m_kDataEntries;
};
