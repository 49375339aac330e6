#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <mutex>
#include <string>
#include <string_view>

#include "engine/net/Tcp.h"

// What NW_TCPConnector and NW_TCPClient have in common: one connection at a time, and what arrived last. Its
// owner connects and closes; news of the connection come on socket threads.
class NW_TCPSocket {
 public:
  enum ConnectType : int32_t { CT_NONE = 0, CT_CONNECTING = 1, CT_CONNECTED = 2 };
  using ConnectCallback = std::function<void()>;

  NW_TCPSocket(const NW_TCPSocket&) = delete;

  // Resets it to its initial state.
  void Init();
  // Returns when all bytes are with the system. When they can't be sent, "no answer" is reported.
  void Send(std::string_view kBytes);
  // Once it returns, no callback runs any more but the one that it is called from.
  void CloseSocket();

  ConnectType ConnectState() const { return m_eCurConnectType; }
  // Whether an answer was reported, or that none will come: then the bytes are empty.
  bool pro_ReceiveState() const;
  std::string pro_ReceiveBuffer() const;
  void ResetReceiveState();

 protected:
  NW_TCPSocket() = default;
  ~NW_TCPSocket() = default;  // those who derive from it close it before they go

  // Closes any former connection first.
  void _connect(std::string_view kIP, int32_t iPort, ConnectCallback connected,
                const engine::TcpConnection::Options& options);
  void _startReceiveMsg(size_t limit);

  virtual void _connected() {}
  virtual void _endReceive(const std::string& kBytes) = 0;  // empty at the end of the connection
  virtual void _postMessageCallback(const std::string& kBytes);

 private:
  std::string m_kIP;
  int32_t m_iPort = 0;
  engine::TcpConnection::Ptr m_kSocket;  // the last one, even when it is closed
  ConnectCallback m_kConnectCallback;
  std::atomic<ConnectType> m_eCurConnectType{CT_NONE};

  mutable std::mutex m_kReportLock;
  bool m_bReceivedState = false;
  std::string m_kReceiveBuffer;
};
