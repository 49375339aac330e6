/*
 * Runs TCP connections and listeners on one asio context that four threads share. Connect()
 * resolves a name and TryNext() works through its addresses, while an accepted socket arrives
 * connected. Pending operations hold a shared pointer to their connection or acceptor, which so
 * outlives its handler. Callbacks pass through a Gate, one at a time, and none begins once it is
 * closed. They are called with the socket's lock released, because they may call back into
 * functions that take it.
 */
#include "engine/net/Tcp.h"

#include <netinet/in.h>

#include <asio.hpp>
#include <atomic>
#include <exception>
#include <mutex>
#include <set>
#include <thread>
#include <utility>
#include <vector>

#include "engine/core/Log.h"

namespace engine {
namespace {

using asio::ip::tcp;

// The sockets' threads, started with the first socket. At the end of the program they cut what is still open,
// so that none of them waits for a peer.
class SocketThreads {
 public:
  static SocketThreads& Instance() {
    static SocketThreads& threads = *new SocketThreads;  // outlives every socket
    // Its destructor runs End() at program exit, while the leaked object stays usable for sockets
    // that are destroyed later.
    static const struct AtExit {
      ~AtExit() { threads.End(); }
    } atExit;
    return threads;
  }

  asio::io_context context;

  // A socket that connects after End() has gone through the set is cut here, or a write on it
  // could hold up the joining.
  void Add(tcp::socket* socket) {
    const std::lock_guard guard(lock_);
    open_.insert(socket);
    if (ending_) Cut(*socket);
  }
  void Remove(tcp::socket* socket) {
    const std::lock_guard guard(lock_);
    open_.erase(socket);
  }

 private:
  // The work guard keeps run() from returning while nothing is pending. The threads start in the
  // body, when the members declared after them are ready too.
  SocketThreads() : work_(context.get_executor()) {
    constexpr int count = 4;  // a callback may be busy sending
    for (int i = 0; i < count; ++i) threads_.emplace_back([this] { context.run(); });
  }
  void End() {
    // Running handlers finish, waiting ones are dropped. Cutting then frees a handler blocked in a
    // write. The lock is released before joining, because such a handler may still call Add() or
    // Remove().
    context.stop();
    {
      const std::lock_guard guard(lock_);
      ending_ = true;
      for (tcp::socket* socket : open_) Cut(*socket);
    }
    for (std::thread& thread : threads_) thread.join();
  }
  static void Cut(tcp::socket& socket) {
    asio::error_code ignored;
    socket.shutdown(tcp::socket::shutdown_both, ignored);
  }

  asio::executor_work_guard<asio::io_context::executor_type> work_;
  std::vector<std::thread> threads_;
  std::mutex lock_;
  std::set<tcp::socket*> open_;
  bool ending_ = false;
};

// Lets callbacks run until it is closed.
class Gate {
 public:
  // The check is made with the mutex held, so after Close() and Wait() no callback runs or begins.
  // A std::exception is logged here, as it would otherwise leave run() and end the program.
  template <class F, class... A>
  void Call(const F& callback, const A&... arguments) {
    const std::lock_guard guard(running_);
    if (closed_ || !callback) return;
    try {
      callback(arguments...);
    } catch (const std::exception& error) {
      Log::Write(Log::Kind::Exception, std::string("socket callback: ") + error.what());
    }
  }
  bool Close() { return !closed_.exchange(true); }
  bool Closed() const { return closed_; }
  void Wait() { const std::lock_guard guard(running_); }

