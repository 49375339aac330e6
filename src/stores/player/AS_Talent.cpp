#include "stores/player/AS_Talent.h"

#include "protocol/Hero.h"
#include "stores/StoreValue.h"

void AS_Talent::ReUse() {
  m_uiCanUsePoint = 0;
  m_uiTotalPoint = 0;
  m_kTalentList.clear();
}

bool AS_Talent::_takeAnswer(const NW_DataForm& form) {
  const auto talents = TakeValue<Protocol::ST_TalentAsset_PB>(form, "as_telent");
  if (!talents) return false;
  m_uiCanUsePoint = talents->canUsePoint;
  m_uiTotalPoint = talents->totalPoint;
  m_kTalentList = talents->talentList;
  return true;
}
