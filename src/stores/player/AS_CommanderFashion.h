#pragma once

#include <vector>

#include "engine/core/OrderedMap.h"
#include "stores/AS_Base.h"

// The heads that the commander can wear.
class AS_CommanderFashion : public AS_Base {
 public:
  int32_t GetInUseHeadID() const;
  // -1 for one that isn't unlocked.
  int64_t GetEndTime(int32_t id) const;
  bool IsHeadFashionUnlock(int32_t id) const { return m_kUnlockCommanderHeadDic.Has(id); }
  // All there are, those that are unlocked first.
  std::vector<int32_t> GetOrderedHeadIDList() const;
  // Below 0 when the first of two heads stands before the second.
  int32_t SortHeadID(int32_t id1, int32_t id2) const;

  void ReUse() override { m_kUnlockCommanderHeadDic.Clear(); }

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  engine::OrderedMap<int32_t, int64_t> m_kUnlockCommanderHeadDic;  // with the time when it ends
};
