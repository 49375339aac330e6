#pragma once

#include <functional>
#include <type_traits>

#include "engine/core/Object.h"

namespace engine {

namespace detail {

uint64_t NextClosureNumber();

template <auto Method>
inline constexpr char methodKey = 0;  // its address tells one method from another

template <class Method>
struct MethodOwner;
template <class R, class T, class... A>
struct MethodOwner<R (T::*)(A...)> {
  using Type = T;
};
template <class R, class T, class... A>
struct MethodOwner<R (T::*)(A...) const> {
  using Type = T;
};

template <auto Method>
struct Bound {
  typename MethodOwner<decltype(Method)>::Type* target;
};

}  // namespace detail

// A method of an object, for callbacks and events: event.Add(Bind<&AS_Unit::OnChange>(this)).
template <auto Method>
detail::Bound<Method> Bind(typename detail::MethodOwner<decltype(Method)>::Type* target) {
  return {target};
}

template <class Signature>
class Callback;

// An operation to call later. Two are equal when target and operation are equal; a copy equals its original.
// Once the target is gone a call does nothing.
template <class R, class... A>
class Callback<R(A...)> {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}

  template <auto Method>
  Callback(detail::Bound<Method> bound)
      : target_(bound.target),
        hasTarget_(true),
        operation_(reinterpret_cast<uintptr_t>(&detail::methodKey<Method>)),
        call_([target = bound.target](A... arguments) -> R {
          return (target->*Method)(std::forward<A>(arguments)...);
        }) {}

  // A function that is kept names the object that it works on: {this, [this] { ... }}.
  template <class F>
  requires std::is_invocable_r_v<R, F&, A...>
  Callback(Object* target, F function)
      : target_(target),
        hasTarget_(true),
        operation_(detail::NextClosureNumber()),
        call_(std::move(function)) {}

  template <class F>
  requires(std::is_invocable_r_v<R, F&, A...> && !std::is_base_of_v<Callback, std::remove_cvref_t<F>>)
  Callback(F function) : call_(std::move(function)) {
    if constexpr (std::is_pointer_v<F>)
      operation_ = reinterpret_cast<uintptr_t>(function);
    else
      operation_ = detail::NextClosureNumber();
  }

  // For functions of scripts, which have an identity of their own.
  static Callback WithIdentity(const void* identity, std::function<R(A...)> function) {
    Callback callback;
    callback.operation_ = reinterpret_cast<uintptr_t>(identity);
    callback.call_ = std::move(function);
    return callback;
  }

  // The function itself, when it is of that type; else null.
  template <class F>
  const F* Function() const {
    return call_.template target<F>();
  }

  R operator()(A... arguments) const {
    if (!*this) return R();
    return call_(std::forward<A>(arguments)...);
  }

  // Whether a call would do something.
  explicit operator bool() const { return call_ && (!hasTarget_ || target_); }
  bool operator==(const Callback& other) const {
    return operation_ == other.operation_ && hasTarget_ == other.hasTarget_ &&
           target_.SameTarget(other.target_);
  }

 private:
  Ref<Object> target_;
  bool hasTarget_ = false;
  uint64_t operation_ = 0;
  std::function<R(A...)> call_;
};

}  // namespace engine
