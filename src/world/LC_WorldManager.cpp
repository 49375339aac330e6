#include "world/LC_WorldManager.h"

#include <algorithm>

#include "app/GameMain.h"
#include "net/NW_NetworkManager.h"
#include "net/NW_Param.h"
#include "protocol/World.h"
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
  return sid >= 1 && (sid == m_iMyServerID || std::ranges::find(m_kServerList, sid) != m_kServerList.end());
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
  if (GetSelectServerID() != m_iMyServerID) return;  // nobody knows the address of another one yet
  NW_NetworkManager::Instance()->SendMessageToGameServer(
      "getworldinfo",
      {std::make_shared<NW_Param_Int>("tileid", tileId), std::make_shared<NW_Param_Int>("width", 15),
       std::make_shared<NW_Param_Int>("height", 15)});
}
