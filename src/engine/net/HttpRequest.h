#pragma once

#include <atomic>
#include <chrono>
#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "engine/net/HttpForm.h"

namespace engine {

// The whole answer of a server.
struct HttpResponse {
  int status = 0;
  std::string message;  // in the server's words, "Not Found"
  std::string body;

  bool IsSuccess() const { return (status >= 200 && status < 300) || status == 304; }
};

// One GET or POST, carried out on the network thread. The main thread sends it and looks whether it is done;
// a task waits for it with co_await. Several owners may keep it, and it runs on when nobody does.
class HttpRequest : public std::enable_shared_from_this<HttpRequest> {
 public:
  enum class State { Unsent, Running, Finished, Error, Aborted, ConnectionTimedOut, TimedOut };

  // To be set before it is sent. A time of 0 is no limit.
  struct Options {
    bool cache = true;      // off: no cache on the way may answer
    bool keepAlive = true;  // off: the connection serves this request only
    std::chrono::milliseconds connectTimeout{10'000};
    std::chrono::milliseconds timeout{15'000};  // for the answer, counted from the connection on
    std::chrono::milliseconds stallTimeout{0};  // without a single byte either way
    size_t largestBody = 16 << 20;              // in bytes; a longer answer is an error
  };
  using Header = std::pair<std::string, std::string>;

  static std::shared_ptr<HttpRequest> Get(std::string address);
  static std::shared_ptr<HttpRequest> Post(std::string address,
                                           std::shared_ptr<const HttpForm> form = nullptr);

  Options options;

  const std::string& Address() const { return address_; }
  const std::shared_ptr<const HttpForm>& Form() const { return form_; }
  std::vector<Header> Headers() const;  // with those that options and form bring

  // Once only; later calls do nothing.
  void Send();
  void Abort();
  // Aborts it if it still runs, and frees the answer.
  void Release();

  State GetState() const { return state_.load(std::memory_order_acquire); }
  bool Done() const { return GetState() >= State::Finished; }
  float Progress() const { return progress_.load(std::memory_order_relaxed); }  // of the answer, 0 to 1

  // Null unless the answer arrived whole.
  std::shared_ptr<const HttpResponse> Response() const { return Done() ? response_ : nullptr; }
  bool Succeeded() const { return Done() && response_ && response_->IsSuccess(); }
  // Why it didn't succeed: the failure of the exchange, or the status that the server sent.
  std::string ErrorText() const;

 private:
  friend class HttpThread;
  friend std::shared_ptr<HttpRequest> StartWebRequest(std::string address);

  HttpRequest(std::string address, bool post, std::shared_ptr<const HttpForm> form);
  void End(State state, std::shared_ptr<const HttpResponse> response, std::string error);

  const std::string address_;
  const bool post_;
  const std::shared_ptr<const HttpForm> form_;
  std::string body_;       // of the form, as it was when the request was sent
  std::string localFile_;  // read in place of an exchange

  std::mutex ending_;
  std::atomic<State> state_{State::Unsent};  // published after what follows
  std::shared_ptr<const HttpResponse> response_;
  std::string error_;
  std::atomic<float> progress_{0};
};
void Describe(Class<HttpRequest>& type);

// The fixed name of a state: "Finished", "Error", "Aborted", "ConnectionTimedOut", "TimedOut".
const char* NameOf(HttpRequest::State state);

// Starts a GET of an address made by the client itself: http, https, file, or a file of the installed package
// as "jar:file://<application data>!/assets/<name>". It may take any time as long as bytes arrive.
std::shared_ptr<HttpRequest> StartWebRequest(std::string address);

}  // namespace engine
