/*
 * Makes a single receive for each connection: Update starts it once the state is connected, and
 * _endReceive closes the connection before reporting.
 */
#include "net/transfer/NW_TCPConnector.h"

void NW_TCPConnector::ConnectServer(std::string_view kIP, int32_t iPort, ConnectCallback connected) {
  _connect(kIP, iPort, std::move(connected), {.receiveBuffer = RECEIVE_BUFFER_SIZE});
  ReceiveFlag = true;
}

void NW_TCPConnector::Update() {
  if (ConnectState() != CT_CONNECTED || !ReceiveFlag) return;
  ReceiveFlag = false;
  _startReceiveMsg(RECEIVE_BUFFER_SIZE);
}

void NW_TCPConnector::_endReceive(const std::string& kBytes) {
  std::string answer = kBytes;
  // An answer of 10 bytes is filled up with zeros to 4096, while an empty one stays empty and
  // means that none came.
  if (!answer.empty()) answer.resize(RECEIVE_BUFFER_SIZE);  // users expect the whole buffer
  CloseSocket();
  _postMessageCallback(answer);
}
