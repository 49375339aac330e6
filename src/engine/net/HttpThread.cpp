/*
 * Runs HTTP requests on one thread with libcurl's multi interface. Add puts a request in a locked
 * queue and wakes the loop, which makes a Transfer for it, or reads its local file at once. Each
 * round then drops what was ended elsewhere, lets libcurl work, ends what is finished or overdue,
 * and sleeps until a socket, a timer or a wake-up calls. libcurl's callbacks run inside
 * curl_multi_perform, so transfers need no lock; the queue and the stop flag do. Results reach
 * other threads through HttpRequest::End.
 */
#include "engine/net/HttpThread.h"

#include <curl/curl.h>

#include <algorithm>
#include <cstdlib>
#include <exception>
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

#include "engine/platform/Files.h"

namespace engine {
namespace {

using SteadyClock = std::chrono::steady_clock;
using std::chrono::milliseconds;

// What the environment says, and never a proxy for this machine itself.
const std::string& AddressesWithoutProxy() {
  static const std::string list = [] {
    // Read here because setting CURLOPT_NOPROXY makes libcurl ignore these variables. The
    // lower-case one wins when both are set.
    const char* own = std::getenv("no_proxy");
    if (!own) own = std::getenv("NO_PROXY");
    return std::string(own ? own : "") + ",localhost,127.0.0.1,::1";
  }();
  return list;
}

}  // namespace

// One request under way. Only the network thread touches it.
struct HttpThread::Transfer {
  // Held for as long as the transfer lives: libcurl doesn't copy the posted bytes but reads them
  // from the request's body_.
  std::shared_ptr<HttpRequest> request;
  CURL* easy = curl_easy_init();
  curl_slist* headers = nullptr;
  char error[CURL_ERROR_SIZE] = "";
  HttpResponse response;
  // Empty until the first connection stands. It tells a connection timeout from a later one, and
  // lastByte means nothing before it is set.
  std::optional<SteadyClock::time_point> connected;
  SteadyClock::time_point lastByte;
  curl_off_t bytes = 0;  // both ways

