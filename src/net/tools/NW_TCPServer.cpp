/*
 * Accepts TCP clients, reads from each in a chain of receives and reports what happens through
 * events. The listener made by Start calls HandleTcpClientAccepted, which records the client and
 * begins with ReceiveNext; HandleDataReceived then asks for the next bytes until empty ones tell
 * the end. A disconnect is reported only if the client is still in _clients, so closing from this
 * side is silent. The callbacks hold a plain pointer to the server, which is why the destructor
 * waits for them.
 */
#include "net/tools/NW_TCPServer.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

TCPClientState::TCPClientState(engine::TcpConnection::Ptr kTcpClient) : TcpClient(std::move(kTcpClient)) {
  if (!TcpClient) throw std::invalid_argument("tcpClient");
}

int NW_TCPServer::Event::Add(Handler handler) {
  const std::lock_guard guard(m_kLock);
  // Numbers start at 1 and aren't given out again after a Remove.
  m_kHandlers.emplace_back(++m_iLast, std::move(handler));
  return m_iLast;
}

void NW_TCPServer::Event::Remove(int number) {
  const std::lock_guard guard(m_kLock);
  std::erase_if(m_kHandlers, [number](const auto& each) { return each.first == number; });
}

void NW_TCPServer::Event::Raise(NW_TCPServer& server, Client state, std::string kMessage) {
  std::unique_lock guard(m_kLock);
  // The handlers run from a copy and without the lock, so they may add or remove handlers
  // themselves. One that is removed meanwhile can still be called this once.
  const auto handlers = m_kHandlers;
  guard.unlock();
  AsyncEventArgs arguments{std::move(kMessage), std::move(state)};
  // All handlers get the same arguments, so a later one sees what an earlier one changed.
  // IsHandled doesn't end the loop.
  for (const auto& [number, handler] : handlers) handler(server, arguments);
}

NW_TCPServer::~NW_TCPServer() {
  // Must come first: once the listener is gone, no connection can be added to the list below.
  Dispose();
  // _clients wouldn't do here, as closed clients have left it while their callbacks may still be
  // running.
  for (const auto& accepted : m_kAccepted)
    if (const auto connection = accepted.lock()) {
      connection->Close();
      connection->WaitForCallbacks();
    }
}

void NW_TCPServer::Start(int32_t iBacklog) {
  const std::lock_guard guard(m_kLock);
  // A second Start changes nothing, and neither does one after Dispose.
  if (m_bRunning || disposed) return;
  _listener = std::make_unique<engine::TcpListener>(
      m_kAddress, m_iPort, [this](const auto& connection) { HandleTcpClientAccepted(connection); }, iBacklog);
  // Set last, so the server doesn't count as running when the listener throws.
  m_bRunning = true;
}

void NW_TCPServer::Stop() {
  std::unique_lock guard(m_kLock);
  if (!m_bRunning) return;
  // Cleared before the clients are closed, so a connection accepted from now on is turned away in
  // HandleTcpClientAccepted.
  m_bRunning = false;
  CloseAllClient();
  const auto listener = std::move(_listener);
  guard.unlock();  // the listener waits for its callback, which may want the lock
}

void NW_TCPServer::Dispose() {
  Stop();
  const std::lock_guard guard(m_kLock);
  disposed = true;
}

bool NW_TCPServer::IsRunning() const {
  const std::lock_guard guard(m_kLock);
  return m_bRunning;
}
std::string NW_TCPServer::Address() const {
  const std::lock_guard guard(m_kLock);
  return _listener ? _listener->Address() : m_kAddress;
}
int32_t NW_TCPServer::Port() const {
  const std::lock_guard guard(m_kLock);
  // When the server was made with port 0, only the listener knows the real one.
  return _listener ? _listener->Port() : m_iPort;
}
int32_t NW_TCPServer::ClientCount() const {
  const std::lock_guard guard(m_kLock);
  return static_cast<int32_t>(_clients.size());
}

