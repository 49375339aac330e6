#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

// An HTTP server on a free port of this machine. It remembers what it was asked, to the byte, and can be told
// to misbehave. Handlers run on its own threads; a path without one is answered with 404.
class LoopbackServer {
 public:
  struct Request {
    std::string method;
    std::string path;  // with its query
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;

    std::string Header(const std::string& name) const;  // whatever the case of its letters; empty when absent
    // The value of a field of the url-encoded body, decoded; none when absent.
    std::optional<std::string> Field(const std::string& name) const;
  };

  struct Answer {
    std::string body = {};
    int status = 200;
    std::string message = "OK";
    std::vector<std::pair<std::string, std::string>> headers = {};

    // Misbehaviour.
    std::optional<size_t> announced = {};  // a length other than the body's own; after the body it hangs up
    bool silent = false;                   // after the body nothing more comes, and it doesn't hang up either
    bool head = true;                      // off: the body alone, without status line and headers

    static Answer Error(int status, std::string message) {
      return {.status = status, .message = std::move(message)};
    }
    static Answer Silence() { return {.silent = true, .head = false}; }
    static Answer HangUp() { return {.head = false}; }
  };
  using Handler = std::function<Answer(const Request&)>;

  LoopbackServer();
  ~LoopbackServer();
  LoopbackServer(const LoopbackServer&) = delete;

  // "http://127.0.0.1:<port>" and the path.
  std::string Address(const std::string& path = "") const;
  int Port() const;

  // The path without a query.
  template <std::invocable<const Request&> F>
  void On(const std::string& path, F handler) {
    SetHandler(path, std::move(handler));
  }
  void On(const std::string& path, Answer answer);

  // What arrived so far, in order; with a path only what went there.
  std::vector<Request> Requests(const std::string& path = "") const;
  // The same once so many have arrived, or after 5 seconds.
  std::vector<Request> WaitForRequests(size_t count, const std::string& path = "") const;
  int Connections() const;  // accepted so far

 private:
  void SetHandler(const std::string& path, Handler handler);

  struct State;
  const std::unique_ptr<State> state_;
};