  explicit Transfer(std::shared_ptr<HttpRequest> toCarryOut) : request(std::move(toCarryOut)) {
    const HttpRequest::Options& options = request->options;
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(easy, option, value); };
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_URL, request->address_.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, request->post_ ? 0L : 1L);  // a form is for its own server only
    set(CURLOPT_MAXREDIRS, 10L);
    set(CURLOPT_NOPROXY, AddressesWithoutProxy().c_str());
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // an abort doesn't wait for a slow name server
    set(CURLOPT_ERRORBUFFER, error);
    if (request->post_) {
      set(CURLOPT_POST, 1L);
      set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request->body_.size()));
      set(CURLOPT_POSTFIELDS, request->body_.c_str());
    }
    // An empty value is written as "Name;", because libcurl takes "Name:" as an order to leave
    // that header out.
    for (const auto& [name, value] : request->Headers())
      headers = curl_slist_append(headers, (name + (value.empty() ? ";" : ": " + value)).c_str());
    headers = curl_slist_append(headers, "Expect:");  // a long form is sent without asking first
    set(CURLOPT_HTTPHEADER, headers);
    set(CURLOPT_FORBID_REUSE, options.keepAlive ? 0L : 1L);

    constexpr milliseconds never = std::chrono::hours(24 * 7);  // 0 would mean the library's own limit
    const milliseconds toConnect = options.connectTimeout.count() > 0 ? options.connectTimeout : never;
    set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(toConnect.count()));

    set(CURLOPT_PREREQDATA, this);
    set(CURLOPT_PREREQFUNCTION, &Transfer::OnConnected);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_HEADERFUNCTION, &Transfer::OnHeader);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_WRITEFUNCTION, &Transfer::OnBody);
    set(CURLOPT_XFERINFODATA, this);
    set(CURLOPT_XFERINFOFUNCTION, &Transfer::OnProgress);
    set(CURLOPT_NOPROGRESS, 0L);
  }
  ~Transfer() {
    // The handle goes first, as it still refers to the list.
    curl_easy_cleanup(easy);
    curl_slist_free_all(headers);
  }
  // libcurl holds the address of this object and of its error buffer, so it must stay where it is.
  Transfer(const Transfer&) = delete;
  Transfer& operator=(const Transfer&) = delete;

  static int OnConnected(void* self, char*, char*, int, int) {
    auto& transfer = *static_cast<Transfer*>(self);
    // The library sends anew what got no answer on a kept connection, but the server may have read the form.
    if (transfer.connected && transfer.request->post_) return CURL_PREREQFUNC_ABORT;
    // A redirection comes here again but keeps the first time, so the whole chain shares one
    // timeout. The stall limit starts counting here too.
    if (!transfer.connected) transfer.connected = transfer.lastByte = SteadyClock::now();
    return CURL_PREREQFUNC_OK;
  }
  static size_t OnHeader(char* data, size_t, size_t size, void* self) {
    const std::string_view line(data, size);
    HttpResponse& response = static_cast<Transfer*>(self)->response;
    if (line.starts_with("HTTP/")) {  // of the answer itself, or of one more after a redirection
      const size_t status = line.find(' ');
      // In "HTTP/1.1 404 Not Found" the blanks are at 8 and 12, so the message starts at 13.
      // HTTP/2 sends no message, which leaves it empty.
      const size_t message = status == line.npos ? status : line.find(' ', status + 1);
      response.message = message == line.npos ? "" : line.substr(message + 1);
      response.message.erase(response.message.find_last_not_of("\r\n ") + 1);
      response.body.clear();
    }
    return size;
  }
  static size_t OnBody(char* data, size_t, size_t size, void* self) {
    auto& transfer = *static_cast<Transfer*>(self);
    std::string& body = transfer.response.body;
    // The body never exceeds the limit, so the subtraction can't wrap, as adding up the sizes
    // might. With a limit of 100 and 90 bytes stored, 10 more pass and 11 don't.
    if (size > transfer.request->options.largestBody - body.size()) return 0;  // ends the exchange
    body.append(data, size);
    return size;
  }
  static int OnProgress(void* self, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t sent) {
    auto& transfer = *static_cast<Transfer*>(self);
    // libcurl calls this also when nothing has moved, so just a changed count puts off the stall
    // deadline.
    if (received + sent != transfer.bytes) transfer.lastByte = SteadyClock::now();
    transfer.bytes = received + sent;
    // The total is 0 while the length is unknown; progress then stays as it was until the end sets
    // it to 1.
    if (total > 0)
      transfer.request->progress_ = std::min(1.0f, static_cast<float>(received) / static_cast<float>(total));
    return 0;
  }

  // When it is to end as timed out; the connecting has its own limit.
  SteadyClock::time_point Deadline() const {
    SteadyClock::time_point deadline = SteadyClock::time_point::max();
    if (!connected) return deadline;
    const HttpRequest::Options& options = request->options;
    if (options.timeout.count() > 0) deadline = *connected + options.timeout;
    // The earlier limit counts. With a timeout of 15 s and a stall limit of 5 s, a last byte 4 s
    // after connecting gives 9 s, and one at 12 s gives 15 s.
    if (options.stallTimeout.count() > 0) deadline = std::min(deadline, lastByte + options.stallTimeout);
    return deadline;
  }

  void End(CURLcode result) {
    using State = HttpRequest::State;
    if (result == CURLE_OK) {
      long status = 0;
      curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
      response.status = static_cast<int>(status);
      // The response is moved out, so a transfer can hand it over just once.
      request->End(State::Finished, std::make_shared<const HttpResponse>(std::move(response)), {});
      return;
    }
    State state = State::Error;
    // Serves libcurl's own connection limit and the deadlines of EndOverdue, which passes the same
    // code.
    if (result == CURLE_OPERATION_TIMEDOUT) state = connected ? State::TimedOut : State::ConnectionTimedOut;
    request->End(state, nullptr, *error ? error : curl_easy_strerror(result));
  }
};

// The thread with its queue and its transfers. Add and Wake touch just the queue and the wake-up
// call, which libcurl allows from other threads; the rest belongs to Run.
struct HttpThread::Loop {
  CURLM* multi;
  std::vector<std::unique_ptr<Transfer>> transfers;

  std::mutex lock;  // over these two
  std::vector<std::shared_ptr<HttpRequest>> added;
  bool stopping = false;

  std::thread thread;

