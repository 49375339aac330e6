#pragma once

#include <memory>
#include <string>

#include "engine/core/Callback.h"
#include "engine/lua/LuaTable.h"
#include "engine/net/HttpForm.h"
#include "net/NW_DataForm.h"

// One request to the game server, from the moment it is queued until its answer was handled. It is used again
// for a later request then, so whoever is called with it has no use for it afterwards.
class NW_Task : public std::enable_shared_from_this<NW_Task> {
 public:
  using CallBack = engine::Callback<bool(NW_Task*)>;  // the result doesn't matter

  void ReUse();
  // Its answer was handled: a later request may take it.
  void Free();
  // One step of handling its answer. An error is logged, so that the others still follow.
  template <class F>
  void Handle(F step) const {
    try {
      step();
    } catch (const std::exception& error) {
      GS_GameLog::LogError("The answer of " + m_kNetAddress + " was not handled: " + error.what());
    }
  }
  void CopyTask(const NW_Task& other) { *this = other; }

  const std::shared_ptr<NW_DataForm>& kRequestCacheData() const { return m_kRequestCacheData; }
  // Also notes the time in it, as "request_timestamp".
  void SetkRequestCacheData(std::shared_ptr<NW_DataForm> form);

  std::shared_ptr<NW_DataForm> m_kResponseData = std::make_shared<NW_DataForm>();  // empty until it comes
  double m_fStartTime = 0;                                                         // when it was queued
  float m_fWaitTime = 0;
  CallBack m_callback;                // called before the stores change
  engine::LuaFunction m_luaCallbak;   // called after it, with the answer and what was sent
  engine::LuaFunction m_luaOnFailed;  // called instead when the exchange fails
  std::string m_kNetAddress;
  std::shared_ptr<engine::HttpForm> m_kPostForm;
  std::optional<std::string> m_kResponseError;
  bool m_bBlock = false;
  std::shared_ptr<NW_DataForm> m_kRequestCacheData;
  bool m_Taskuse = false;
};
void Describe(engine::Class<NW_Task>& type);
