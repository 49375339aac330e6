// Whole entries, fetched for the screens that tell about them.
#include "app/scenes/UT_CoroutineManager.h"
#include "app/time/UT_TimeManager.h"
#include "engine/core/Log.h"
#include "net/NW_HandlerManager.h"
#include "net/NW_NetMonitor.h"
#include "net/NW_NetworkManager.h"
#include "net/NW_Request.h"
#include "protocol/WorldEntries.h"
#include "world/data/LC_WorldManager.h"

using engine::LuaFunction;
using namespace Protocol;

static constexpr const char* snapshotRequest = "getworlddatasnap";

static double Now() {
  return UT_TimeManager::Instance()->GetProcessTime();
}

template <class M>
static std::string BytesOf(const std::shared_ptr<M>& kMessage) {
  return kMessage ? NW_Helper::SerializeProtocol(*kMessage).value_or("") : "";
}

template <class M>
static void Tell(const engine::Callback<void(std::shared_ptr<M>)>& kCallback, const LuaFunction& kLuaCallback,
                 const std::shared_ptr<M>& kMessage) {
  if (kCallback) kCallback(kMessage);
  if (kLuaCallback) kLuaCallback(BytesOf(kMessage));
}

void LC_WorldManager::RequestWorldDataSnap(uint64_t ulID, delegate_RecvWorldDataSnap kCallback,
                                           LuaFunction kLuaCallback) {
  constexpr float freshFor = 30;
  WorldEntrySnape& known = m_kWorldEntrySnapMap[ulID];
  if (known.m_kData && Now() < known.m_fLastSyncTime + freshFor)
    return Tell(kCallback, kLuaCallback, Snapshot(known.m_kData));
  known.m_fLastSyncTime = Now();
  const auto deliver = [kCallback, kLuaCallback](const SnapshotList& list) {
    if (!list->dataList.empty()) Tell(kCallback, kLuaCallback, list->dataList.front());
  };
  UT_CoroutineManager::Instance()->StartCast(_fetchSnapshots(snapshotRequest, {ulID}, false, deliver));
}

void LC_WorldManager::RequestWorldDataListSnap(std::vector<uint64_t> kIDs,
                                               delegate_RecvWorldDataListSnap kCallback,
                                               LuaFunction kLuaCallback) {
  for (const uint64_t id : kIDs) m_kWorldEntrySnapMap.Set(id, {.m_fLastSyncTime = Now()});
  const auto deliver = [kCallback, kLuaCallback](const SnapshotList& list) {
    Tell(kCallback, kLuaCallback, list);
  };
  UT_CoroutineManager::Instance()->StartCast(
      _fetchSnapshots(_route(snapshotRequest), std::move(kIDs), true, deliver));
}

void LC_WorldManager::RequestWorldDataSnapLua(std::vector<uint64_t> kIDs, LuaFunction kLuaCallback) {
  RequestWorldDataListSnap(std::move(kIDs), nullptr, std::move(kLuaCallback));
}

engine::Task LC_WorldManager::_fetchSnapshots(std::string kRequest, std::vector<uint64_t> kIDs,
                                              bool bWithCities, delegate_RecvWorldDataListSnap kDeliver) {
  const double start = Now();
  NW_NetworkManager::Instance()->NoteRequest();
  const auto request = NW_NetworkManager::Instance()->SendMessageToGameServer_ImmediateWeb(
      kRequest, {NW_Param::Numbers("dataidlist", kIDs)});
  request->Send();
  co_await request;
  const auto response = request->Response();
  if (!request->Succeeded()) {
    engine::Log::Error("GetWorldEntry Snap Fail :" + (response ? response->message : "null"));
    NW_NetworkManager::Instance()->TellFailure();
    co_return;
  }
  NW_NetMonitor::Instance()->RecordAnswer(request->Address(), *request, start);
  const std::shared_ptr<NW_DataForm> form = NW_Helper::DecodeDataForm(*request);
  // The answer counts as read, so its news are taken whatever becomes of the request.
  engine::Guarded(*this, [&] { NW_NetworkManager::Instance()->UpdataLuaAssets(form); });
  if (bWithCities) _takeWarCityVersions(*form, false);
  if (const SnapshotList list = _takeSnapshots(*form, kIDs)) engine::Guarded(*this, [&] { kDeliver(list); });
  NW_HandlerManager::UpdateAssets(*form, nullptr);
}

