#include "support/LoopbackServer.h"

#include <strings.h>

#include <asio.hpp>
#include <chrono>
#include <condition_variable>
#include <list>
#include <map>
#include <mutex>
#include <thread>

using asio::ip::tcp;

namespace {

std::string Decode(std::string_view text) {
  std::string decoded;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '%' && i + 2 < text.size()) {
      decoded += static_cast<char>(std::stoi(std::string(text.substr(i + 1, 2)), nullptr, 16));
      i += 2;
    } else {
      decoded += text[i];
    }
  }
  return decoded;
}

// Takes the text up to the separator, which goes too.
std::string Cut(std::string& text, std::string_view separator) {
  const size_t end = text.find(separator);
  std::string part = text.substr(0, end);
  text.erase(0, end == text.npos ? end : end + separator.size());
  return part;
}

// None when the client has hung up.
std::optional<LoopbackServer::Request> Read(tcp::socket& socket, std::string& buffer) {
  asio::error_code error;
  const size_t head = asio::read_until(socket, asio::dynamic_buffer(buffer), "\r\n\r\n", error);
  if (error) return std::nullopt;
  LoopbackServer::Request request;
  std::string lines = buffer.substr(0, head);
  buffer.erase(0, head);
  request.method = Cut(lines, " ");
  request.path = Cut(lines, " ");
  Cut(lines, "\r\n");
  while (lines != "\r\n") {
    std::string line = Cut(lines, "\r\n");
    std::string name = Cut(line, ":");
    request.headers.emplace_back(std::move(name), line.substr(line.starts_with(' ') ? 1 : 0));
  }
  const std::string announced = request.Header("Content-Length");
  const size_t length = announced.empty() ? 0 : std::stoul(announced);
  if (length > buffer.size())
    asio::read(socket, asio::dynamic_buffer(buffer), asio::transfer_exactly(length - buffer.size()), error);
  if (error) return std::nullopt;
  request.body = buffer.substr(0, length);
  buffer.erase(0, length);
  return request;
}

std::string Write(const LoopbackServer::Answer& answer) {
  if (!answer.head) return answer.body;
  std::string text = "HTTP/1.1 " + std::to_string(answer.status) + " " + answer.message + "\r\n";
  for (const auto& [name, value] : answer.headers) text += name + ": " + value + "\r\n";
  text += "Content-Length: " + std::to_string(answer.announced.value_or(answer.body.size())) + "\r\n\r\n";
  return text + answer.body;
}

bool GoesTo(const LoopbackServer::Request& request, const std::string& path) {
  return path.empty() || request.path.substr(0, request.path.find('?')) == path;
}

}  // namespace

struct LoopbackServer::State {
  asio::io_context context;
  tcp::acceptor acceptor{context, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
  const int port = acceptor.local_endpoint().port();

  mutable std::mutex lock;  // over all that follows
  mutable std::condition_variable arrived;
  std::map<std::string, Handler> handlers;
  std::vector<Request> requests;
  std::list<tcp::socket> sockets;
  std::list<std::thread> threads;
  bool ending = false;

  void Accept() {
    for (;;) {
      tcp::socket socket(context);
      asio::error_code error;
      acceptor.accept(socket, error);
      const std::lock_guard guard(lock);
      if (ending || error) return;
      tcp::socket& kept = sockets.emplace_back(std::move(socket));
      threads.emplace_back([this, &kept] { Serve(kept); });
    }
  }

  void Serve(tcp::socket& socket) {
    std::string buffer;
    asio::error_code error;
    while (const std::optional<Request> request = Read(socket, buffer)) {
      const Answer answer = AnswerTo(*request);
      asio::write(socket, asio::buffer(Write(answer)), error);
      if (answer.silent) asio::read(socket, asio::dynamic_buffer(buffer), error);  // until someone hangs up
      if (error || !answer.head || answer.announced || request->Header("Connection") == "close") break;
    }
    socket.shutdown(tcp::socket::shutdown_both, error);
  }

  Answer AnswerTo(const Request& request) {
    Handler handler;
    {
      const std::lock_guard guard(lock);
      requests.push_back(request);
      const auto found = handlers.find(request.path.substr(0, request.path.find('?')));
      if (found != handlers.end()) handler = found->second;
    }
    arrived.notify_all();
    return handler ? handler(request) : Answer::Error(404, "Not Found");
  }

  std::vector<Request> RequestsTo(const std::string& path) const {
    std::vector<Request> found;
    for (const Request& request : requests)
      if (GoesTo(request, path)) found.push_back(request);
    return found;
  }
};

std::string LoopbackServer::Request::Header(const std::string& name) const {
  for (const auto& [each, value] : headers)
    if (strcasecmp(each.c_str(), name.c_str()) == 0) return value;
  return {};
}

std::optional<std::string> LoopbackServer::Request::Field(const std::string& name) const {
  std::string rest = body;
  while (!rest.empty()) {
    std::string field = Cut(rest, "&");
    if (Decode(Cut(field, "=")) == name) return Decode(field);
  }
  return std::nullopt;
}

LoopbackServer::LoopbackServer() : state_(std::make_unique<State>()) {
  state_->threads.emplace_back([this] { state_->Accept(); });
}

LoopbackServer::~LoopbackServer() {
  asio::error_code ignored;
  {
    const std::lock_guard guard(state_->lock);
    state_->ending = true;
    for (tcp::socket& socket : state_->sockets) socket.shutdown(tcp::socket::shutdown_both, ignored);
  }
  tcp::socket waker(state_->context);
  waker.connect(state_->acceptor.local_endpoint(), ignored);
  for (std::thread& thread : state_->threads) thread.join();
}

int LoopbackServer::Port() const {
  return state_->port;
}

std::string LoopbackServer::Address(const std::string& path) const {
  return "http://127.0.0.1:" + std::to_string(Port()) + path;
}

void LoopbackServer::SetHandler(const std::string& path, Handler handler) {
  const std::lock_guard guard(state_->lock);
  state_->handlers[path] = std::move(handler);
}

void LoopbackServer::On(const std::string& path, Answer answer) {
  SetHandler(path, [answer = std::move(answer)](const Request&) { return answer; });
}

std::vector<LoopbackServer::Request> LoopbackServer::Requests(const std::string& path) const {
  const std::lock_guard guard(state_->lock);
  return state_->RequestsTo(path);
}

std::vector<LoopbackServer::Request> LoopbackServer::WaitForRequests(size_t count,
                                                                     const std::string& path) const {
  std::unique_lock guard(state_->lock);
  state_->arrived.wait_for(guard, std::chrono::seconds(5),
                           [&] { return state_->RequestsTo(path).size() >= count; });
  return state_->RequestsTo(path);
}

int LoopbackServer::Connections() const {
  const std::lock_guard guard(state_->lock);
  return static_cast<int>(state_->sockets.size());
}
