#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/scene/Scene.h"
#include "launcher/config/GS_ClientConfigManager.h"

class NW_Param_Base;
class NW_Task;

// Talks to the login and game servers.
class NW_NetworkManager : public engine::Behaviour {
 public:
  using Parameters = std::vector<std::shared_ptr<NW_Param_Base>>;

  static engine::Ref<NW_NetworkManager> Instance() { return engine::Single<NW_NetworkManager>(); }

  void Init() {}

  void SendMessageToGameServer(const std::string& name, Parameters parameters) {
    SendMessageToGameServerWithCallback(name, {}, std::move(parameters));
  }
  // The callback gets the task with the answer, before anybody else handles it.
  void SendMessageToGameServerWithCallback(const std::string& name, engine::Callback<bool(NW_Task*)> callback,
                                           Parameters parameters) {
    m_kWaiting.push_back({name, std::move(callback), std::move(parameters)});
  }

  std::string LoginServerUrl() const { return GS_ClientConfigManager::Instance()->pro_LoginServerURL(); }
  std::string GameServerUrl() const { return GS_ClientConfigManager::Instance()->pro_GameServerURL(); }

  // By the requests' addresses: how many were sent, and after how many milliseconds they were answered.
  engine::OrderedMap<std::string, int32_t> m_kInterfaceCallCount;
  engine::OrderedMap<std::string, std::vector<int32_t>> m_kInterfaceLatency;
  void ClearInterfaceLatency(const std::string& urlKey) {
    if (std::vector<int32_t>* times = m_kInterfaceLatency.Find(urlKey)) times->clear();
  }

  // From the game server; empty before a login.
  const std::string& SessionKey() const { return m_kSessionKey; }
  void SetSessionKey(std::string key) { m_kSessionKey = std::move(key); }

 private:
  friend void Describe(engine::Class<NW_NetworkManager>& type);

  struct Request {
    std::string name;
    engine::Callback<bool(NW_Task*)> callback;
    Parameters parameters;
  };
  std::deque<Request> m_kWaiting;
  std::string m_kSessionKey;
};
