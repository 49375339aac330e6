#include "stores/LC_UserInfoManager.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "net/NW_Request.h"
#include "world/data/LC_WorldManager.h"

LC_UserInfoManager::Info LC_UserInfoManager::Find(uint64_t userId) const {
  const Info* known = m_kUserInfoMap.Find(userId);
  return known ? *known : nullptr;
}

void LC_UserInfoManager::KeepFresh(uint64_t userId) {
  constexpr float toGather = 0.6f, pause = 5;  // seconds
  const double now = engine::Clock::Real();
  if (m_kSeenUsers.empty()) m_fNextRefreshTime = std::max(m_fNextRefreshTime, now + toGather);
  if (std::ranges::find(m_kSeenUsers, userId) == m_kSeenUsers.end()) m_kSeenUsers.push_back(userId);
  if (now < m_fNextRefreshTime) return;
  m_fNextRefreshTime = now + pause;
  _ask(std::exchange(m_kSeenUsers, {}), {});
}

void LC_UserInfoManager::RequestUserInfo(uint64_t userId, bool bForceFlush, delegate_GetUserInfo callback,
                                         engine::LuaFunction luaFunction) {
  const Info* known = bForceFlush ? nullptr : m_kUserInfoMap.Find(userId);
  if (!known) return ForceRequestUserInfo(userId, bForceFlush, std::move(callback), std::move(luaFunction));
  const Info info = *known;
  callback(info);
  luaFunction(info);
}

void LC_UserInfoManager::ForceRequestUserInfo(uint64_t userId, bool /*bForceFlush*/,
                                              delegate_GetUserInfo callback,
                                              engine::LuaFunction luaFunction) {
  const uint64_t number = m_nMessageIndex++;
  AddDelegate(userId, number, std::move(callback));
  AddLuaDelegate(userId, number, std::move(luaFunction));
  _ask({userId}, {NW_Param::ULong("user_info_message_key", number)});
}

void LC_UserInfoManager::_ask(std::vector<uint64_t> ids, NW_Params params) {
  const LC_WorldManager& world = *LC_WorldManager::Instance();
  params.insert(params.begin(), NW_Param::Numbers("targetuidlist", std::move(ids)));
  NW_Request::SendIdLast(world.IsInMyServer() ? "getuserlistsimpleinfo"
                                              : world.GetSelectedSeverUrl() + "guestgetuserlistsimpleinfo",
                         params, engine::Bind<&LC_UserInfoManager::SendMsgToServerCallback>(this));
}

bool LC_UserInfoManager::ParseResponData(const NW_DataForm& form, const NW_DataForm* kRequestCache) {
  if (!form.HaveKey("usersimplelist")) return false;
  const auto list = form.GetProtocolBuff<Protocol::ST_CharSimpleInfoList>("usersimplelist");
  if (!list) return false;
  const bool isAnswer = kRequestCache && kRequestCache->HaveKey("user_info_message_key");
  const uint64_t number = isAnswer ? kRequestCache->GetUint64("user_info_message_key") : 0;
  for (const Info& info : list->simpleInfoList) {
    const Info known = Find(info->userId);
    m_kUserInfoMap.Set(info->userId, info);
    if (!known || GamePBSerializer::Encode(*known) != GamePBSerializer::Encode(*info))
      Changed.RaiseGuarded(info);
    if (isAnswer) {
      ExeDelegate(info->userId, number, info);
      ExeLuaDelegate(info->userId, number, info);
    } else {
      ExeDelegateAll(info->userId, info);
      ExeLuaDelegateAll(info->userId, info);
    }
  }
  return true;
}

void LC_UserInfoManager::UpdateSimpleInfo(const Protocol::ST_WorldCharSimpleList_PB& list) {
  for (const auto& info : list.dataList) m_kUserSimpleMap.Set(info->userID, info);
}

bool LC_UserInfoManager::GetSimpleUserInfo(uint64_t userId,
                                           std::shared_ptr<Protocol::ST_WorldCharSimple_PB>& info) const {
  const auto* known = m_kUserSimpleMap.Find(userId);
  info = known ? *known : nullptr;
  return known != nullptr;
}

// ---- Who waits. Callbacks and functions of scripts are kept alike.

