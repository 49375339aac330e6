#pragma once

#include "stores/AS_Base.h"

namespace Protocol {
struct ST_Asset_BoonCenter_PB;
enum class BoonLogicType : int32_t;
}  // namespace Protocol

// The welfare centre: rewards for purchases, monthly cards, daily offers, funds.
class AS_Walfare : public AS_Base {
 public:
  // How many rewards of a kind are ready to be collected. The child is the id of a daily offer (-1 for all)
  // or of a fund.
  int32_t UnGetRewardNum(Protocol::BoonLogicType type, int32_t childID) const;

  void ReUse() override { m_kWalfarePB = nullptr; }

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  std::shared_ptr<const Protocol::ST_Asset_BoonCenter_PB> m_kWalfarePB;
};
