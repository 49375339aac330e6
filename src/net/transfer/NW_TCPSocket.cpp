/*
 * Holds one TCP connection and the last report about it. _connect replaces the former connection,
 * and its callback either marks the new one as connected or reports empty bytes. Reports are kept
 * under m_kReportLock, so an owner on another thread can poll for them.
 */
#include "net/transfer/NW_TCPSocket.h"

#include <utility>

#include "engine/codecs/Text.h"

void NW_TCPSocket::Init() {
  CloseSocket();
  ResetReceiveState();
  m_kSocket.reset();
  m_kConnectCallback = nullptr;
  m_kIP.clear();
  m_iPort = 0;
}

void NW_TCPSocket::_connect(std::string_view kIP, int32_t iPort, ConnectCallback connected,
                            const engine::TcpConnection::Options& options) {
  // Waits for the old callbacks, which use the members that are changed below.
  CloseSocket();
  ResetReceiveState();
  m_kIP = engine::LowerCase(kIP);
  m_iPort = iPort;
  m_kConnectCallback = std::move(connected);
  m_eCurConnectType = CT_CONNECTING;
  m_kSocket = engine::TcpConnection::Create(options);
  m_kSocket->Connect(m_kIP, m_iPort, [this](const auto&, bool success) {
    if (!success) {
      CloseSocket();
      return _postMessageCallback({});
    }
    m_eCurConnectType = CT_CONNECTED;
    // Runs before _connected, so a question can be sent before a derived class starts to receive.
    if (m_kConnectCallback) m_kConnectCallback();
    _connected();
  });
}

void NW_TCPSocket::Send(std::string_view kBytes) {
  // An earlier answer must not be taken for the answer to these bytes.
  ResetReceiveState();
  if (m_eCurConnectType == CT_CONNECTED) {
    if (!kBytes.empty() && m_kSocket->Send(kBytes)) return;
    CloseSocket();
  }
  _postMessageCallback({});
}

void NW_TCPSocket::_startReceiveMsg(size_t limit) {
  m_kSocket->Receive(limit, [this](const auto&, const std::string& bytes) { _endReceive(bytes); });
}

void NW_TCPSocket::CloseSocket() {
  if (m_kSocket) {
    m_kSocket->Close();
    m_kSocket->WaitForCallbacks();
  }
  // Set after the wait, because a callback that was still running could have set CT_CONNECTED.
  m_eCurConnectType = CT_NONE;
}

void NW_TCPSocket::_postMessageCallback(const std::string& kBytes) {
  const std::lock_guard guard(m_kReportLock);
  m_kReceiveBuffer = kBytes;
  m_bReceivedState = true;
}

bool NW_TCPSocket::pro_ReceiveState() const {
  const std::lock_guard guard(m_kReportLock);
  return m_bReceivedState;
}

std::string NW_TCPSocket::pro_ReceiveBuffer() const {
  const std::lock_guard guard(m_kReportLock);
  return m_kReceiveBuffer;
}

void NW_TCPSocket::ResetReceiveState() {
  const std::lock_guard guard(m_kReportLock);
  m_bReceivedState = false;
  m_kReceiveBuffer.clear();
}