// Without snapshots in the answer those that were asked for are forgotten, and the result is null.
LC_WorldManager::SnapshotList LC_WorldManager::_takeSnapshots(const NW_DataForm& kForm,
                                                              const std::vector<uint64_t>& kIDs) {
  const SnapshotList list = kForm.GetProtocolBuff<ST_WorldDataEntryList_PB>("datasnap");
  if (!list) {
    for (const uint64_t id : kIDs) m_kWorldEntrySnapMap.Remove(id);
    return nullptr;
  }
  for (const Snapshot& snapshot : list->dataList)
    if (const std::optional<uint64_t> id = SnapshotID(*snapshot))
      if (WorldEntrySnape* known = m_kWorldEntrySnapMap.Find(*id)) known->m_kData = snapshot;
  return list;
}

LC_WorldManager::Snapshot LC_WorldManager::GetWorldDataSnap(uint64_t ulID) const {
  const WorldEntrySnape* known = m_kWorldEntrySnapMap.Find(ulID);
  return known ? known->m_kData : nullptr;
}

std::string LC_WorldManager::GetWorldDataSnapLua(uint64_t ulID) const {
  return BytesOf(GetWorldDataSnap(ulID));
}

// ---------------------------------------------------------------- answers that the caller hands over

void LC_WorldManager::SendMsgToServer(std::vector<uint64_t> kIDs, delegate_RecvWorldDataListSnap kCallback,
                                      LuaFunction kLuaCallback) {
  NW_Request::SendIdLast(_route(snapshotRequest), {NW_Param::Numbers("dataidlist", kIDs)},
                         engine::Bind<&LC_WorldManager::SendMsgToServerCallback>(this));
  m_kTempMapList = std::move(kIDs);
  AddDelegate(std::move(kCallback));
  AddLuaDelegate(std::move(kLuaCallback));
}

void LC_WorldManager::SendMsgToServer2(std::vector<uint64_t> kIDs, delegate_RecvWorldDataSnap kCallback,
                                       LuaFunction kLuaCallback) {
  NW_Request::SendIdLast(snapshotRequest, {NW_Param::Numbers("dataidlist", kIDs)},
                         engine::Bind<&LC_WorldManager::SendMsgToServerCallback2>(this));
  m_kTempMapList2 = std::move(kIDs);
  AddDelegate2(std::move(kCallback));
  AddLuaDelegate2(std::move(kLuaCallback));
}

bool LC_WorldManager::ParseResponData(const NW_DataForm& kForm) {
  const SnapshotList list = kForm.HaveKey("datasnap") ? _takeSnapshots(kForm, m_kTempMapList) : nullptr;
  if (list) Tell(std::exchange(m_kDelegate, nullptr), std::exchange(m_kLuaDelegate, {}), list);
  return bool(list);
}

bool LC_WorldManager::ParseResponData2(const NW_DataForm& kForm) {
  const SnapshotList list = kForm.HaveKey("datasnap") ? _takeSnapshots(kForm, m_kTempMapList2) : nullptr;
  if (!list) return false;
  const delegate_RecvWorldDataSnap callback = std::exchange(m_kDelegate2, nullptr);
  const LuaFunction luaCallback = std::exchange(m_kLuaDelegate2, {});
  if (!list->dataList.empty()) Tell(callback, luaCallback, list->dataList.front());
  return true;
}

// Each calls a copy, since a callback may replace itself.
void LC_WorldManager::ExeDelegate(SnapshotList kList) const {
  Tell(delegate_RecvWorldDataListSnap(m_kDelegate), {}, kList);
}

void LC_WorldManager::ExeDelegate2(Snapshot kSnapshot) const {
  Tell(delegate_RecvWorldDataSnap(m_kDelegate2), {}, kSnapshot);
}

void LC_WorldManager::ExeLuaDelegate(const engine::Value::List& kArguments) const {
  if (const LuaFunction callback = m_kLuaDelegate) callback.Reference()->Call(kArguments);
}

void LC_WorldManager::ExeLuaDelegate2(const std::string& kBytes) const {
  if (const LuaFunction callback = m_kLuaDelegate2) callback(kBytes);
}
