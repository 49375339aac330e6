#include <gmock/gmock.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <asio.hpp>
#include <asio/ssl.hpp>
#include <memory>
#include <thread>

#include "engine/net/FtpUpload.h"
#include "engine/platform/Files.h"

namespace engine {
namespace {

using asio::ip::tcp;

// A certificate for this machine that vouches for itself, and its key, in a file.
std::string MakeCertificate() {
  const std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
  const std::unique_ptr<X509, void (*)(X509*)> certificate(X509_new(), X509_free);
  X509* x = certificate.get();
  X509_set_version(x, 2);
  ASN1_INTEGER_set(X509_get_serialNumber(x), 1);
  X509_gmtime_adj(X509_getm_notBefore(x), -60);
  X509_gmtime_adj(X509_getm_notAfter(x), 3600);
  X509_set_pubkey(x, key.get());
  X509_NAME_add_entry_by_txt(X509_get_subject_name(x), "CN", MBSTRING_ASC,
                             reinterpret_cast<const unsigned char*>("test"), -1, -1, 0);
  X509_set_issuer_name(x, X509_get_subject_name(x));
  X509_EXTENSION* address = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1");
  X509_add_ext(x, address, -1);
  X509_EXTENSION_free(address);
  X509_sign(x, key.get(), EVP_sha256());

  const std::string path = testing::TempDir() + "ftp-test.pem";
  const std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(path.c_str(), "w"), std::fclose);
  PEM_write_X509(file.get(), x);
  PEM_write_PrivateKey(file.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
  return path;
}

// Takes one file from a user whose password is "right".
struct FtpServer {
  explicit FtpServer(const std::string& certificate) {
    if (!certificate.empty()) {
      tls.use_certificate_file(certificate, asio::ssl::context::pem);
      tls.use_private_key_file(certificate, asio::ssl::context::pem);
    }
    thread = std::thread([this, encrypts = !certificate.empty()] { Serve(encrypts); });
  }
  ~FtpServer() {
    if (thread.joinable()) thread.join();
  }
  std::string Address() const { return "127.0.0.1:" + std::to_string(control.local_endpoint().port()); }

  void Serve(bool encrypts) {
    tcp::socket socket = control.accept();
    asio::write(socket, asio::buffer(std::string("220 ready\r\n")));
    while (Read(socket).starts_with("AUTH") && !encrypts)
      asio::write(socket, asio::buffer(std::string("502 unknown\r\n")));
    if (!encrypts) return;
    asio::write(socket, asio::buffer(std::string("234 go on\r\n")));
    asio::ssl::stream<tcp::socket&> client(socket, tls);
    client.handshake(asio::ssl::stream_base::server);
    const auto answer = [&](const std::string& text) { asio::write(client, asio::buffer(text + "\r\n")); };
    for (std::string line; !(line = Read(client)).empty();) {
      const std::string command = line.substr(0, 4);
      if (command == "USER") {
        answer("331 password?");
      } else if (command == "PASS") {
        answer(line == "PASS right" ? "230 welcome" : "530 refused");
      } else if (command == "EPSV") {
        answer("229 use (|||" + std::to_string(data.local_endpoint().port()) + "|)");
      } else if (command == "STOR") {
        answer("150 go on");
        asio::ssl::stream<tcp::socket> source(data.accept(), tls);
        source.handshake(asio::ssl::stream_base::server);
        asio::error_code end;
        asio::read(source, asio::dynamic_buffer(stored), end);
        answer("226 stored");
      } else {
        answer(command == "TYPE" || command == "PBSZ" || command == "PROT" ? "200 ok" : "502 unknown");
      }
    }
  }
  // The next line; empty at the end.
  std::string Read(auto& stream) {
    std::string line;
    asio::error_code end;
    asio::read_until(stream, asio::dynamic_buffer(line), "\r\n", end);
    if (end) return {};
    line.resize(line.size() - 2);
    commands += line + "\n";
    return line;
  }

  asio::io_context context;
  asio::ssl::context tls{asio::ssl::context::tls_server};
  tcp::acceptor control{context, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
  tcp::acceptor data{context, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
  std::string commands;
  std::string stored;
  std::thread thread;
};

TEST(FtpUpload, StoresAFileInBlocks) {
  const std::string file = testing::TempDir() + "upload.bin", certificate = MakeCertificate();
  const std::string bytes = std::string("\r\n\0", 3) + std::string(4997, 'x');
  Files::Write(file, bytes);
  FtpServer server(certificate);
  FtpTarget target{server.Address(), "logs/a b.bin", "me", "right", certificate};
  std::vector<float> shares;
  UploadByFtp(file, target, [&](float sent) { shares.push_back(sent); });
  server.thread.join();
  EXPECT_EQ(server.stored, bytes);
  EXPECT_THAT(server.commands, testing::HasSubstr("TYPE I\nSTOR logs/a b.bin\n"));
  EXPECT_THAT(shares, testing::ElementsAre(0, 2048 / 5000.0f, 4096 / 5000.0f));

  FtpServer refusing(certificate);
  target.server = refusing.Address();
  target.password = "wrong";
  EXPECT_THROW(UploadByFtp(file, target, nullptr), std::runtime_error);

  FtpServer plain("");
  target.server = plain.Address();
  EXPECT_THROW(UploadByFtp(file, target, nullptr), std::runtime_error);
  plain.thread.join();
  EXPECT_THAT(plain.commands, testing::Not(testing::HasSubstr("USER"))) << "nobody hears who it is";
}

}  // namespace
}  // namespace engine
