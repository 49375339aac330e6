/*
 * Takes log entries from all threads and passes them to subscribers, some at once on the logging
 * thread, others from a queue that Deliver empties. One shared stream keeps the subscriptions and
 * the queue under a single lock, which is released before a subscriber is called. Every entry
 * travels with the list of subscribers inside of which it was logged, so none of them is fed its
 * own output in an endless loop.
 */
#include "engine/core/Log.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/core/Class.h"

namespace engine {
namespace {

struct Subscription {
  Log::Delivery delivery;
  Log::Subscriber subscriber;
};

// Those inside of whose work something was logged: it passes them by.
using Writers = std::vector<const Subscription*>;

struct Waiting {
  Log::Entry entry;
  Writers writers;
};

struct Stream {
  std::mutex lock;
  std::vector<std::weak_ptr<Subscription>> subscriptions;
  std::vector<Waiting> waiting;  // for the main thread
  std::atomic<bool> terminal{true};

  // The caller must hold the lock. Destroying a subscription doesn't touch the list, so expired
  // ones are dropped here. The owning pointers returned keep each subscriber alive while it is
  // called without the lock.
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
  // Indexed by the value of Kind, so the order must follow the enum: Message is 3 and prints as
  // info.
  static constexpr const char* names[] = {"error", "assertion", "warning", "info", "exception"};
  return names[static_cast<int>(kind)];
}

// Of what this thread logs now; null outside of all subscribers.
thread_local const Writers* present = nullptr;

void Hand(const Subscription& subscription, const Log::Entry& entry, const Writers& writers) {
  if (std::ranges::count(writers, &subscription)) return;
  Writers inside = writers;
  inside.push_back(&subscription);
  // Puts the outer list back even when the subscriber throws; otherwise present would point to a
  // dead local.
  const struct Scope {
    const Writers* outer;
    ~Scope() { present = outer; }
  } scope{std::exchange(present, &inside)};
  try {
    subscription.subscriber(entry);
  } catch (const std::exception& error) {  // whoever logs isn't to blame
    // The scope still lives here, so the subscriber that failed isn't handed the report of its own
    // failure.
    Log::Write(Log::Kind::Exception, std::string("log subscriber: ") + error.what());
  }
}

}  // namespace

void Log::Write(Kind kind, std::string_view text, std::string_view stack) {
  Stream& stream = TheStream();
  const Entry entry{std::string(text), std::string(stack), kind};
  if (stream.terminal.load(std::memory_order_relaxed))
    std::fprintf(stderr, "%s: %s%s%s\n", NameOf(kind), entry.text.c_str(), stack.empty() ? "" : "\n",
                 entry.stack.c_str());
  const Writers writers = present ? *present : Writers();
  std::vector<std::shared_ptr<Subscription>> atOnce;
  {
    const std::lock_guard guard(stream.lock);
    atOnce = stream.Live(Delivery::AtOnce);
    const bool someoneWaits = std::ranges::any_of(stream.Live(Delivery::OnMainThread), [&](const auto& each) {
      return !std::ranges::count(writers, each.get());
    });
    // The writers are stored too, because present will have changed by the time the entry is
    // delivered.
    if (someoneWaits) stream.waiting.push_back({entry, writers});
  }
  // A subscriber may itself log or subscribe, which locks the mutex again, so this must stay
  // outside of the guarded block.
  for (const auto& subscription : atOnce) Hand(*subscription, entry, writers);
}

std::shared_ptr<void> Log::Subscribe(Delivery delivery, Subscriber subscriber) {
  auto subscription = std::make_shared<Subscription>(Subscription{delivery, std::move(subscriber)});
  Stream& stream = TheStream();
  const std::lock_guard guard(stream.lock);
  // Converts to a weak pointer: the returned one is the owner, and the stream alone keeps no
  // subscriber alive.
  stream.subscriptions.push_back(subscription);
  return subscription;
}

void Log::Deliver() {
  Stream& stream = TheStream();
  std::vector<Waiting> entries;
  std::vector<std::shared_ptr<Subscription>> subscriptions;
  {
    const std::lock_guard guard(stream.lock);
    // Taking the whole queue lets subscribers log during the walk; what they add waits for the
    // next call.
    entries.swap(stream.waiting);
    if (entries.empty()) return;
    subscriptions = stream.Live(Delivery::OnMainThread);
  }
  for (const auto& [entry, writers] : entries)
    for (const auto& subscription : subscriptions) Hand(*subscription, entry, writers);
}

void Log::SetTerminal(bool on) {
  TheStream().terminal = on;
}

void Describe(Class<Log>& type) {
  type.Scriptable().Static<&Log::Error>().Static<&Log::Warning>().Static<&Log::Info>();
}

}  // namespace engine