  Loop() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi = curl_multi_init();
    // Started last, because Run uses the multi handle and the lists at once.
    thread = std::thread([this] { Run(); });
  }
  ~Loop() {
    {
      const std::lock_guard guard(lock);
      stopping = true;
    }
    // Ends the sleep in curl_multi_poll, or else the join could last up to a minute. The multi
    // handle is freed after the join, since Run still removes transfers from it.
    curl_multi_wakeup(multi);
    thread.join();
    curl_multi_cleanup(multi);
  }
  static Loop& Instance() {
    // Made by the first use and destroyed at the normal end of the program, which stops the
    // thread.
    static Loop loop;
    return loop;
  }

  void Run() {
    while (TakeAdded()) {
      // Before libcurl works on, so that a request aborted while it was queued doesn't reach the
      // network.
      DropEnded();
      int running = 0;
      curl_multi_perform(multi, &running);
      EndFinished();
      // A wake-up that comes before the poll isn't lost: it makes the next poll return at once. So
      // a request queued after TakeAdded doesn't wait for the timeout.
      curl_multi_poll(multi, nullptr, 0, EndOverdue(), nullptr);
    }
    while (!transfers.empty()) {
      transfers.back()->request->End(HttpRequest::State::Aborted, nullptr, "the program ends");
      Remove(transfers.size() - 1);
    }
  }

  // False when the program ends.
  bool TakeAdded() {
    std::vector<std::shared_ptr<HttpRequest>> taken;
    {
      const std::lock_guard guard(lock);
      if (stopping) return false;
      // Swapped out under the lock and handled after it, so that slow file reads don't hold up a
      // thread in Add.
      taken.swap(added);
    }
    for (std::shared_ptr<HttpRequest>& request : taken) {
      if (!request->localFile_.empty()) {
        ReadLocal(*request);
        continue;
      }
      transfers.push_back(std::make_unique<Transfer>(std::move(request)));
      curl_multi_add_handle(multi, transfers.back()->easy);
    }
    return true;
  }

  static void ReadLocal(HttpRequest& request) {
    // An exception that left the thread would end the program, so a failed read becomes the
    // request's error. A file that was read counts as status 200.
    try {
      HttpResponse response{200, "OK", Files::Read(request.localFile_)};
      request.End(HttpRequest::State::Finished, std::make_shared<const HttpResponse>(std::move(response)),
                  {});
    } catch (const std::exception& error) {
      request.End(HttpRequest::State::Error, nullptr, error.what());
    }
  }

  void Remove(size_t index) {
    // libcurl wants a handle out of the multi handle before it is cleaned up, which erasing the
    // Transfer does.
    curl_multi_remove_handle(multi, transfers[index]->easy);
    transfers.erase(transfers.begin() + static_cast<ptrdiff_t>(index));
  }
  void DropEnded() {
    // Backwards, because erasing shifts just the later ones, which have been looked at already.
    for (size_t i = transfers.size(); i-- > 0;)
      if (transfers[i]->request->Done()) Remove(i);
  }

  void EndFinished() {
    int waiting = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi, &waiting)) {
      if (message->msg != CURLMSG_DONE) continue;
      Transfer* transfer = nullptr;
      // The pointer that the constructor stored as CURLOPT_PRIVATE leads from the handle back to
      // its Transfer.
      curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
      transfer->End(message->data.result);
    }
    // After the loop, because removing a handle makes its message invalid.
    DropEnded();
  }

  // Returns the milliseconds until the next one is due.
  int EndOverdue() {
    constexpr milliseconds longest(60'000);
    const SteadyClock::time_point now = SteadyClock::now();
    SteadyClock::time_point next = now + longest;
    for (const auto& transfer : transfers) {
      const SteadyClock::time_point deadline = transfer->Deadline();
      // Ended here but removed after the loop, as erasing would break the iteration. A transfer
      // without a limit has the largest time as its deadline and never gets here.
      if (deadline <= now)
        transfer->End(CURLE_OPERATION_TIMEDOUT);
      else
        next = std::min(next, deadline);
    }
    DropEnded();
    // Rounded up: 0.3 ms left becomes 1, where 0 would make the loop spin until the deadline. With
    // nothing due it is 60000.
    return static_cast<int>(std::chrono::ceil<milliseconds>(next - now).count());
  }
};

void HttpThread::Add(std::shared_ptr<HttpRequest> request) {
  Loop& loop = Loop::Instance();
  {
    const std::lock_guard guard(loop.lock);
    loop.added.push_back(std::move(request));
  }
  // Called after the lock is released, so the woken thread can take the queue at once.
  curl_multi_wakeup(loop.multi);
}

void HttpThread::Wake() {
  curl_multi_wakeup(Loop::Instance().multi);
}

}  // namespace engine
