/*
 * Copies an answer's values into the public fields and then tells the listeners.
 */
#include "stores/world/AS_MiracleWar.h"

#include "stores/StoreValue.h"

// m_warStage is left out, so IsCanShowKingWarIcon answers the same after a reset.
void AS_MiracleWar::ReUse() {
  m_titleID = 0;
  m_giftID = 0;
  m_warNumber = 0;
  m_lastNoticeTime = 0;
  m_notice = nullptr;
}

bool AS_MiracleWar::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_Asset_MiracleWar_PB>(form, "as_miraclewar");
  if (!value) return false;
  m_titleID = value->titleID;
  m_giftID = value->giftID;
  m_warNumber = value->warNumber;
  m_lastNoticeTime = value->lastNoticeTime;
  m_notice = value->notice;
  m_warStage = value->stage;
  // Raised last, so that listeners find all fields updated.
  OnDataChange.RaiseGuarded();
  return true;
}

bool AS_MiracleWar::IsCanShowKingWarIcon() const {
  return m_warStage != static_cast<int32_t>(Protocol::MiracleWarStage::MWS_FightStage);
}
