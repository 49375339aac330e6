#pragma once

#include "engine/core/Event.h"

// A listener whose captures are still there when the event is raised for the last time:
// event.Add(OutlivesEvent([&] { ++told; })).
template <class F>
struct OutlivesEvent {
  explicit OutlivesEvent(F function) : function(std::move(function)) {}
  template <class... A>
  operator engine::Listener<A...>() const {
    return engine::Callback<void(A...)>(function);
  }
  F function;
};
