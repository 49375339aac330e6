#include <gtest/gtest.h>

#include <atomic>
#include <future>
#include <mutex>

#include "engine/net/Tcp.h"
#include "support/WaitUntil.h"

namespace engine {
namespace {

using Ptr = TcpConnection::Ptr;

// A listener on loopback and one connection to it, both ends in hand.
struct Pair {
  std::promise<Ptr> accepted;
  TcpListener listener{"127.0.0.1", 0, [this](const Ptr& connection) { accepted.set_value(connection); }};
  Ptr near;
  Ptr far;

  explicit Pair(const TcpConnection::Options& options = {}) : near(TcpConnection::Create(options)) {
    std::promise<bool> connected;
    near->Connect("localhost", listener.Port(), [&](const Ptr& connection, bool success) {
      EXPECT_EQ(connection, near);
      connected.set_value(success);
    });
    EXPECT_TRUE(connected.get_future().get());
    far = accepted.get_future().get();
  }
};

// Receives chunk after chunk until the connection ends.
struct Receiver {
  std::mutex lock;
  std::string bytes;
  std::atomic<size_t> chunks{0};
  std::atomic<bool> ended{false};

  void Start(const Ptr& connection, size_t limit) {
    connection->Receive(limit, [this, limit](const Ptr& from, const std::string& chunk) {
      if (chunk.empty()) {
        ended = true;
        return;
      }
      EXPECT_LE(chunk.size(), limit);
      {
        const std::lock_guard guard(lock);
        bytes += chunk;
      }
      ++chunks;
      Start(from, limit);
    });
  }
};

TEST(Tcp, CarriesBytesBothWaysUntilAnEndCloses) {
  Pair pair({.sendBuffer = 65536, .receiveBuffer = 65536, .dontFragment = true});
  EXPECT_GE(pair.near->ReceiveBufferSize(), 65536);
  Receiver atFar, atNear;
  atFar.Start(pair.far, 4096);
  atNear.Start(pair.near, 65536);
  const std::string much(3'000'000, 'x');
  EXPECT_TRUE(pair.near->Send(much));
  EXPECT_TRUE(pair.far->Send("answer"));
  pair.near->Close();
  EXPECT_TRUE(WaitUntil([&] { return atFar.ended.load(); }));
  EXPECT_EQ(atFar.bytes.size(), much.size());
  EXPECT_FALSE(pair.near->Send("late"));
  pair.near->WaitForCallbacks();
  pair.far->Close();
  pair.far->WaitForCallbacks();
}

TEST(Tcp, ReportsAConnectionThatCannotBeMade) {
  const int freePort = TcpListener("127.0.0.1", 0, nullptr).Port();
  for (const auto& [host, port] : {std::pair("127.0.0.1", freePort), std::pair("name.invalid", 80)}) {
    std::promise<bool> connected;
    const Ptr connection = TcpConnection::Create({});
    EXPECT_FALSE(connection->Send("x"));
    connection->Connect(host, port, [&](const Ptr&, bool success) { connected.set_value(success); });
    EXPECT_FALSE(connected.get_future().get());
    EXPECT_FALSE(connection->Send("x"));
  }
  EXPECT_THROW(TcpListener("192.0.2.1", 0, nullptr), std::system_error);
}

TEST(Tcp, ClosingEndsASendThatNobodyReadsAndSilencesTheCallbacks) {
  Pair pair;
  pair.near->Receive(10, [](const Ptr&, const std::string&) { ADD_FAILURE() << "called after Close()"; });
  std::atomic<bool> sending{false};
  std::future<bool> sent = std::async(std::launch::async, [&] {
    sending = true;
    return pair.near->Send(std::string(50'000'000, 'x'));
  });
  EXPECT_TRUE(WaitUntil([&] { return sending.load(); }));
  pair.near->Close();
  EXPECT_FALSE(sent.get());
  pair.near->WaitForCallbacks();
}

TEST(Tcp, ACallbackMayCloseAndWait) {
  Pair pair;
  std::promise<std::string> received;
  pair.near->Receive(4096, [&](const Ptr& connection, const std::string& bytes) {
    connection->Close();
    connection->WaitForCallbacks();
    received.set_value(bytes);
  });
  pair.far->Send("200 OK");
  EXPECT_EQ(received.get_future().get(), "200 OK");
}

}  // namespace
}  // namespace engine
