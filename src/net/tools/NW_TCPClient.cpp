/*
 * Keeps one connection reading: each result is stored, handed to the callback and followed by the
 * next receive while the state is still connected.
 */
#include "net/tools/NW_TCPClient.h"

void NW_TCPClient::ConnectServer(std::string_view kIP, int32_t iPort, ConnectCallback connected,
                                 ReceiveCallback received) {
  CloseSocket();  // whose callback is about to go
  m_kReceiveCallback = std::move(received);
  _connect(kIP, iPort, std::move(connected),
           {.sendBuffer = RECEIVE_BUFFER_SIZE, .receiveBuffer = RECEIVE_BUFFER_SIZE, .dontFragment = true});
}

void NW_TCPClient::_endReceive(const std::string& kBytes) {
  // Closed before the report, so a callback that asks for the state already finds the connection
  // ended.
  if (kBytes.empty()) CloseSocket();
  _postMessageCallback(kBytes);
  if (ConnectState() == CT_CONNECTED) _startReceiveMsg(RECEIVE_BUFFER_SIZE);
}

void NW_TCPClient::_postMessageCallback(const std::string& kBytes) {
  NW_TCPSocket::_postMessageCallback(kBytes);
  if (m_kReceiveCallback) m_kReceiveCallback(kBytes);
}
