/*
 * Files the open card pools by id, anew with each answer that carries a value, and reads the state
 * of their free draws from there.
 */
#include "stores/economy/AS_CardPool.h"

#include "app/time/UT_TimeManager.h"
#include "protocol/Item.h"
#include "stores/StoreValue.h"

uint32_t AS_CardPool::GetFreeOpenTimes(uint32_t id) const {
  const auto* pool = m_kCurOpenCardPoolDic.Find(id);
  return pool ? (*pool)->freeTimes : 0;
}

bool AS_CardPool::IsInCDTime(uint32_t id) const {
  const auto* pool = m_kCurOpenCardPoolDic.Find(id);
  if (!pool) return true;
  const uint64_t opens = (*pool)->freeOpenTime;
  // A time of 0 means that there is nothing to wait for. The opening time itself still counts as
  // waiting: with freeOpenTime 100, the result is true at server time 100 and false at 101.
  return opens != 0 && opens >= UT_TimeManager::Instance()->GetServerTime();
}

bool AS_CardPool::_takeAnswer(const NW_DataForm& form) {
  const auto pools = TakeValue<Protocol::ST_Client_CardPool>(form, "as_takecard");
  if (!pools) return false;
  ReUse();
  for (const auto& pool : pools->openCardPoolList) m_kCurOpenCardPoolDic.Add(pool->cardPoolID, pool);
  return true;
}
