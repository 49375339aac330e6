// The server whose map is shown, and those that the player may visit.
#include "app/time/UT_TimeManager.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "net/NW_NetworkManager.h"
#include "net/NW_Request.h"
#include "protocol/Account.h"
#include "stores/player/AS_UserInfo.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"
#include "world/marches/LC_GlobalActionManager.h"

// Requests carry the session key, so an address is a host and perhaps a port, and nothing else.
static bool IsHostAndPort(std::string_view kAddress) {
  const size_t colon = kAddress.find(':');
  const std::string_view host = kAddress.substr(0, colon);
  const auto isOfName = [](unsigned char c) { return std::isalnum(c) || c == '.' || c == '-' || c == '_'; };
  if (host.empty() || !std::ranges::all_of(host, isOfName)) return false;
  if (colon == std::string_view::npos) return true;
  const std::string_view port = kAddress.substr(colon + 1);
  return std::ranges::all_of(port, [](unsigned char c) { return std::isdigit(c); }) &&
         engine::ReadNumber<uint16_t>(port);
}

int32_t LC_WorldManager::GetMyServerID() const {
  const auto player = Store<AS_UserInfo>();
  return player ? static_cast<int32_t>(player->ServerID()) : 0;
}

int32_t LC_WorldManager::GetSelectServerID() {
  if (m_iCurServerID <= 0) m_iCurServerID = GetMyServerID();
  return m_iCurServerID;
}

std::string LC_WorldManager::GetSelectedSeverUrl() const {
  const Server* server = m_iCurServerID > 0 ? m_kServerList.Find(m_iCurServerID) : nullptr;
  return (server ? "http://" + (*server)->sAddr : NW_NetworkManager::Instance()->GameServerUrl()) + "/";
}

std::string LC_WorldManager::_route(const std::string& kRequest) const {
  return IsInMyServer() ? kRequest : GetSelectedSeverUrl() + "guest" + kRequest;
}

void LC_WorldManager::SetSelectServer(int32_t iID) {
  ClearAllData();
  m_iCurServerID = iID;
  if (IsMyServerID(iID))
    LC_GlobalActionManager::Instance()->ShowAllActions();
  else
    LC_GlobalActionManager::Instance()->HideAllActions();
}

void LC_WorldManager::GoToMySever() {
  ClearAllData();
  m_iCurServerID = GetMyServerID();
}

void LC_WorldManager::ClearAllData() {
  m_kMapTile.Clear();
  ClearMap();
  m_iCenterTileID = m_iLastSyncCenterTileID = -1;
  m_kRefreshWorldEntryQueue.clear();
  m_kLastMoveCityIDTimeDic.clear();
  m_kWorldEntrySnapMap.Clear();
}

void LC_WorldManager::ClearMap() {
  for (const auto& [id, entry] : std::exchange(m_kWorldDataMap, {})) entry->DestoryVisibleData();
  _myCityData = nullptr;
}

void LC_WorldManager::RequestServerList() {
  NW_Request::SendIdLast("getserverlist", {}, engine::Bind<&LC_WorldManager::_onServerList>(this));
}

bool LC_WorldManager::_onServerList(NW_Task* kTask) {
  const NW_DataForm& answer = *kTask->m_kResponseData;
  if (!answer.HaveKey("serverList")) return true;
  const auto servers = answer.GetProtocolBuff<Protocol::ST_ServerList_PB>("serverList");
  m_kServerList.Clear();
  if (!servers) return true;
  for (const Server& server : servers->serverList)
    if (IsHostAndPort(server->sAddr)) m_kServerList.Set(static_cast<int32_t>(server->sid), server);
  return true;
}

std::vector<LC_WorldManager::Server> LC_WorldManager::GetServerList() const {
  std::vector<Server> servers;
  for (const auto& [id, server] : m_kServerList) servers.push_back(server);
  std::ranges::sort(servers, {}, &Protocol::ST_Server_PB::sid);
  return servers;
}

std::string LC_WorldManager::GetServerName(int32_t iID) const {
  constexpr int32_t withoutKing = 20001181;
  const Server* server = m_kServerList.Find(iID);
  if (!server) return engine::Concat("#", iID);
  const std::string& king = (*server)->kingServerName;
  return (*server)->sName + " " + (king.empty() ? LC_DBHelper::GetString(withoutKing) : king);
}

std::string LC_WorldManager::GetSelectSeverName() const {
  return GetServerName(m_iCurServerID < 1 ? GetMyServerID() : m_iCurServerID);
}

bool LC_WorldManager::CheckServerIdLegal(int32_t iID) const {
  return iID >= 1 && (IsMyServerID(iID) || m_kServerList.Has(iID));
}

int64_t LC_WorldManager::GetServerProtectionTime() const {
  constexpr int32_t protectedDays = 140;
  return int64_t{LC_Helper::GetGameConfigIntValue(protectedDays)} * 86400;
}

bool LC_WorldManager::IsInProtectionTime(int32_t iID) const {
  const Server* server = m_kServerList.Find(iID);
  if (!server) return false;
  const auto age =
      static_cast<int64_t>(UT_TimeManager::Instance()->GetServerTime() - (*server)->serverInitTime);
  return age < GetServerProtectionTime();
}

bool LC_WorldManager::CanMoveToServer(int32_t iID) const {
  const Server *target = m_kServerList.Find(iID), *own = m_kServerList.Find(GetMyServerID());
  if (!target || !own || IsMyServerID(iID) || !(*target)->canMoveInto) return false;
  return (*target)->serverInitTime < (*own)->serverInitTime || !IsInProtectionTime(iID);
}
