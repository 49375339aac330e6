#pragma once

#include <memory>

#include "engine/core/OrderedMap.h"
#include "stores/AS_Base.h"

// The buildings of the player's city, by the ids of their slots.
class AS_Building : public AS_Base {
 public:
  struct DataEntry {
    int32_t m_iBuildingID = 0;
    int32_t m_iBuildingTypeID = 0;
    int32_t m_iBuildingLevel = 0;
  };
  using Entries = engine::OrderedMap<int32_t, std::shared_ptr<DataEntry>>;

  void ReUse() override;

  std::shared_ptr<DataEntry> FindDataEntry(int32_t iBuildingSlotID) const;
  // The first one of that type, and the last one of the highest level; -1 when there is none.
  int32_t GetSlotIDByBuildTypeID(int32_t iBuildingTypeID) const;
  int32_t GetMaxLevelBuildingSlotID(int32_t iBuildingTypeID) const;

  Entries m_kDataEntries;
  Entries m_kMine2TowerDic;  // the energy tower that feeds a mine
};
