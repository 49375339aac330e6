#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Scene.h"

class NW_Param_Base;

// Talks to the login and game servers.
class NW_NetworkManager : public engine::Behaviour {
 public:
  using Parameters = std::vector<std::shared_ptr<NW_Param_Base>>;

  static engine::Ref<NW_NetworkManager> Instance() { return engine::Single<NW_NetworkManager>(); }

  void SendMessageToGameServer(const std::string& name, Parameters parameters) {
    m_kWaiting.push_back({name, std::move(parameters)});
  }

  const std::string& LoginServerUrl() const { return m_kLoginServerUrl; }
  const std::string& GameServerUrl() const { return m_kGameServerUrl; }

 private:
  friend void Describe(engine::Class<NW_NetworkManager>& type);

  struct Request {
    std::string name;
    Parameters parameters;
  };
  std::deque<Request> m_kWaiting;
  std::string m_kLoginServerUrl, m_kGameServerUrl;
};