 private:
  std::atomic<bool> closed_{false};
  std::recursive_mutex running_;  // a callback may close and wait
};

// Called between opening and connecting, since the receive buffer bears on the window scale agreed
// in the handshake. Refused options are ignored.
void Apply(const TcpConnection::Options& options, tcp::socket& socket) {
  asio::error_code ignored;
  if (options.sendBuffer > 0) socket.set_option(tcp::socket::send_buffer_size(options.sendBuffer), ignored);
  if (options.receiveBuffer > 0)
    socket.set_option(tcp::socket::receive_buffer_size(options.receiveBuffer), ignored);
  if (options.dontFragment) {
    using V4 = asio::detail::socket_option::integer<IPPROTO_IP, IP_MTU_DISCOVER>;
    using V6 = asio::detail::socket_option::integer<IPPROTO_IPV6, IPV6_MTU_DISCOVER>;
    socket.set_option(V4(IP_PMTUDISC_DO), ignored);
    socket.set_option(V6(IPV6_PMTUDISC_DO), ignored);
  }
}

}  // namespace

struct TcpConnection::Socket {
  const Options options;
  Gate gate;
  std::mutex lock;  // over all use of the socket but sending
  tcp::socket socket{SocketThreads::Instance().context};
  tcp::resolver resolver{SocketThreads::Instance().context};
  // Stays set after Close(): it tells the destructor that SocketThreads still lists the socket and
  // must forget it before it is destroyed.
  bool connected = false;
  // Target of the pending receive; a second Receive() would resize it under the first.
  std::vector<char> received;

  explicit Socket(const Options& chosen) : options(chosen) {}
  ~Socket() {
    if (connected) SocketThreads::Instance().Remove(&socket);
  }
  void SetConnected() {
    asio::error_code ignored;
    socket.native_non_blocking(true, ignored);  // now, as sending and receiving may begin at the same time
    connected = true;
    SocketThreads::Instance().Add(&socket);
  }
};

// The addresses of a name and the one to try next.
struct TcpConnection::Attempt {
  std::vector<tcp::endpoint> addresses;
  size_t next = 0;
  OnConnected connected;
};

TcpConnection::Ptr TcpConnection::Create(const Options& options) {
  return Ptr(new TcpConnection(options));
}
TcpConnection::TcpConnection(const Options& options) : socket_(std::make_unique<Socket>(options)) {}
TcpConnection::~TcpConnection() = default;

void TcpConnection::Connect(const std::string& host, int port, OnConnected connected) {
  auto attempt = std::make_shared<Attempt>();
  attempt->connected = std::move(connected);
  const std::lock_guard guard(socket_->lock);
  // A failed or cancelled lookup yields no entries, so TryNext() finds an empty list and reports
  // failure, or nothing if the gate is closed.
  socket_->resolver.async_resolve(host, std::to_string(port),
                                  [self = shared_from_this(), attempt](asio::error_code, const auto& found) {
                                    for (const auto& entry : found)
                                      attempt->addresses.push_back(entry.endpoint());
                                    self->TryNext(attempt);
                                  });
}

// A failed connect comes back here for the next address. If both of two addresses refuse, `next`
// goes from 0 to 1 to 2, and the third call reports false.
void TcpConnection::TryNext(std::shared_ptr<Attempt> attempt) {
  {
    const std::lock_guard guard(socket_->lock);
    tcp::socket& socket = socket_->socket;
    while (!socket_->gate.Closed() && attempt->next < attempt->addresses.size()) {
      const tcp::endpoint& address = attempt->addresses[attempt->next++];
      asio::error_code error;
      socket.close(error);
      if (socket.open(address.protocol(), error)) continue;
      Apply(socket_->options, socket);
      socket.async_connect(address, [self = shared_from_this(), attempt](asio::error_code failure) {
        if (failure) return self->TryNext(attempt);
        {
          // Close() takes the same lock, so it either finds the socket connected and shuts it
          // down, or closes it and this handler leaves it unregistered.
          const std::lock_guard inner(self->socket_->lock);
          if (!self->socket_->gate.Closed()) self->socket_->SetConnected();
        }
        self->socket_->gate.Call(attempt->connected, self, true);
      });
      return;
    }
  }
  socket_->gate.Call(attempt->connected, shared_from_this(), false);
}

void TcpConnection::Receive(size_t limit, OnReceived received) {
  const std::lock_guard guard(socket_->lock);
  socket_->received.resize(limit);
  socket_->socket.async_receive(
      asio::buffer(socket_->received),
      [self = shared_from_this(), received = std::move(received)](asio::error_code error, size_t count) {
        // A copy, since the callback may call Receive() again and resize the buffer. An error or
        // the peer's end gives an empty string.
        const std::string bytes(self->socket_->received.data(), error ? 0 : count);
        self->socket_->gate.Call(received, self, bytes);
      });
}

// The write runs without the lock, as it can block until the peer reads; holding it would keep
// Close() from interrupting the write.
bool TcpConnection::Send(std::string_view bytes) {
  {
    const std::lock_guard guard(socket_->lock);
    if (!socket_->connected || socket_->gate.Closed()) return false;
  }
  asio::error_code error;
  asio::write(socket_->socket, asio::buffer(bytes.data(), bytes.size()), error);
  return !error;
}

void TcpConnection::Close() {
  if (!socket_->gate.Close()) return;
  const std::lock_guard guard(socket_->lock);
  asio::error_code ignored;
  socket_->resolver.cancel();
  if (socket_->connected)
    socket_->socket.shutdown(tcp::socket::shutdown_both, ignored);  // a running Send still holds the socket
  else
    socket_->socket.close(ignored);
}

void TcpConnection::WaitForCallbacks() {
  socket_->gate.Wait();
}

int TcpConnection::ReceiveBufferSize() const {
  const std::lock_guard guard(socket_->lock);
  tcp::socket::receive_buffer_size size;
  asio::error_code ignored;
  socket_->socket.get_option(size, ignored);
  return size.value();
}

struct TcpListener::Acceptor : std::enable_shared_from_this<Acceptor> {
  Gate gate;
  std::mutex lock;
  tcp::acceptor acceptor{SocketThreads::Instance().context};
  OnAccepted accepted;

