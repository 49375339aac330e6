#pragma once

#include <vector>

#include "stores/AS_Base.h"

// Other players' heroes in the player's prison.
class AS_Prison : public AS_Base {
 public:
  struct PrisonEntry {
    uint32_t m_uiHeroID = 0;
    uint32_t m_uiHeroQuality = 1;
    uint64_t m_ulOwnerID = 0;
  };

  int32_t Capacity() const { return static_cast<int32_t>(m_kPrisonList.size()); }  // those that are held

  void ReUse() override { m_kPrisonList.clear(); }

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  std::vector<PrisonEntry> m_kPrisonList;
};
