/*
 * Keeps the deliveries that wait, those that were received and those that were sent, and replaces
 * all three lists together when an answer comes.
 */
#include "stores/economy/AS_Market.h"

#include "protocol/Amounts.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "util/LC_Helper.h"

std::vector<std::shared_ptr<Protocol::ST_Vector4Int_PB>> AS_Market::NeedReceivedList() const {
  return Protocol::RewardsOf(m_kNeedReceived);
}

// Empties the lists only; m_kReceiving keeps its state.
void AS_Market::ReUse() {
  m_kNeedReceived.clear();
  m_kReceived.clear();
  m_kSend.clear();
}

bool AS_Market::_takeAnswer(const NW_DataForm& form) {
  const auto market = TakeValue<Protocol::ST_MarketAsset_PB>(form, "as_market");
  if (!market) return false;
  m_kNeedReceived = market->needReceive;
  m_kReceived = market->received;
  m_kSend = market->send;
  // Marked last, so that the new lists are in place for whoever looks at the semaphore.
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_ASSET_MARKET_RECEIVE);
  return true;
}
