#pragma once

#include <deque>
#include <memory>
#include <mutex>
#include <string>

#include "engine/scene/Behaviour.h"
#include "net/tools/NW_TCPClient.h"

// For developers: shows new shaders and materials in the running game. A program on the developer's machine
// sends them in bundles; each takes the place of what has its name. Put it on an object of the scene.
class DynamicDeviceClient : public engine::Behaviour {
 public:
  // To the machine at serverIp; ends the present connection.
  void ConnectServer();
  // What arrives are packages, each after its length of four bytes, the lowest first. Runs on a socket
  // thread.
  void OnReceive(const std::string& kBytes);
  // Shows what the last package holds.
  void ReloadUpdate();

  std::string serverIp;
  int32_t m_iPort = 9999;
  std::string Status() const;

 private:
  friend void Describe(engine::Class<DynamicDeviceClient>& type);

  void OnStep() override;
  void OnDisabled() override;

  // Moves whole packages out of what was received; false when it isn't what was agreed on.
  bool _takePackages();

  static constexpr int32_t m_iLargestPackage = 256 << 20;

  mutable std::mutex m_kLock;  // over these three
  std::string str = "server say:";
  std::string receivedData;
  std::deque<std::string> m_kPackages;

  std::unique_ptr<NW_TCPClient> client;
};
