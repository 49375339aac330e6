#pragma once

#include <memory>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "engine/lua/LuaTable.h"
#include "net/PendingRequest.h"
#include "protocol/Player.h"

class NW_DataForm;
class NW_Task;
struct NW_Params;

// What is known of other players. Who isn't known yet is asked for, and the answer goes to those who wait for
// it. Nobody changes what is handed out: it is shared.
class LC_UserInfoManager : public engine::Object {
 public:
  using Info = std::shared_ptr<Protocol::ST_CharSimpleInfo>;
  using delegate_GetUserInfo = engine::Callback<void(Info)>;

  static LC_UserInfoManager* Instance() { return engine::PerGame<LC_UserInfoManager>(); }

  // Forgets the players, but not who waits.
  void Init() { m_kUserInfoMap.Clear(); }

  // For those who show a player as long as he is seen: they call KeepFresh now and then, and he is asked for
  // again every few seconds, together with the others. Changed tells what is new.
  void KeepFresh(uint64_t userId);
  Info Find(uint64_t userId) const;  // null when he isn't known
  engine::Event<Info> Changed;

  // Calls at once when the player is known, unless told to ask the server. Both may be none.
  void RequestUserInfo(uint64_t userId, bool bForceFlush, delegate_GetUserInfo callback,
                       engine::LuaFunction luaFunction);
  void ForceRequestUserInfo(uint64_t userId, bool bForceFlush, delegate_GetUserInfo callback,
                            engine::LuaFunction luaFunction);
  // Tells those who wait for the answer to that request; all, when it isn't known what was sent.
  bool ParseResponData(const NW_DataForm& form, const NW_DataForm* kRequestCache);
  bool SendMsgToServerCallback(NW_Task*) { return true; }
  void StopTask() {}

  // ---- The lesser records that come with the world map
  void UpdateSimpleInfo(const Protocol::ST_WorldCharSimpleList_PB& list);
  bool GetSimpleUserInfo(uint64_t userId, std::shared_ptr<Protocol::ST_WorldCharSimple_PB>& info) const;

  // ---- Who waits for which player, by the number of the request
  void AddDelegate(uint64_t userId, uint64_t number, delegate_GetUserInfo callback);
  void RemoveDelegate(uint64_t userId, uint64_t number);
  void RemoveDelegateAll(uint64_t userId);
  void ExeDelegate(uint64_t userId, uint64_t number, Info info);
  void ExeDelegateAll(uint64_t userId, Info info);
  void AddLuaDelegate(uint64_t userId, uint64_t number, engine::LuaFunction function);
  void RemoveLuaDelegate(uint64_t userId, uint64_t number);
  void RemoveLuaDelegateAll(uint64_t userId);
  void ExeLuaDelegate(uint64_t userId, uint64_t number, Info info);
  void ExeLuaDelegateAll(uint64_t userId, Info info);

 private:
  friend void Describe(engine::Class<LC_UserInfoManager>& type);

  // Whoever gets no answer in time waits no more.
  template <class Function>
  struct Waiter {
    Function m_kFunction;
    PendingRequest m_kRequest;
  };
  template <class Function>
  using Waiting = engine::OrderedMap<uint64_t, engine::OrderedMap<uint64_t, Waiter<Function>>>;

  void _ask(std::vector<uint64_t> ids, NW_Params params);

  engine::OrderedMap<uint64_t, Info> m_kUserInfoMap;
  std::vector<uint64_t> m_kSeenUsers;  // since they were last asked for
  double m_fNextRefreshTime = 0;
  engine::OrderedMap<uint64_t, std::shared_ptr<Protocol::ST_WorldCharSimple_PB>> m_kUserSimpleMap;
  Waiting<delegate_GetUserInfo> m_kUserDelegateMap;
  Waiting<engine::LuaFunction> m_kUserDelegateLuaMap;
  uint64_t m_nMessageIndex = 0;  // of the next request
};
