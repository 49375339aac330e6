#pragma once

#include <vector>

#include "stores/AS_Base.h"

// The technologies that the player has researched.
class AS_Research : public AS_Base {
 public:
  // Whether one with the same function was researched.
  bool IncludeTechnology(int32_t id) const;

  void ReUse() override { m_kTechnologyList.clear(); }

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  std::vector<int32_t> m_kTechnologyList;
};
