#pragma once

#include "stores/AS_Base.h"

namespace Protocol {
struct ST_Asset_BlackMarket_PB;
}

// What the black market offers.
class AS_BlackMarket : public AS_Base {
 public:
  bool NeedShowBubble() const;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  std::shared_ptr<const Protocol::ST_Asset_BlackMarket_PB> m_kBlackMarketAsset;  // null before the first
};