void NW_TCPServer::HandleTcpClientAccepted(const engine::TcpConnection::Ptr& connection) {
  const auto state = std::make_shared<TCPClientState>(connection);
  {
    const std::lock_guard guard(m_kLock);
    if (!m_bRunning) return connection->Close();
    // Drops connections that no longer exist, so the list doesn't grow with every client that ever
    // came.
    std::erase_if(m_kAccepted, [](const auto& each) { return each.expired(); });
    m_kAccepted.push_back(connection);
    _clients.push_back(state);
    // Raised before the first receive is asked for, so handlers learn of a client before its data.
    RaiseClientConnected(state);
  }
  ReceiveNext(state);
}

void NW_TCPServer::ReceiveNext(const Client& state) {
  state->TcpClient->Receive(
      static_cast<size_t>(std::max(state->TcpClient->ReceiveBufferSize(), 1)),
      [this, state](const auto&, const std::string& bytes) { HandleDataReceived(state, bytes); });
}

void NW_TCPServer::HandleDataReceived(const Client& state, const std::string& kBytes) {
  if (!kBytes.empty()) {
    // Replaced by each receive, so a handler must copy what it wants to keep. The next receive
    // starts only after the handlers have returned.
    state->MessageBuffer = kBytes;
    RaiseDataReceived(state);
    return ReceiveNext(state);
  }
  const std::lock_guard guard(m_kLock);
  // False when Close or CloseAllClient has already removed the client; then no event follows.
  if (!Forget(state)) return;
  state->Close();
  RaiseClientDisconnected(state, "连接断开");
}

bool NW_TCPServer::Forget(const Client& state) {
  return std::erase(_clients, state) > 0;
}

void NW_TCPServer::Send(const Client& state, std::string_view data) {
  if (!state) throw std::invalid_argument("client");
  RaisePrepareSend(state);
  Send(state->TcpClient, data);
}

void NW_TCPServer::Send(const engine::TcpConnection::Ptr& client, std::string_view data) {
  if (!IsRunning()) throw std::runtime_error("This TCP Scoket server has not been started.");
  if (!client) throw std::invalid_argument("client");
  // Refuses a view without a pointer, such as a default one; an empty literal passes.
  if (!data.data()) throw std::invalid_argument("data");
  if (client->Send(data)) RaiseCompletedSend(nullptr);
}

void NW_TCPServer::Close(const Client& state) {
  if (!state) return;
  const std::lock_guard guard(m_kLock);
  state->Close();
  Forget(state);
}

void NW_TCPServer::CloseAllClient() {
  const std::lock_guard guard(m_kLock);
  for (const Client& client : _clients) client->Close();
  _clients.clear();
}

void NW_TCPServer::RaiseClientConnected(Client state, std::string kMessage) {
  ClientConnected.Raise(*this, std::move(state), std::move(kMessage));
}
void NW_TCPServer::RaiseClientDisconnected(Client state, std::string kMessage) {
  ClientDisconnected.Raise(*this, std::move(state), std::move(kMessage));
}
void NW_TCPServer::RaiseDataReceived(Client state, std::string kMessage) {
  DataReceived.Raise(*this, std::move(state), std::move(kMessage));
}
void NW_TCPServer::RaisePrepareSend(Client state, std::string kMessage) {
  PrepareSend.Raise(*this, std::move(state), std::move(kMessage));
}
void NW_TCPServer::RaiseCompletedSend(Client state, std::string kMessage) {
  CompletedSend.Raise(*this, std::move(state), std::move(kMessage));
}
void NW_TCPServer::RaiseNetError(Client state, std::string kMessage) {
  NetError.Raise(*this, std::move(state), std::move(kMessage));
}
void NW_TCPServer::RaiseOtherException(Client state, std::string kMessage) {
  OtherException.Raise(*this, std::move(state), std::move(kMessage));
}
