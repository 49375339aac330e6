#pragma once

#include <vector>

#include "net/PendingRequest.h"
#include "stores/AS_Base.h"

namespace Protocol {
struct ST_Market_PB;
struct ST_Vector4Int_PB;
}  // namespace Protocol

// Resources that players send each other through the market.
class AS_Market : public AS_Base {
 public:
  using Deliveries = std::vector<std::shared_ptr<Protocol::ST_Market_PB>>;

  // Whether something waits to be collected, and what: one entry for each delivery and currency.
  bool NeedReceived() const { return !m_kNeedReceived.empty(); }
  std::vector<std::shared_ptr<Protocol::ST_Vector4Int_PB>> NeedReceivedList() const;

  Deliveries m_kNeedReceived;
  Deliveries m_kReceived;
  Deliveries m_kSend;
  PendingRequest m_kReceiving;  // all that waits

  void ReUse() override;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;
};
