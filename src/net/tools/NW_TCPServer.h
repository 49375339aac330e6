#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/net/Tcp.h"

// A client that is connected to a NW_TCPServer.
class TCPClientState {
 public:
  explicit TCPClientState(engine::TcpConnection::Ptr kTcpClient);  // not null
  void Close() const { TcpClient->Close(); }

  const engine::TcpConnection::Ptr TcpClient;
  std::string MessageBuffer;  // what it sent last
};

struct AsyncEventArgs {
  std::string _msg;
  std::shared_ptr<TCPClientState> _state;  // null when it is about no client
  bool IsHandled = false;
};

// Accepts connections and tells what happens to them, for developers' tools. Events come on socket threads,
// one at a time for each client; any thread may call it. Nothing in the client uses it.
class NW_TCPServer {
 public:
  using Client = std::shared_ptr<TCPClientState>;
  using Handler = std::function<void(NW_TCPServer&, AsyncEventArgs&)>;

  class Event {
   public:
    // The number is for Remove.
    int Add(Handler handler);
    void Remove(int number);

   private:
    friend class NW_TCPServer;
    void Raise(NW_TCPServer& server, Client state, std::string kMessage);

    std::mutex m_kLock;
    int m_iLast = 0;
    std::vector<std::pair<int, Handler>> m_kHandlers;
  };

  // Without an address it listens on all of this machine; port 0 takes any free one.
  explicit NW_TCPServer(int32_t iPort) : NW_TCPServer({}, iPort) {}
  NW_TCPServer(std::string kAddress, int32_t iPort) : m_kAddress(std::move(kAddress)), m_iPort(iPort) {}
  ~NW_TCPServer();

  // Throws std::system_error when the port can't be had.
  void Start(int32_t iBacklog = 128);
  // Closes all connections; no ClientDisconnected follows.
  void Stop();
  // Stops it for good.
  void Dispose();

  bool IsRunning() const;
  std::string Address() const;
  int32_t Port() const;
  int32_t ClientCount() const;
  // Of the texts that its users send. The server itself passes bytes.
  std::string Encoding = "UTF-8";

  // Returns when all bytes are with the system. Throws while the server isn't running, and without a client
  // or bytes.
  void Send(const Client& state, std::string_view data);
  void Send(const engine::TcpConnection::Ptr& client, std::string_view data);
  void Close(const Client& state);
  void CloseAllClient();

  Event ClientConnected, ClientDisconnected, DataReceived, PrepareSend, CompletedSend, NetError,
      OtherException;

  void RaiseClientConnected(Client state, std::string kMessage = {});
  void RaiseClientDisconnected(Client state, std::string kMessage = {});
  void RaiseDataReceived(Client state, std::string kMessage = {});
  void RaisePrepareSend(Client state, std::string kMessage = {});
  void RaiseCompletedSend(Client state, std::string kMessage = {});
  void RaiseNetError(Client state, std::string kMessage = {});
  void RaiseOtherException(Client state, std::string kMessage = {});

 private:
  void HandleTcpClientAccepted(const engine::TcpConnection::Ptr& connection);
  void HandleDataReceived(const Client& state, const std::string& kBytes);
  void ReceiveNext(const Client& state);
  bool Forget(const Client& state);

  const std::string m_kAddress;
  const int32_t m_iPort;

  // Over all that follows. Handlers run inside it and may call the server.
  mutable std::recursive_mutex m_kLock;
  bool m_bRunning = false;
  bool disposed = false;
  std::unique_ptr<engine::TcpListener> _listener;
  std::vector<Client> _clients;
  std::vector<std::weak_ptr<engine::TcpConnection>> m_kAccepted;  // whose callbacks may still run
};
