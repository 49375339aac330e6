#include "world/LC_WorldManager.h"

#include "app/GameMain.h"
#include "net/NW_NetworkManager.h"
#include "protocol/Account.h"
#include "protocol/World.h"
#include "stores/AS_UserInfo.h"
#include "world/LC_WorldEntryBase.h"

void LC_WorldManager::WorldEntryData::RefreshPositionByTileID(int32_t tileId) {
  if (m_kVisibleData) m_kVisibleData->ResetPosition(tileId);
}

LC_WorldManager* LC_WorldManager::Instance() {
  static LC_WorldManager instance;
  return &instance;
}

int32_t LC_WorldManager::GetSelectServerID() {
  if (m_iCurServerID <= 0) m_iCurServerID = m_iMyServerID;
  return m_iCurServerID;
}

void LC_WorldManager::SetSelectServer(int32_t id) {
  m_kWorldDataMap.Clear();
  m_iCurServerID = id;
}

bool LC_WorldManager::CheckServerIdLegal(int32_t sid) const {
  return sid >= 1 && (sid == m_iMyServerID || m_kServerList.Has(sid));
}

bool LC_WorldManager::IsInMyServer() const {
  return m_iCurServerID < 1 ||
         static_cast<uint32_t>(m_iCurServerID) == GameMain::Instance()->m_kAS_UserInfo->ServerID();
}

std::string LC_WorldManager::GetSelectedSeverUrl() const {
  const auto* server = m_iCurServerID > 0 ? m_kServerList.Find(m_iCurServerID) : nullptr;
  return (server ? "http://" + (*server)->sAddr : NW_NetworkManager::Instance()->GameServerUrl()) + "/";
}

std::shared_ptr<LC_WorldManager::WorldEntryData> LC_WorldManager::GetMyCityData() const {
  constexpr int32_t mainCity = 100001;
  for (const auto& [id, entry] : m_kWorldDataMap) {
    const auto& info = entry->m_kSimpleDataInfo;
    if (info && info->dataEntry && info->dataEntry->Y == mainCity && GameMain::Instance()->IsMyID(info->uid))
      return entry;
  }
  return nullptr;
}

void LC_WorldManager::RequestGotoPosWorldDataList(int32_t tileId) {
  m_iCenterTileID = tileId;
  NW_NetworkManager::Instance()->SendMessageToGameServer(
      IsInMyServer() ? "getworldinfo" : GetSelectedSeverUrl() + "guestgetworldinfo",
      {std::make_shared<NW_Param_Int>("tileid", tileId), std::make_shared<NW_Param_Int>("width", 15),
       std::make_shared<NW_Param_Int>("height", 15)});
}

void LC_WorldManager::RequestGlobalActionData(const std::vector<uint64_t>& ids) const {
  if (!IsInMyServer()) return;
  const auto list = std::make_shared<Protocol::ST_Uint64List_PB>();
  list->list = ids;
  NW_NetworkManager::Instance()->SendMessageToGameServer(
      "globalaction", {std::make_shared<NW_Param_PB<Protocol::ST_Uint64List_PB>>("actionlist", list)});
}
