#include "stores/player/AS_Statics.h"

#include <algorithm>

#include "config/LC_DBManager.h"
#include "protocol/Player.h"
#include "stores/StoreValue.h"
#include "stores/city/AS_Building.h"

int32_t AS_Statics::UnGetCityLevelRewardNum() const {
  const int32_t cityLevel = Store<AS_Building>()->GetMainCityLevel();
  return m_iLastMainCityRewardLevel < cityLevel && GetMinLevelLimit() < cityLevel ? 1 : 0;
}

int32_t AS_Statics::GetMinLevelLimit() const {
  const auto* lowest = LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(181);
  return lowest ? std::max(lowest->ValueInt - 1, 0) : 0;
}

void AS_Statics::ReUse() {
  m_bFirstUploadAvatar = false;
  m_iReportedTimes = 0;
  m_iPower = 0;
  m_iLastMainCityRewardLevel = 0;
}

bool AS_Statics::_takeAnswer(const NW_DataForm& form) {
  const auto counted = TakeValue<Protocol::ST_Statistics_PB>(form, "as_sta");
  if (!counted) return false;
  m_bFirstUploadAvatar = counted->firstUploadAvatar;
  m_iReportedTimes = static_cast<int32_t>(counted->reportedTimes);
  m_iPower = static_cast<int64_t>(counted->power);
  m_iLastMainCityRewardLevel = static_cast<int32_t>(counted->mainCityRewardLevel);
  return true;
}
