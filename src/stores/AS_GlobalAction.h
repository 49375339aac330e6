#pragma once

#include <vector>

#include "stores/AS_Base.h"

// Which marches are the player's.
class AS_GlobalAction : public AS_Base {
 public:
  void ReUse() override { m_kGlobalActionIDList.clear(); }
  const std::vector<uint64_t>& GetGlobalActionIDList() const { return m_kGlobalActionIDList; }

  std::vector<uint64_t> m_kGlobalActionIDList;
};
