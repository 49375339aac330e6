#pragma once

#include "net/transfer/NW_TCPSocket.h"

// Asks one question of a server and takes the beginning of the answer; the connection ends with it. Its owner
// calls Update() in each frame and looks whether the answer was reported.
class NW_TCPConnector final : public NW_TCPSocket {
 public:
  static constexpr int32_t RECEIVE_BUFFER_SIZE = 4096;

  ~NW_TCPConnector() { CloseSocket(); }

  // Returns at once. The callback runs on a socket thread, which is where the question is sent.
  void ConnectServer(std::string_view kIP, int32_t iPort, ConnectCallback connected);
  void Update();

 private:
  void _endReceive(const std::string& kBytes) override;

  bool ReceiveFlag = true;  // nothing was asked of the connection yet
};
