#include "engine/core/Log.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <utility>
#include <vector>

namespace engine {
namespace {

struct Subscription {
  Log::Delivery delivery;
  Log::Subscriber subscriber;
};

struct Stream {
  std::mutex lock;
  std::vector<std::weak_ptr<Subscription>> subscriptions;
  std::vector<Log::Entry> waiting;  // for the main thread
  std::atomic<bool> terminal{true};

  std::vector<std::shared_ptr<Subscription>> Live(Log::Delivery delivery) {
    std::vector<std::shared_ptr<Subscription>> live;
    std::erase_if(subscriptions, [](const auto& each) { return each.expired(); });
    for (const auto& each : subscriptions)
      if (auto subscription = each.lock(); subscription && subscription->delivery == delivery)
        live.push_back(std::move(subscription));
    return live;
  }
};

Stream& TheStream() {
  static Stream& stream = *new Stream;  // outlives every static that logs in its destructor
  return stream;
}

const char* NameOf(Log::Kind kind) {
  static constexpr const char* names[] = {"error", "assertion", "warning", "info", "exception"};
  return names[static_cast<int>(kind)];
}

// The subscription that this thread is inside of, so that its own entries pass it by.
thread_local const Subscription* delivering = nullptr;

void Hand(const Subscription& subscription, const Log::Entry& entry) {
  if (delivering == &subscription) return;
  const Subscription* outer = std::exchange(delivering, &subscription);
  subscription.subscriber(entry);
  delivering = outer;
}

}  // namespace

void Log::Write(Kind kind, std::string_view text, std::string_view stack) {
  Stream& stream = TheStream();
  const Entry entry{std::string(text), std::string(stack), kind};
  if (stream.terminal.load(std::memory_order_relaxed))
    std::fprintf(stderr, "%s: %s%s%s\n", NameOf(kind), entry.text.c_str(), stack.empty() ? "" : "\n",
                 entry.stack.c_str());
  std::vector<std::shared_ptr<Subscription>> atOnce;
  {
    const std::lock_guard guard(stream.lock);
    atOnce = stream.Live(Delivery::AtOnce);
    const bool someoneWaits = std::ranges::any_of(stream.Live(Delivery::OnMainThread),
                                                  [](const auto& each) { return each.get() != delivering; });
    if (someoneWaits) stream.waiting.push_back(entry);
  }
  for (const auto& subscription : atOnce) Hand(*subscription, entry);
}

std::shared_ptr<void> Log::Subscribe(Delivery delivery, Subscriber subscriber) {
  auto subscription = std::make_shared<Subscription>(Subscription{delivery, std::move(subscriber)});
  Stream& stream = TheStream();
  const std::lock_guard guard(stream.lock);
  stream.subscriptions.push_back(subscription);
  return subscription;
}

void Log::Deliver() {
  Stream& stream = TheStream();
  std::vector<Entry> entries;
  std::vector<std::shared_ptr<Subscription>> subscriptions;
  {
    const std::lock_guard guard(stream.lock);
    entries.swap(stream.waiting);
    if (entries.empty()) return;
    subscriptions = stream.Live(Delivery::OnMainThread);
  }
  for (const Entry& entry : entries)
    for (const auto& subscription : subscriptions) Hand(*subscription, entry);
}

void Log::SetTerminal(bool on) {
  TheStream().terminal = on;
}

}  // namespace engine
