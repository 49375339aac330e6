#pragma once

#include <string>
#include <vector>

#include "engine/core/Convert.h"
#include "engine/core/Event.h"

namespace engine {

// A call that is bound in the layout: an operation of an object by name. An operation that takes an argument
// gets the fixed one, or without it what the event tells.
struct LayoutCall {
  Ref<Object> target;  // a scene object stands for its components, too
  std::string operation;
  Value argument;

  void Run(const Value& told) const;
};
void Describe(Class<LayoutCall>& type);

// What a widget tells: first to the calls bound in its layout, then to the listeners added by the program,
// unless they were added first. A copy takes over only the calls.
template <class... A>
class WidgetEvent {
 public:
  using Listener = typename Event<A...>::Listener;

  WidgetEvent() = default;
  WidgetEvent(const WidgetEvent& other) : calls_(other.calls_) {}
  WidgetEvent& operator=(const WidgetEvent& other) {
    calls_ = other.calls_;
    return *this;
  }

  bool Add(Listener listener) { return added_.Add(std::move(listener)); }
  // Before the layout's calls, as one of them may close the screen.
  bool AddFirst(Listener listener) { return first_.Add(std::move(listener)); }
  bool Remove(const Listener& listener) { return first_.Remove(listener) || added_.Remove(listener); }
  void RemoveAll() { added_.Clear(); }  // the layout's calls and the first listeners stay

  void Raise(A... arguments) {
    first_.Raise(arguments...);
    if (!calls_.empty()) {
      const std::vector<LayoutCall> calls = calls_;
      for (const LayoutCall& call : calls) call.Run(First(arguments...));
    }
    added_.Raise(arguments...);
  }

  const std::vector<LayoutCall>& LayoutCalls() const { return calls_; }
  void SetLayoutCalls(std::vector<LayoutCall> calls) { calls_ = std::move(calls); }

 private:
  static Value First() { return {}; }
  template <class T, class... R>
  static Value First(const T& first, const R&...) {
    if constexpr (std::is_constructible_v<Value, T>)
      return Value(first);
    else
      return ToValue(first);
  }

  std::vector<LayoutCall> calls_;
  Event<A...> first_, added_;
};

// In a template: the list of its calls.
template <class... A>
struct Convert<WidgetEvent<A...>> {
  static WidgetEvent<A...> From(const Value& value) {
    WidgetEvent<A...> event;
    event.SetLayoutCalls(FromValue<std::vector<LayoutCall>>(value));
    return event;
  }
  static Value To(const WidgetEvent<A...>& event) { return ToValue(event.LayoutCalls()); }
};

}  // namespace engine