  // Keeps one accept pending, with its handler starting the next. Once the gate is closed, the
  // chain ends here.
  void AcceptNext() {
    const std::lock_guard guard(lock);
    if (gate.Closed()) return;
    auto connection = TcpConnection::Create({});
    tcp::socket& socket = connection->socket_->socket;
    acceptor.async_accept(socket, [self = shared_from_this(), connection](asio::error_code error) {
      if (!error) {
        // Needs no lock: until the callback runs, only this handler has the connection.
        connection->socket_->SetConnected();
        self->gate.Call(self->accepted, connection);
      }
      self->AcceptNext();
    });
  }
};

TcpListener::TcpListener(const std::string& address, int port, OnAccepted accepted, int backlog)
    : acceptor_(std::make_shared<Acceptor>()) {
  const auto at =
      address.empty() ? asio::ip::address(asio::ip::address_v4::any()) : asio::ip::make_address(address);
  const tcp::endpoint endpoint(at, static_cast<uint16_t>(port));
  tcp::acceptor& acceptor = acceptor_->acceptor;
  acceptor.open(endpoint.protocol());
  acceptor.set_option(tcp::acceptor::reuse_address(true));
  acceptor.bind(endpoint);
  acceptor.listen(backlog);
  // Set before the first accept, whose handler may run on a socket thread at once.
  acceptor_->accepted = std::move(accepted);
  acceptor_->AcceptNext();
}

TcpListener::~TcpListener() {
  acceptor_->gate.Close();
  {
    const std::lock_guard guard(acceptor_->lock);
    asio::error_code ignored;
    acceptor_->acceptor.close(ignored);
  }
  acceptor_->gate.Wait();
}

std::string TcpListener::Address() const {
  return acceptor_->acceptor.local_endpoint().address().to_string();
}
// Asks the socket, so a listener made with port 0 gives the port that the system chose.
int TcpListener::Port() const {
  return acceptor_->acceptor.local_endpoint().port();
}

}  // namespace engine
