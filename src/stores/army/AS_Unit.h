/*
 * Holds the count of each unit type at home, keyed by type id. Each value of the server replaces
 * the whole map.
 */
#pragma once

#include "engine/core/OrderedMap.h"
#include "stores/AS_Base.h"

// The units at home.
class AS_Unit : public AS_Base {
 public:
  struct DataEntry {
    int32_t m_iUnitTypeID = 0;
    int32_t m_iCount = 0;
  };

  // Refers to the store's own map, so its content changes with the next value or ReUse.
  const engine::OrderedMap<int32_t, DataEntry>& GetUnitDic() const { return m_kDataEntries; }
  // Null when there are none.
  const DataEntry* FindDataEntry(int32_t typeID) const { return m_kDataEntries.Find(typeID); }
  const DataEntry* GetUnitByLevelAndType(int32_t level, int32_t category) const;

  void ReUse() override { m_kDataEntries.Clear(); }

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  engine::OrderedMap<int32_t, DataEntry> m_kDataEntries;
};
