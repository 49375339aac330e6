#pragma once

#include "stores/AS_Base.h"

namespace Protocol {
struct ST_Asset_BlackMarket_PB;
}

// What the black market offers.
class AS_BlackMarket : public AS_Base {
 public:
  bool NeedShowBubble() const;

  bool ParseResponData(const NW_DataForm& form) override;

 private:
  std::shared_ptr<const Protocol::ST_Asset_BlackMarket_PB> m_kBlackMarketAsset;  // null before the first
};
