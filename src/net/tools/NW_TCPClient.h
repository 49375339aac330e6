#pragma once

#include "net/transfer/NW_TCPSocket.h"

// Stays connected and hands on whatever arrives, at once.
class NW_TCPClient final : public NW_TCPSocket {
 public:
  static constexpr int32_t RECEIVE_BUFFER_SIZE = 65536;
  // Gets nothing when the connection has ended, or could not be made.
  using ReceiveCallback = std::function<void(const std::string& kBytes)>;

  ~NW_TCPClient() { CloseSocket(); }

  // Returns at once. Both callbacks run on socket threads.
  void ConnectServer(std::string_view kIP, int32_t iPort, ConnectCallback connected,
                     ReceiveCallback received);

 private:
  void _connected() override { _startReceiveMsg(RECEIVE_BUFFER_SIZE); }
  void _endReceive(const std::string& kBytes) override;
  void _postMessageCallback(const std::string& kBytes) override;

  ReceiveCallback m_kReceiveCallback;
};
