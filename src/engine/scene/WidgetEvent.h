#pragma once

#include <string>
#include <vector>

#include "engine/core/Class.h"
#include "engine/core/Event.h"

namespace engine {

// What a layout binds to an event: an operation of an object by name, and the argument that it gets.
struct BoundCall {
  Ref<Object> target;  // a scene object stands for its components, too
  std::string operation;
  Value argument;  // none: what the event tells

  void operator()(const Value& told) const;
};
void Describe(Class<BoundCall>& type);

// The event of a widget. What the layout bound is called first, and stays when the others are removed.
// Described like any field, .Field<&Button::Clicked>("Clicked"); a copy of the widget has the layout's calls.
template <class... A>
class WidgetEvent {
 public:
  using Listener = typename Event<A...>::Listener;

  const std::vector<BoundCall>& Bound() const { return bound_; }
  void SetBound(std::vector<BoundCall> calls) { bound_ = std::move(calls); }

  bool Add(Listener listener) { return added_.Add(std::move(listener)); }
  bool Remove(const Listener& listener) { return added_.Remove(listener); }
  void Clear() { added_.Clear(); }

  void Raise(A... arguments) {
    Value told;
    if constexpr (sizeof...(A) == 1) told = (ToValue(arguments), ...);
    const std::vector<BoundCall> calls = bound_;
    for (const BoundCall& call : calls) call(told);
    added_.Raise(arguments...);
  }

 private:
  std::vector<BoundCall> bound_;
  Event<A...> added_;
};

template <class... A>
struct Convert<WidgetEvent<A...>> {
  static WidgetEvent<A...> From(const Value& value) {
    WidgetEvent<A...> event;
    event.SetBound(FromValue<std::vector<BoundCall>>(value));
    return event;
  }
  static Value To(const WidgetEvent<A...>& event) { return ToValue(event.Bound()); }
};

}  // namespace engine
