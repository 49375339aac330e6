#include "world/data/LC_WorldManager.h"

#include "app/GameMain.h"
#include "engine/core/Log.h"
#include "net/NW_NetworkManager.h"
#include "protocol/Account.h"
#include "protocol/WorldEntries.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/LC_UserInfoManager.h"
#include "stores/player/AS_UserInfo.h"
#include "util/LC_Helper.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/marches/LC_GlobalActionManager.h"

void LC_WorldManager::WorldEntryData::RefreshPositionByTileID(int32_t tileId) {
  if (m_kVisibleData) m_kVisibleData->ResetPosition(tileId);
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
  return m_iCurServerID < 1 || static_cast<uint32_t>(m_iCurServerID) == Store<AS_UserInfo>()->ServerID();
}

std::string LC_WorldManager::GetSelectedSeverUrl() const {
  const auto* server = m_iCurServerID > 0 ? m_kServerList.Find(m_iCurServerID) : nullptr;
  return (server ? "http://" + (*server)->sAddr : NW_NetworkManager::Instance()->GameServerUrl()) + "/";
}

std::shared_ptr<LC_WorldManager::WorldEntryData> LC_WorldManager::GetMyCityData() const {
  for (const auto& [id, entry] : m_kWorldDataMap) {
    const auto& info = entry->m_kSimpleDataInfo;
    if (info && Protocol::IsMainCity(*info) && GameMain::Instance()->IsMyID(info->uid)) return entry;
  }
  return nullptr;
}

std::shared_ptr<LC_WorldManager::WorldEntryData> LC_WorldManager::GetEntryOfTile(int32_t tileId) const {
  for (const auto& [id, entry] : m_kWorldDataMap)
    if (entry->m_kSimpleDataInfo && entry->m_kSimpleDataInfo->tileId == tileId) return entry;
  return nullptr;
}

bool LC_WorldManager::_setEntryActive(int32_t tileId, bool active) const {
  const auto entry = GetEntryOfTile(tileId);
  if (!entry || !entry->m_kVisibleData) return false;
  entry->m_kVisibleData->Owner()->SetActive(active);
  return true;
}

void LC_WorldManager::RequestGotoPosWorldDataList(int32_t tileId) {
  m_iCenterTileID = tileId;
  NW_NetworkManager::Instance()->SendMessageToGameServer(
      IsInMyServer() ? "getworldinfo" : GetSelectedSeverUrl() + "guestgetworldinfo",
      {std::make_shared<NW_Param_Int>("tileid", tileId), std::make_shared<NW_Param_Int>("width", 15),
       std::make_shared<NW_Param_Int>("height", 15)});
}

void LC_WorldManager::RefreshWorldDataVersionList(const NW_Task& task) {
  const NW_DataForm& answer = *task.m_kResponseData;
  const auto present = answer.GetProtocolBuff<Protocol::ST_WorldDataVersionList_PB>("dataidlist");
  if (!present) return;
  const auto changed = std::make_shared<Protocol::ST_Uint64List_PB>();
  WorldDataMap entries;
  for (const auto& listed : present->list) {
    const std::shared_ptr<WorldEntryData>* known = m_kWorldDataMap.Find(listed->id);
    const auto entry = known ? *known : std::make_shared<WorldEntryData>();
    entry->m_ullID = listed->id;
    if (entry->m_iVersion != listed->version) changed->list.push_back(listed->id);
    entries.Set(listed->id, entry);
  }
  // The player's own city stays known wherever the player looks.
  if (const auto city = GetMyCityData()) entries.Add(city->m_ullID, city);
  m_kWorldDataMap = std::move(entries);
  if (!changed->list.empty())
    NW_NetworkManager::Instance()->SendMessageToGameServer(
        IsInMyServer() ? "getworldsimple" : GetSelectedSeverUrl() + "guestgetworldsimple",
        {std::make_shared<NW_Param_PB<Protocol::ST_Uint64List_PB>>("dataidlist", changed)});

  if (!answer.HaveKey("gactionidlist")) return;
  const auto marches = answer.GetProtocolBuff<Protocol::ST_Uint64List_PB>("gactionidlist");
  if (!marches) return;
  std::erase_if(marches->list,
                [](uint64_t id) { return LC_GlobalActionManager::Instance()->FindAction(id); });
  if (!marches->list.empty()) RequestGlobalActionData(marches->list);
}

void LC_WorldManager::RefreshWorldDataSimpleInfoList(const NW_Task& task) {
  const NW_DataForm& answer = *task.m_kResponseData;
  if (answer.HaveKey("userdatalist"))
    if (const auto players = answer.GetProtocolBuff<Protocol::ST_WorldCharSimpleList_PB>("userdatalist"))
      LC_UserInfoManager::Instance()->UpdateSimpleInfo(*players);
  const auto list = answer.GetProtocolBuff<Protocol::ST_WorldDataBasicList_PB>("simplelist");
  if (!list) return;
  for (const auto& told : list->list) {
    if (!told->id || !told->simple) {
      engine::Log::Error("Msg Error");
      continue;
    }
    // It may be out of view by now.
    if (const auto* entry = m_kWorldDataMap.Find(told->id->id)) {
      (*entry)->m_iVersion = told->id->version;
      (*entry)->m_kSimpleDataInfo = told->simple;
    }
  }
}

void LC_WorldManager::RefreshWorldDataDetailInfo(const NW_Task& task) {
  const NW_DataForm& answer = *task.m_kResponseData;
  const auto version = answer.GetProtocolBuff<Protocol::ST_WorldDataVersion_PB>("versioninfo");
  const auto detail = answer.GetProtocolBuff<Protocol::ST_WorldDataDetailInfo_PB>("detailinfo");
  if (!version || !detail) return engine::Log::Error("Msg Error");
  const auto* entry = m_kWorldDataMap.Find(version->id);
  if (!entry) return;
  (*entry)->m_iVersion = version->version;
  (*entry)->m_kDetailDataInfo = detail;
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_WORLD_DATA_ENTRY, version->id);
}

void LC_WorldManager::PlayMoveCity(WorldEntryData& entry, int32_t /*fromTile*/, int32_t toTile) {
  entry.RefreshPositionByTileID(toTile);
}

void LC_WorldManager::RequestGlobalActionData(const std::vector<uint64_t>& ids) const {
  if (!IsInMyServer()) return;
  const auto list = std::make_shared<Protocol::ST_Uint64List_PB>();
  list->list = ids;
  NW_NetworkManager::Instance()->SendMessageToGameServer(
      "globalaction", {std::make_shared<NW_Param_PB<Protocol::ST_Uint64List_PB>>("actionlist", list)});
}
