#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

// One TCP connection. Its callbacks run on the socket threads and carry the connection, so that a late one
// can be told from those of the present connection. All functions may be called from any thread and from
// callbacks.
class TcpConnection : public std::enable_shared_from_this<TcpConnection> {
 public:
  using Ptr = std::shared_ptr<TcpConnection>;
  struct Options {
    int sendBuffer = 0;  // bytes; 0 leaves the size to the system
    int receiveBuffer = 0;
    bool dontFragment = false;
  };
  using OnConnected = std::function<void(const Ptr& connection, bool success)>;
  using OnReceived = std::function<void(const Ptr& connection, const std::string& bytes)>;

  static Ptr Create(const Options& options);
  ~TcpConnection();

  // Resolves the name and tries its addresses in order; returns at once.
  void Connect(const std::string& host, int port, OnConnected connected);

  // Hands over the next bytes that arrive, at most so many; none when the connection has ended or failed.
  // One at a time; until then it keeps the connection alive.
  void Receive(size_t limit, OnReceived received);

  // Returns when all bytes are with the system, or false when the connection ends before.
  bool Send(std::string_view bytes);

  // Ends the connection, a running Send included. No callback begins after this.
  void Close();
  // Returns when no callback runs any more. After Close(), whatever the callbacks use may then go.
  void WaitForCallbacks();

  int ReceiveBufferSize() const;

 private:
  friend class TcpListener;
  struct Socket;
  struct Attempt;

  explicit TcpConnection(const Options& options);
  void TryNext(std::shared_ptr<Attempt> attempt);

  const std::unique_ptr<Socket> socket_;
};

// Accepts connections. The destructor waits for running callbacks.
class TcpListener {
 public:
  using OnAccepted = std::function<void(const TcpConnection::Ptr& connection)>;

  // Without an address it listens on all local ones; port 0 takes any free one. Throws std::system_error when
  // the port can't be had.
  TcpListener(const std::string& address, int port, OnAccepted accepted, int backlog = 128);
  ~TcpListener();

  std::string Address() const;
  int Port() const;

 private:
  struct Acceptor;
  const std::shared_ptr<Acceptor> acceptor_;
};

}  // namespace engine
