#include <gtest/gtest.h>

#include <cstdlib>
#include <future>

#include "engine/net/HttpRequest.h"
#include "engine/net/Tcp.h"
#include "support/LoopbackServer.h"

namespace engine {
namespace {

[[noreturn]] void ExitWhileAllIsBusy() {
  static LoopbackServer server;
  server.On("/", LoopbackServer::Answer::Silence());
  HttpRequest::Get(server.Address("/"))->Send();
  server.WaitForRequests(1);

  static TcpConnection::Ptr unread;
  static TcpListener listener("127.0.0.1", 0, [](const TcpConnection::Ptr& accepted) { unread = accepted; });
  std::promise<void> sending;
  TcpConnection::Create({})->Connect("127.0.0.1", listener.Port(),
                                     [&](const TcpConnection::Ptr& connection, bool) {
                                       sending.set_value();
                                       connection->Send(std::string(50'000'000, 'x'));
                                     });
  sending.get_future().get();
  std::exit(0);
}

TEST(Exit, WaitsForNoServerAndNoPeer) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  const auto start = std::chrono::steady_clock::now();
  EXPECT_EXIT(ExitWhileAllIsBusy(), testing::ExitedWithCode(0), "");
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10));
}

}  // namespace
}  // namespace engine
