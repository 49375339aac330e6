#include "world/alliance/LC_LeagueInfoManager.h"

#include "app/GameMain.h"
#include "app/time/UT_TimeManager.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "net/NW_NetworkManager.h"
#include "net/NW_Request.h"
#include "net/PendingRequest.h"
#include "protocol/Alliance.h"
#include "protocol/Common.h"

static constexpr float freshFor = 300;  // seconds

static double Now() {
  return UT_TimeManager::Instance()->GetProcessTime();
}

std::optional<std::string> LC_LeagueInfoManager::DataEntry::GetLeagueSimpleInfoPBBuffer() const {
  return PB ? NW_Helper::SerializeProtocol(*PB) : std::nullopt;
}

void LC_LeagueInfoManager::Init() {
  isGettingLeagueInfoSet.clear();
  leagueSimpleInfoDataEntryCacheDic.clear();
  getLeagueSimpleInfoDataEntryCallbackDic.clear();
  getLeagueSimpleInfoDataEntryLuaCallbackDic.clear();
}

LC_LeagueInfoManager::Entry LC_LeagueInfoManager::_findFresh(uint64_t leagueID) const {
  const auto found = leagueSimpleInfoDataEntryCacheDic.find(leagueID);
  if (found == leagueSimpleInfoDataEntryCacheDic.end()) return nullptr;
  return Now() - found->second->m_fLastSyncTime <= freshFor ? found->second : nullptr;
}

void LC_LeagueInfoManager::GetLeagueSimpleInfoDataEntry(uint64_t leagueID, bool forceRefresh,
                                                        Listener callback, Listener luaCallback) {
  if (const Entry entry = _findFresh(leagueID);
      entry && !forceRefresh && !isGettingLeagueInfoSet.contains(leagueID)) {
    callback(entry);
    luaCallback(entry);
    return;
  }
  getLeagueSimpleInfoDataEntryCallbackDic[leagueID].Add(std::move(callback));
  getLeagueSimpleInfoDataEntryLuaCallbackDic[leagueID].Add(std::move(luaCallback));
  PreloadBulkLeagueSimpleInfoDataEntry({leagueID}, forceRefresh);
}

void LC_LeagueInfoManager::PreloadBulkLeagueSimpleInfoDataEntry(const std::vector<uint64_t>& leagueIDList,
                                                                bool forceRefresh) {
  if (NW_NetworkManager::Instance()->m_eContentState != NetState::NS_Normal) return;

  std::vector<uint64_t> wanted;
  for (const uint64_t id : leagueIDList) {
    if (isGettingLeagueInfoSet.contains(id) || (!forceRefresh && _findFresh(id))) continue;
    isGettingLeagueInfoSet[id] = Now();
    wanted.push_back(id);
  }
  if (wanted.empty()) return;

  const auto onAnswer = [this, wanted](NW_Task* task) {
    _onSimpleInfoGet(*task, wanted);
    return true;
  };
  NW_Request::Send("getLeagueSimpleInfoList", {NW_Param::Numbers("league_id_list", wanted)},
                   {this, onAnswer});
  engine::Tweens::Call(PendingRequest::patience,
                       {this, [this, wanted, time = Now()] { _askAgain(wanted, time); }});
}

// For those that the request of that time has brought no answer about: nobody tells of one that fails.
void LC_LeagueInfoManager::_askAgain(std::vector<uint64_t> asked, double time) {
  std::erase_if(asked, [&](uint64_t id) {
    const auto request = isGettingLeagueInfoSet.find(id);
    return request == isGettingLeagueInfoSet.end() || request->second != time;
  });
  for (const uint64_t id : asked) isGettingLeagueInfoSet.erase(id);
  PreloadBulkLeagueSimpleInfoDataEntry(asked, true);
}

void LC_LeagueInfoManager::_onSimpleInfoGet(const NW_Task& task, const std::vector<uint64_t>& asked) {
  // One that the answer leaves out stays there, or it would be asked for again and again.
  for (const uint64_t id : asked) isGettingLeagueInfoSet[id] = -1;

  const NW_DataForm& answer = *task.m_kResponseData;
  if (!answer.HaveKey("league_simple_info_list")) return;
  const auto list = answer.GetProtocolBuff<Protocol::ST_League_Simple_Info_List>("league_simple_info_list");
  if (!list) return;

  for (const auto& info : list->simpleInfoList) {
    const auto entry = std::make_shared<DataEntry>(DataEntry{info, Now()});
    isGettingLeagueInfoSet.erase(info->leagueID);
    leagueSimpleInfoDataEntryCacheDic[info->leagueID] = entry;
    // Taken out first: a listener may ask anew.
    const auto callbacks = getLeagueSimpleInfoDataEntryCallbackDic.extract(info->leagueID);
    const auto luaCallbacks = getLeagueSimpleInfoDataEntryLuaCallbackDic.extract(info->leagueID);
    if (callbacks) callbacks.mapped().RaiseGuarded(entry);
    if (luaCallbacks) luaCallbacks.mapped().RaiseGuarded(entry);
  }
}

void Describe(engine::Class<LC_LeagueInfoManager::DataEntry>& type) {
  using T = LC_LeagueInfoManager::DataEntry;
  type.Scriptable()
      .New<>()
      .Field<&T::PB>()
      .AllowNil()
      .Field<&T::m_fLastSyncTime>()
      .Method<&T::ReUse>()
      .Method<&T::GetLeagueSimpleInfoPBBuffer>();
}

void Describe(engine::Class<LC_LeagueInfoManager>& type) {
  using T = LC_LeagueInfoManager;
  type.Base<engine::Object>()
      .Scriptable()
      .StaticProperty<&T::Instance>()
      .Method<&T::Init>()
      .Method<&T::GetLeagueSimpleInfoDataEntry>()
      .Method<&T::PreloadBulkLeagueSimpleInfoDataEntry>();
}
