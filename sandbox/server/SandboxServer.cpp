#include "server/SandboxServer.h"

#include <httplib.h>

#include <atomic>
#include <cstdio>
#include <mutex>
#include <optional>
#include <regex>
#include <set>
#include <stdexcept>
#include <thread>

#include "server/ContentServer.h"

using HttpRequest = httplib::Request;
using httplib::Response;

// Newer versions of the library keep the files of a form apart.
template <class R>
static auto UploadedFile(const R& request) {
  if constexpr (requires { request.form; })
    return request.form.get_file("file");
  else
    return request.get_file_value("file");
}

struct SandboxServer::Listener {
  explicit Listener(const Options& chosen);
  ~Listener();

  void Serve(const HttpRequest& request, Response& response, const std::function<std::string()>& answer);

  const Options& options;
  std::optional<ContentServer> content;
  GameServer game;
  std::atomic<int> answers = 0;
  std::mutex mutex;              // over the next three
  std::set<std::string> toLose;  // paths
  Receiver receiver;
  Tamperer tamperer;
  httplib::Server server;
  int port = 0;
  std::thread thread;
};

// The connection breaks off.
static void Lose(Response& response) {
  response.set_content_provider(1, "application/octet-stream",
                                [](size_t, size_t, httplib::DataSink&) { return false; });
}

SandboxServer::Listener::Listener(const Options& chosen)
    : options(chosen), game(chosen.package, chosen.accounts) {
  if (!options.content.empty()) content.emplace(options.content);
  game.SetMaintenance(options.maintenance);
  game.SetTutorials(options.tutorials);

  server.Get("/content/(.+)", [this](const HttpRequest& request, Response& response) {
    const std::string* file = content ? content->Find(request.matches[1]) : nullptr;
    if (file)
      Serve(request, response, [&] { return *file; });
    else
      response.status = 404;
  });
  server.Post("/quicklogin", [this](const HttpRequest& request, Response& response) {
    Serve(request, response, [&] { return game.Login(request.params, request.get_header_value("Host")); });
  });
  server.Post("/", [this](const HttpRequest& request, Response&) {
    const auto file = UploadedFile(request);
    static const std::regex plainName("\\w[\\w.]*");
    if (std::regex_match(file.filename, plainName)) game.KeepUpload(file.filename, file.content);
  });
  server.Get("/uploads/([\\w.]+)", [this](const HttpRequest& request, Response& response) {
    response.set_content(game.Upload(request.matches[1]), "image/png");
  });
  server.Post("/(\\w+)", [this](const HttpRequest& request, Response& response) {
    std::unique_lock lock(mutex);
    const Receiver receive = receiver;
    lock.unlock();
    const Reception reception = receive ? receive(request.path) : Reception::Read;
    if (reception == Reception::Lost) return Lose(response);
    const bool isRefused = reception == Reception::Refused;
    Serve(request, response, [&] { return game.Play(request.matches[1], request.params, isRefused); });
  });

  server.set_keep_alive_max_count(1);  // so that no open connection delays the end
  // Two servers can't share a port.
  server.set_socket_options([](socket_t socket) {
    const int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  });
  static constexpr const char* host = "127.0.0.1";
  if (options.port == 0)
    port = server.bind_to_any_port(host);
  else if (server.bind_to_port(host, options.port))
    port = options.port;
  if (port <= 0) throw std::runtime_error("port " + std::to_string(options.port) + " is taken");
  thread = std::thread([this] { server.listen_after_bind(); });
  while (!server.is_running()) std::this_thread::yield();
}

SandboxServer::Listener::~Listener() {
  server.stop();
  thread.join();
}

void SandboxServer::Listener::Serve(const HttpRequest& request, Response& response,
                                    const std::function<std::string()>& answer) {
  if (options.heard) options.heard(request.path, request.params);
  std::this_thread::sleep_for(std::chrono::milliseconds(options.lag));
  std::string bytes;
  try {
    bytes = answer();
  } catch (const std::exception& error) {  // the client only learns that it has failed
    std::fprintf(stderr, "varnmark-sandbox: %s: %s\n", request.path.c_str(), error.what());
    throw;
  }
  const int number = ++answers;
  if (options.corrupt && number % options.corrupt == 0) bytes[bytes.size() / 2] ^= 0x20;
  std::unique_lock lock(mutex);
  const bool isLost = toLose.erase(request.path) > 0 || (options.drop && number % options.drop == 0);
  const Tamperer tamper = tamperer;
  lock.unlock();
  if (isLost || (tamper && !tamper(request.path, bytes)))
    Lose(response);
  else
    response.set_content(bytes, "application/octet-stream");
}

SandboxServer::SandboxServer(Options options) : options_(std::move(options)) {}
SandboxServer::~SandboxServer() = default;

void SandboxServer::Start() {
  if (listener_) return;
  listener_ = std::make_unique<Listener>(options_);
  options_.port = listener_->port;
}
void SandboxServer::Stop() {
  listener_.reset();
}
int SandboxServer::Port() const {
  return options_.port;
}

GameServer& SandboxServer::Game() {
  if (!listener_) throw std::logic_error("the servers don't run");
  return listener_->game;
}

void SandboxServer::LoseNextAnswer(const std::string& path) {
  const std::lock_guard lock(listener_->mutex);
  listener_->toLose.insert(path);
}

void SandboxServer::SetReceiver(Receiver receiver) {
  const std::lock_guard lock(listener_->mutex);
  listener_->receiver = std::move(receiver);
}

void SandboxServer::SetTamperer(Tamperer tamperer) {
  const std::lock_guard lock(listener_->mutex);
  listener_->tamperer = std::move(tamperer);
}
