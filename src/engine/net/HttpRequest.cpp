/*
 * Carries a request from Unsent through Running to one of the end states. Send takes a copy of the
 * form's body and queues the request for the network thread; that thread or an Abort then calls
 * End, where the first caller settles the result. The state is stored last with release order, so
 * whoever sees Done through GetState may read the response and the error without the lock.
 * StartWebRequest also routes file and package addresses to a local read, and ends the request
 * before sending if there is nothing to read.
 */
#include "engine/net/HttpRequest.h"

#include "engine/core/BackgroundWork.h"
#include "engine/core/Class.h"
#include "engine/net/HttpThread.h"
#include "engine/platform/Folders.h"

namespace engine {

HttpRequest::HttpRequest(std::string address, bool post, std::shared_ptr<const HttpForm> form)
    : address_(std::move(address)), post_(post), form_(std::move(form)) {}

std::shared_ptr<HttpRequest> HttpRequest::Get(std::string address) {
  // std::make_shared can't reach the private constructor. The factories ensure that a shared_ptr
  // owns the request, which shared_from_this in Send needs.
  return std::shared_ptr<HttpRequest>(new HttpRequest(std::move(address), false, nullptr));
}

std::shared_ptr<HttpRequest> HttpRequest::Post(std::string address, std::shared_ptr<const HttpForm> form) {
  return std::shared_ptr<HttpRequest>(new HttpRequest(std::move(address), true, std::move(form)));
}

std::vector<HttpRequest::Header> HttpRequest::Headers() const {
  std::vector<Header> headers;
  if (form_) headers.emplace_back("Content-Type", form_->ContentType());
  if (!options.cache) headers.emplace_back("Cache-Control", "no-cache");
  if (!options.keepAlive) headers.emplace_back("Connection", "close");
  return headers;
}

void HttpRequest::Send() {
  if (GetState() != State::Unsent) return;
  if (form_) body_ = form_->Body();
  // Begun before the state says Running, since End gives the work back just when it finds that
  // state.
  BackgroundWork::Begin();
  state_ = State::Running;
  HttpThread::Add(shared_from_this());
}

void HttpRequest::Abort() {
  // Read before End changes it. A running request may have a transfer, which the woken thread then
  // drops; an unsent one merely becomes Aborted and can't be sent any more.
  const bool running = GetState() == State::Running;
  End(State::Aborted, nullptr, "aborted");
  if (running) HttpThread::Wake();
}

void HttpRequest::Release() {
  Abort();
  // Once Abort returns, End can't store a response again. Those who got the response earlier keep
  // it through their own pointer.
  response_ = nullptr;
}

// The first end counts: the network thread and an abort may meet here.
void HttpRequest::End(State state, std::shared_ptr<const HttpResponse> response, std::string error) {
  const std::lock_guard guard(ending_);
  // Checked under the lock, so that a late end can't overwrite the result of the first.
  if (Done()) return;
  response_ = std::move(response);
  error_ = std::move(error);
  if (state == State::Finished) progress_ = 1;
  // The exchange also returns the former state: a request that ends unsent never began background
  // work and must not end any.
  if (state_.exchange(state, std::memory_order_acq_rel) == State::Running) BackgroundWork::End();
}

std::string HttpRequest::ErrorText() const {
  if (!Done() || Succeeded()) return {};
  // An answer with a failure status reads like "404 Not Found"; without an answer the text given
  // to End is used.
  return response_ ? std::to_string(response_->status) + " " + response_->message : error_;
}

std::shared_ptr<HttpRequest> StartWebRequest(std::string address) {
  const std::shared_ptr<HttpRequest> request = HttpRequest::Get(std::move(address));
  request->options.timeout = std::chrono::milliseconds(0);
  request->options.stallTimeout = std::chrono::seconds(30);
  constexpr std::string_view file = "file://";
  if (request->Address().starts_with(file)) {
    request->localFile_ = request->Address().substr(file.size());
    if (!Folders::Current().Holds(request->localFile_))
      request->End(HttpRequest::State::Error, nullptr, "no file of the client");
  } else if (request->Address().starts_with("jar:")) {
    const std::optional<std::string> packaged = Folders::Current().PackageFile(request->Address());
    if (!packaged) request->End(HttpRequest::State::Error, nullptr, "no file of the package");
    // Without a packaged file the path stays empty, but the request has ended by then and Send
    // returns at once.
    request->localFile_ = packaged.value_or("");
  }
  request->Send();
  return request;
}

const char* NameOf(HttpRequest::State state) {
  // In the order of the enum, whose value is the index; a new state needs its name at the same
  // place.
  static constexpr const char* names[] = {
      "Unsent", "Running", "Finished", "Error", "Aborted", "ConnectionTimedOut", "TimedOut"};
  return names[static_cast<int>(state)];
}

void Describe(Class<HttpRequest>& type) {
  type.Method<&HttpRequest::Send>()
      .Method<&HttpRequest::Abort>()
      .Property<&HttpRequest::Done>()
      .Property<&HttpRequest::Succeeded>()
      .Property<&HttpRequest::ErrorText>()
      .Method<[](const HttpRequest& request) {
        const std::shared_ptr<const HttpResponse> response = request.Response();
        // An answer with a status such as 404 has bytes too; just a missing answer gives none.
        return response ? std::optional(response->body) : std::nullopt;
      }>("GetBytes");
}

}  // namespace engine
