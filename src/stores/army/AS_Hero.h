#pragma once

#include <vector>

#include "engine/core/OrderedMap.h"
#include "stores/AS_Base.h"

// The player's heroes.
class AS_Hero : public AS_Base {
 public:
  struct HeroEntry {
    uint32_t m_uiID = 0;
    uint32_t m_uiLevel = 0;
    uint32_t m_uiQuality = 0;  // stars
    uint64_t m_ulExp = 0;
    uint32_t m_uiRank = 0;
    std::vector<uint32_t> m_kEquipments;  // by slot; 0 for an empty one
    bool m_bLords = false;
    uint32_t m_uiStatus = 0;
    uint64_t m_ulImprisoneOwnerID = 0;
  };

  bool ContainsHero(uint32_t id) const { return m_kHeroEntryMap.Has(id); }
  // Null when the player doesn't have the hero.
  const HeroEntry* GetHeroEntry(uint32_t id) const { return m_kHeroEntryMap.Find(id); }
  bool CheckHeroCanRaiseRank(uint32_t id) const;
  bool CheckHeroCanRaiseStar(uint32_t id) const;

  std::vector<uint32_t> m_kHeroIDList;

  void ReUse() override;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  engine::OrderedMap<uint32_t, HeroEntry> m_kHeroEntryMap;
};
