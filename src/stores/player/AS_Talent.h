#pragma once

#include <vector>

#include "stores/AS_Base.h"

// The commander's talents, and the points for more.
class AS_Talent : public AS_Base {
 public:
  uint32_t GetCanUsePoint() const { return m_uiCanUsePoint; }

  uint32_t m_uiTotalPoint = 0;
  std::vector<uint32_t> m_kTalentList;

  void ReUse() override;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  uint32_t m_uiCanUsePoint = 0;
};
