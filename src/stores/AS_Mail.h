#pragma once

#include <memory>
#include <unordered_map>

#include "stores/AS_Base.h"

namespace Protocol {
struct ST_BattleInfo_PB;
}

// The player's mail, and the battle reports that belong to it.
class AS_Mail : public AS_Base {
 public:
  void ReUse() override { m_kBattleInfos.clear(); }

  // Null while it isn't there: then the server is asked for it.
  std::shared_ptr<Protocol::ST_BattleInfo_PB> GetBattleInfo(uint64_t ullBattleInfoID) const;

  std::unordered_map<uint64_t, std::shared_ptr<Protocol::ST_BattleInfo_PB>> m_kBattleInfos;
};
