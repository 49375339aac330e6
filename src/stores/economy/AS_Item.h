/*
 * Holds how many of each item the player has, filed by item id; an id without an entry counts as
 * 0.
 */
#pragma once

#include "engine/core/OrderedMap.h"
#include "stores/AS_Base.h"

// The backpack.
class AS_Item : public AS_Base {
 public:
  struct DataEntry {
    int32_t m_iItemTypeID = 0;
    int32_t m_iItemCount = 0;
  };

  int32_t GetItemCount(int32_t itemId) const;
  // Null when there is none.
  const DataEntry* FindDataEntry(int32_t itemId) const { return m_kDataEntries.Find(itemId); }

  void ReUse() override { m_kDataEntries.Clear(); }

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  // Emptied and filled again by each new pack, so don't keep a pointer from FindDataEntry beyond
  // that.
  engine::OrderedMap<int32_t, DataEntry> m_kDataEntries;
};
