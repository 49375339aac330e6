#pragma once

#include <algorithm>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Log.h"

namespace engine {

// A Callback for events. These may outlast what a lambda has captured, so that one must name its object.
template <class... A>
struct Listener : Callback<void(A...)> {
  using Callback<void(A...)>::Callback;
  Listener() = default;
  Listener(Callback<void(A...)> callback) : Callback<void(A...)>(std::move(callback)) {}
  template <class F>
  requires std::is_invocable_v<F&, A...>
  Listener(F function) : Callback<void(A...)>(std::move(function)) {
    static_assert(std::is_empty_v<F> || std::is_pointer_v<F>,
                  "a listener that captures something names its object: event.Add({this, [this] { ... }})");
  }
};

// Listeners in order. During a raise nobody is skipped, nobody is called twice, and one that was removed
// meanwhile is not called any more. An error in a listener ends that raise and reaches the raiser.
template <class... A>
class Event {
 public:
  using Listener = engine::Listener<A...>;

  // Nothing happens when an equal listener is there; the result tells.
  bool Add(Listener listener) {
    if (!listener || Has(listener)) return false;
    listeners_.push_back(std::move(listener));
    return true;
  }
  bool AddFirst(Listener listener) {
    if (!listener || Has(listener)) return false;
    if (depth_ > 0)
      first_.push_back(std::move(listener));
    else
      listeners_.insert(listeners_.begin(), std::move(listener));
    return true;
  }
  bool Remove(const Listener& listener) {
    const auto isIt = [&](const Listener& each) { return each == listener; };
    if (std::erase_if(first_, isIt)) return true;
    const auto found = std::ranges::find_if(listeners_, isIt);
    if (found == listeners_.end()) return false;
    if (depth_ > 0)
      *found = Listener();
    else
      listeners_.erase(found);
    return true;
  }
  void Clear() {
    first_.clear();
    if (depth_ > 0)
      std::ranges::fill(listeners_, Listener());
    else
      listeners_.clear();
  }
  bool Has(const Listener& listener) const {
    return std::ranges::find(listeners_, listener) != listeners_.end() ||
           std::ranges::find(first_, listener) != first_.end();
  }
  bool Empty() const {
    return std::ranges::none_of(listeners_, [](const Listener& each) { return bool(each); }) &&
           first_.empty();
  }

  // Listeners added meanwhile wait for the next raise.
  void Raise(A... arguments) {
    const Pass pass(*this);
    for (size_t i = 0, count = listeners_.size(); i < count; ++i) {
      const Listener listener = listeners_[i];  // the list may grow under the call
      listener(arguments...);
    }
  }
  // The same, but an error in a listener is logged and the others are still called.
  void RaiseGuarded(A... arguments) {
    const Pass pass(*this);
    for (size_t i = 0, count = listeners_.size(); i < count; ++i) {
      const Listener listener = listeners_[i];
      try {
        listener(arguments...);
      } catch (const std::exception& error) {
        Log::Error(error.what());
      }
    }
  }

 private:
  // Marks a raise in progress, during which the indices of the listeners stay valid.
  struct Pass {
    explicit Pass(Event& event) : event(event) { ++event.depth_; }
    ~Pass() {
      if (--event.depth_ == 0) event.Settle();
    }
    Event& event;
  };

  void Settle() {
    std::erase_if(listeners_, [](const Listener& each) { return !each; });
    listeners_.insert(listeners_.begin(), first_.rbegin(), first_.rend());
    first_.clear();
  }

  std::vector<Listener> listeners_;
  std::vector<Listener> first_;  // to be put in front once no raise is under way
  int depth_ = 0;
};

}  // namespace engine
