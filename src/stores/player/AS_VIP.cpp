#include "stores/player/AS_VIP.h"

#include <algorithm>

#include "config/LC_DBManager.h"
#include "protocol/Player.h"
#include "stores/StoreValue.h"

void AS_VIP::ReUse() {
  m_uiVIP = 0;
  m_ulVipPoint = 0;
  m_iVIPLevel = 0;
}

bool AS_VIP::_takeAnswer(const NW_DataForm& form) {
  const auto vip = TakeValue<Protocol::ST_Vip_PB>(form, "as_vip");
  if (!vip) return false;
  const CF_VIP* table = LC_DBManager::Instance()->m_kCSVVIP;
  const auto* row = table->GetEntryPtr(static_cast<int32_t>(vip->vipID));
  m_uiVIP = vip->vipID;
  m_ulVipPoint = vip->vipPoint;
  m_iVIPLevel = row ? row->VIPLevel : 0;
  if (m_iMaxLevel < 1)
    for (const auto& each : table->m_kDataEntryTable) m_iMaxLevel = std::max(m_iMaxLevel, each.VIPLevel);
  return true;
}
