#include <gmock/gmock.h>

#include <asio.hpp>
#include <thread>

#include "engine/net/FtpUpload.h"
#include "engine/platform/Files.h"

namespace engine {
namespace {

using asio::ip::tcp;

// Takes one file from a user whose password is "right".
struct FtpServer {
  asio::io_context context;
  tcp::acceptor control{context, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
  tcp::acceptor data{context, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
  std::string commands;
  std::string stored;
  std::thread thread{[this] { Serve(); }};

  ~FtpServer() {
    if (thread.joinable()) thread.join();
  }

  void Serve() {
    tcp::iostream client(control.accept());
    client << "220 ready\r\n" << std::flush;
    for (std::string line; std::getline(client, line);) {
      line.pop_back();
      commands += line + "\n";
      const std::string command = line.substr(0, 4);
      if (command == "USER")
        client << "331 password?\r\n";
      else if (command == "PASS")
        client << (line == "PASS right" ? "230 welcome\r\n" : "530 refused\r\n");
      else if (command == "EPSV")
        client << "229 use (|||" << data.local_endpoint().port() << "|)\r\n";
      else if (command == "STOR")
        Store(client);
      else
        client << (command == "TYPE" ? "200 ok\r\n" : "502 unknown\r\n");
      client << std::flush;
    }
  }
  void Store(tcp::iostream& client) {
    client << "150 go on\r\n" << std::flush;
    tcp::socket source = data.accept();
    asio::error_code end;
    asio::read(source, asio::dynamic_buffer(stored), end);
    client << "226 stored\r\n";
  }
};

TEST(FtpUpload, StoresAFileInBlocks) {
  const std::string file = testing::TempDir() + "upload.bin";
  const std::string bytes = std::string("\r\n\0", 3) + std::string(4997, 'x');
  Files::Write(file, bytes);
  FtpServer server;
  FtpTarget target{"127.0.0.1:" + std::to_string(server.control.local_endpoint().port()), "logs/a b.bin",
                   "me", "right"};
  std::vector<float> shares;
  UploadByFtp(file, target, [&](float sent) { shares.push_back(sent); });
  server.thread.join();
  EXPECT_EQ(server.stored, bytes);
  EXPECT_THAT(server.commands, testing::HasSubstr("TYPE I\nSTOR logs/a b.bin\n"));
  EXPECT_THAT(shares, testing::ElementsAre(0, 2048 / 5000.0f, 4096 / 5000.0f));

  FtpServer refusing;
  target.server = "127.0.0.1:" + std::to_string(refusing.control.local_endpoint().port());
  target.password = "wrong";
  EXPECT_THROW(UploadByFtp(file, target, nullptr), std::runtime_error);
}

}  // namespace
}  // namespace engine