namespace {

template <class W, class Function>
void Add(W& waiting, uint64_t userId, uint64_t number, Function function) {
  auto& ofUser = waiting[userId];
  ofUser.Set(number, {std::move(function), {}});
  ofUser.Find(number)->m_kRequest.Begin();
}

template <class W>
void Remove(W& waiting, uint64_t userId, uint64_t number) {
  if (auto* ofUser = waiting.Find(userId)) ofUser->Remove(number);
}

template <class Waiter>
void Call(const Waiter& waiter, const LC_UserInfoManager::Info& info) {
  if (waiter.m_kRequest) engine::Guarded(*LC_UserInfoManager::Instance(), [&] { waiter.m_kFunction(info); });
}

// Whoever is called waits no more, and may ask for the same player again.
template <class W>
void Tell(W& waiting, uint64_t userId, uint64_t number, const LC_UserInfoManager::Info& info) {
  auto* ofUser = waiting.Find(userId);
  auto* found = ofUser ? ofUser->Find(number) : nullptr;
  if (!found) return;
  const auto waiter = std::move(*found);
  ofUser->Remove(number);
  Call(waiter, info);
}

template <class W>
void TellAll(W& waiting, uint64_t userId, const LC_UserInfoManager::Info& info) {
  auto* ofUser = waiting.Find(userId);
  if (!ofUser) return;
  const auto waiters = std::move(*ofUser);
  waiting.Remove(userId);
  for (const auto& [number, waiter] : waiters) Call(waiter, info);
}

}  // namespace

void LC_UserInfoManager::AddDelegate(uint64_t userId, uint64_t number, delegate_GetUserInfo callback) {
  Add(m_kUserDelegateMap, userId, number, std::move(callback));
}
void LC_UserInfoManager::RemoveDelegate(uint64_t userId, uint64_t number) {
  Remove(m_kUserDelegateMap, userId, number);
}
void LC_UserInfoManager::RemoveDelegateAll(uint64_t userId) {
  m_kUserDelegateMap.Remove(userId);
}
void LC_UserInfoManager::ExeDelegate(uint64_t userId, uint64_t number, Info info) {
  Tell(m_kUserDelegateMap, userId, number, info);
}
void LC_UserInfoManager::ExeDelegateAll(uint64_t userId, Info info) {
  TellAll(m_kUserDelegateMap, userId, info);
}
void LC_UserInfoManager::AddLuaDelegate(uint64_t userId, uint64_t number, engine::LuaFunction function) {
  Add(m_kUserDelegateLuaMap, userId, number, std::move(function));
}
void LC_UserInfoManager::RemoveLuaDelegate(uint64_t userId, uint64_t number) {
  Remove(m_kUserDelegateLuaMap, userId, number);
}
void LC_UserInfoManager::RemoveLuaDelegateAll(uint64_t userId) {
  m_kUserDelegateLuaMap.Remove(userId);
}
void LC_UserInfoManager::ExeLuaDelegate(uint64_t userId, uint64_t number, Info info) {
  Tell(m_kUserDelegateLuaMap, userId, number, info);
}
void LC_UserInfoManager::ExeLuaDelegateAll(uint64_t userId, Info info) {
  TellAll(m_kUserDelegateLuaMap, userId, info);
}

void Describe(engine::Class<LC_UserInfoManager>& type) {
  using T = LC_UserInfoManager;
  type.Scriptable()
      .StaticProperty<&T::Instance>()
      .Method<&T::Init>()
      .Method<&T::RequestUserInfo>()
      .Method<&T::ForceRequestUserInfo>()
      .Method<&T::ParseResponData>()
      .AllowNil()
      .Method<&T::SendMsgToServerCallback>()
      .Method<&T::StopTask>()
      .Method<&T::UpdateSimpleInfo>()
      .Method<&T::GetSimpleUserInfo>()
      .Method<&T::AddDelegate>()
      .Method<&T::RemoveDelegate>()
      .Method<&T::RemoveDelegateAll>()
      .Method<&T::ExeDelegate>()
      .Method<&T::ExeDelegateAll>()
      .Method<&T::AddLuaDelegate>()
      .Method<&T::RemoveLuaDelegate>()
      .Method<&T::RemoveLuaDelegateAll>()
      .Method<&T::ExeLuaDelegate>()
      .Method<&T::ExeLuaDelegateAll>();
}
