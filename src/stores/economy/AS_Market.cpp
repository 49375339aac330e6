#include "stores/economy/AS_Market.h"

#include "protocol/World.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "util/LC_Helper.h"

std::vector<std::shared_ptr<Protocol::ST_Vector4Int_PB>> AS_Market::NeedReceivedList() const {
  std::vector<std::shared_ptr<Protocol::ST_Vector4Int_PB>> list;
  for (const auto& delivery : m_kNeedReceived) {
    if (!delivery->resource) continue;
    const Protocol::ST_CashAsset_PB& cash = *delivery->resource;
    int32_t type = 0;
    for (const uint64_t amount : {cash.cash1, cash.cash2, cash.cash3, cash.cash4, cash.cash5}) {
      ++type;
      if (static_cast<int32_t>(amount) < 1) continue;
      const auto& vector = list.emplace_back(std::make_shared<Protocol::ST_Vector4Int_PB>());
      vector->X = static_cast<int32_t>(Protocol::VectorType::VT_CASH);
      vector->Y = type;
      vector->W = static_cast<int32_t>(amount);
    }
  }
  return list;
}

void AS_Market::ReUse() {
  m_kNeedReceived.clear();
  m_kReceived.clear();
  m_kSend.clear();
}

bool AS_Market::ParseResponData(const NW_DataForm& form) {
  const auto market = TakeValue<Protocol::ST_MarketAsset_PB>(form, "as_market");
  if (!market) return false;
  m_kNeedReceived = market->needReceive;
  m_kReceived = market->received;
  m_kSend = market->send;
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_ASSET_MARKET_RECEIVE);
  return true;
}
