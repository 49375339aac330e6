/*
 * Looks battle reports up in the store's map and requests those that it lacks.
 */
#include "stores/AS_Mail.h"

#include "app/GameMain.h"
#include "net/NW_NetworkManager.h"
#include "net/NW_Param.h"

std::shared_ptr<Protocol::ST_BattleInfo_PB> AS_Mail::GetBattleInfo(uint64_t ullBattleInfoID) const {
  const auto found = m_kBattleInfos.find(ullBattleInfoID);
  if (found != m_kBattleInfos.end()) return found->second;
  // Each miss sends a request, so don't call this in every frame.
  NW_NetworkManager::Instance()->SendMessageToGameServer(
      "getbattleinfo",
      {GameMain::Instance()->GetUidParam(), std::make_shared<NW_Param_ULong>("mailid", ullBattleInfoID)});
  return nullptr;
}
