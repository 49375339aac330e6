#include <gmock/gmock.h>

#include <mutex>

#include "net/tools/NW_TCPClient.h"
#include "net/tools/NW_TCPServer.h"
#include "net/transfer/NW_TCPConnector.h"
#include "support/WaitUntil.h"

namespace {

using testing::ElementsAre;
using Event = NW_TCPServer::Event;

// What a server of this machine tells.
struct TcpToolsTest : testing::Test {
  TcpToolsTest() {
    const auto note = [this](Event& event, const char* name) {
      event.Add([this, name](NW_TCPServer&, AsyncEventArgs& arguments) {
        const std::lock_guard guard(lock);
        events.push_back(name + arguments._msg);
        if (arguments._state) last = arguments._state;
      });
    };
    note(server.ClientConnected, "connected ");
    note(server.ClientDisconnected, "disconnected ");
    server.Start();
  }
  std::vector<std::string> Events() {
    const std::lock_guard guard(lock);
    return events;
  }
  // Answers whatever is sent.
  void Answer(const std::string& text) {
    server.DataReceived.Add(
        [text](NW_TCPServer& from, AsyncEventArgs& arguments) { from.Send(arguments._state, text); });
  }

  std::mutex lock;
  std::vector<std::string> events;
  NW_TCPServer::Client last;
  NW_TCPServer server{"127.0.0.1", 0};
};

// The answer, or nothing when there is none.
std::string Receive(NW_TCPConnector& connector) {
  EXPECT_TRUE(WaitUntil([&] {
    connector.Update();
    return connector.pro_ReceiveState();
  }));
  return connector.pro_ReceiveBuffer();
}

TEST_F(TcpToolsTest, ConnectorTakesOneAnswer) {
  Answer("0123456789");
  NW_TCPConnector connector;
  connector.ConnectServer("LOCALHOST", server.Port(), [&] { connector.Send("ask"); });
  EXPECT_EQ(Receive(connector), "0123456789" + std::string(4086, '\0'));
  EXPECT_EQ(connector.ConnectState(), NW_TCPConnector::CT_NONE);
  EXPECT_TRUE(WaitUntil([&] { return server.ClientCount() == 0; }));
}

TEST_F(TcpToolsTest, ConnectorTellsThatThereIsNoAnswer) {
  NW_TCPConnector connector;
  connector.Send("before it is connected");
  EXPECT_TRUE(connector.pro_ReceiveState());
  EXPECT_EQ(connector.pro_ReceiveBuffer(), "");

  server.ClientConnected.Add(
      [](NW_TCPServer& from, AsyncEventArgs& arguments) { from.Close(arguments._state); });
  connector.ConnectServer("127.0.0.1", server.Port(), nullptr);
  EXPECT_EQ(Receive(connector), "") << "the peer hangs up";

  const int port = server.Port();
  server.Stop();
  for (const char* host : {"127.0.0.1", "name.invalid"}) {
    connector.ConnectServer(host, port, nullptr);
    EXPECT_EQ(Receive(connector), "") << host;
    EXPECT_EQ(connector.ConnectState(), NW_TCPConnector::CT_NONE);
  }
}

TEST_F(TcpToolsTest, ConnectorConnectsEvenIfSomethingIsSentTooEarly) {
  std::atomic<bool> connected = false;
  NW_TCPConnector connector;
  connector.ConnectServer("127.0.0.1", server.Port(), [&] { connected = true; });
  connector.Send("ask");
  EXPECT_TRUE(WaitUntil([&] { return connected.load(); }));
}

TEST_F(TcpToolsTest, ConnectorForgetsItsFormerConnection) {
  Answer("new");
  NW_TCPConnector connector;
  connector.ConnectServer("127.0.0.1", server.Port(), nullptr);
  ASSERT_TRUE(WaitUntil([&] { return connector.ConnectState() == NW_TCPConnector::CT_CONNECTED; }));
  connector.Update();  // waits for an answer that never comes
  connector.ConnectServer("127.0.0.1", server.Port(), [&] { connector.Send("ask"); });
  EXPECT_THAT(Receive(connector), testing::StartsWith("new"));
}

TEST_F(TcpToolsTest, ClientHandsOnWhateverArrives) {
  std::string received;
  bool ended = false;
  NW_TCPClient client;
  client.ConnectServer("127.0.0.1", server.Port(), nullptr, [&](const std::string& bytes) {
    const std::lock_guard guard(lock);
    received += bytes;
    ended = bytes.empty();
  });
  const auto has = [&](size_t size) {
    const std::lock_guard guard(lock);
    return received.size() == size;
  };
  ASSERT_TRUE(WaitUntil([&] { return server.ClientCount() == 1 && !Events().empty(); }));
  server.Send(last, "one ");
  EXPECT_TRUE(WaitUntil([&] { return has(4); }));
  server.Send(last, std::string(200'000, 'x'));
  EXPECT_TRUE(WaitUntil([&] { return has(200'004); }));
  server.Stop();
  EXPECT_TRUE(WaitUntil([&] { return client.ConnectState() == NW_TCPClient::CT_NONE; }));
  client.CloseSocket();
  EXPECT_TRUE(ended);
}

TEST_F(TcpToolsTest, ServerCountsItsClients) {
  NW_TCPClient clients[3];
  for (NW_TCPClient& client : clients) {
    const int before = server.ClientCount();
    client.ConnectServer("127.0.0.1", server.Port(), nullptr, nullptr);
    ASSERT_TRUE(WaitUntil([&] { return server.ClientCount() == before + 1; }));
  }
  server.Close(last);
  EXPECT_EQ(server.ClientCount(), 2);
  EXPECT_TRUE(WaitUntil([&] { return clients[2].ConnectState() == NW_TCPClient::CT_NONE; }));
  EXPECT_EQ(server.ClientCount(), 2) << "it counts only once";

  clients[0].CloseSocket();
  EXPECT_TRUE(WaitUntil([&] { return Events().size() == 4; }));
  EXPECT_EQ(server.ClientCount(), 1);
  server.Stop();
  EXPECT_EQ(server.ClientCount(), 0);
  EXPECT_TRUE(WaitUntil([&] { return clients[1].ConnectState() == NW_TCPClient::CT_NONE; }));
  EXPECT_THAT(Events(), ElementsAre("connected ", "connected ", "connected ", "disconnected 连接断开"));
  EXPECT_THROW(server.Send(last, "late"), std::runtime_error);
}

}  // namespace
