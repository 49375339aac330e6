#pragma once

#include <string>
#include <string_view>
#include <tuple>
#include <typeinfo>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "engine/core/Convert.h"

// A class that templates, calls by name or scripts reach describes its members once. Its header only declares
// that, and doesn't include this file:
//
//   friend void Describe(engine::Class<UI_Title>& type);   // opens the private members, too
//
// The description stands at the foot of the class's own source file:
//
//   void Describe(engine::Class<UI_Title>& type) {
//     using T = UI_Title;
//     using enum T::Size;
//     type.Base<engine::Behaviour>()
//         .Scriptable()                             // scripts find the class by its name
//         .Enum<Small, Large>()                     // "UI_Title.Size"; scriptable when the class is
//         .Field<&T::m_kText>()                     // authored in templates
//         .Field<&T::Width, &T::SetWidth>()         // the same, through a getter and a setter
//         .Property<&T::Visible, &T::SetVisible>()  // not authored; read-only without a setter
//         .Method<&T::Show>()                       // overloads share a name: see Overload
//         .Method<&T::Attach>().AllowNil(2)         // nil for a pointer is an error unless it is allowed
//         .Event<&T::Closed>()
//         .Static<&T::Count>()                      // a function or a variable
//         .StaticProperty<&T::Instance>()
//         .Constant("Limit", 5)
//         .New<std::string>();                      // scripts may make one
//   }
//
// The Classes.cpp of its folder lists it: engine::Register<UI_Title>();
//
// Classes, members and enumerators go by their C++ names, with "." for "::" and without "engine::". Give a
// name only where it differs or where there is none: .Method<[](T& title) { ... }>("Hide").
// Non-const references to plain values are no arguments but further results.
namespace engine {

class Asset;

// ---------------------------------------------------------------- the wrappers of members

namespace detail {

// How the compiler prints the arguments; the names of members and enumerators are cut out of it.
template <auto... M>
consteval const char* Spelling() {
  return __PRETTY_FUNCTION__;
}
// The given name, or else that of the member. Throws for a lambda without one.
std::string_view MemberName(std::string_view given, const char* spelling);

template <class T>
T* As(void* self) {
  if constexpr (std::is_base_of_v<Object, T>)
    return static_cast<T*>(static_cast<Object*>(self));
  else
    return static_cast<T*>(self);
}
template <class T>
const T* As(const void* self) {
  return As<T>(const_cast<void*>(self));
}

template <class M>
struct Member;
template <class V, class T>
struct Member<V T::*> {
  using Value = V;
};

// A widget's event keeps what its layout binds.
template <class E>
void RemoveListeners(E& event) {
  if constexpr (requires { event.RemoveAll(); })
    event.RemoveAll();
  else
    event.Clear();
}

// Keeps what a reference parameter receives.
template <class A, bool = isOut<A>>
struct Received {
  std::remove_cvref_t<A> value{};
  A Pass(Call&, int) { return value; }
  void Give(Call& call) { detail::Give<std::remove_cvref_t<A>>(call, value); }
};
template <class A>
struct Received<A, false> {
  decltype(auto) Pass(Call& call, int at) { return Take<A>(call, at); }
  void Give(Call&) {}
};

template <class R, class Places, class... A>
struct Passing;
template <class R, size_t... I, class... A>
struct Passing<R, std::index_sequence<I...>, A...> {
  using Result = R;
  static constexpr const Parameter* parameters = parametersOf<A...>;

  template <auto M, class Self>
  static void CallMember(void* self, Call& call) {
    if constexpr ((isOut<A> || ...))
      Receive(call, [self](A... a) -> R { return (As<Self>(self)->*M)(static_cast<A&&>(a)...); });
    else if constexpr (std::is_void_v<R>)
      (As<Self>(self)->*M)(Take<A>(call, I)...);
    else
      Give<R>(call, (As<Self>(self)->*M)(Take<A>(call, I)...));
  }
  template <class F>
  static void CallFunction(Call& call, F function) {
    if constexpr ((isOut<A> || ...))
      Receive(call, function);
    else if constexpr (std::is_void_v<R>)
      function(Take<A>(call, I)...);
    else
      Give<R>(call, function(Take<A>(call, I)...));
  }

 private:
  // The place of the parameter among those that are arguments.
  static constexpr int Place(size_t parameter) {
    int place = 0;
    for (size_t i = 0; i < parameter; ++i) place += parameters[i].kind != Kind::Out;
    return place;
  }
  template <class F>
  static void Receive(Call& call, F function) {
    std::tuple<Received<A>...> received;
    if constexpr (std::is_void_v<R>)
      function(std::get<I>(received).Pass(call, Place(I))...);
    else
      detail::Give<R>(call, function(std::get<I>(received).Pass(call, Place(I))...));
    (std::get<I>(received).Give(call), ...);
  }
};

template <class M>
struct Signature;
template <class R, class T, class... A>
struct Signature<R (T::*)(A...)> : Passing<R, std::index_sequence_for<A...>, A...> {
  template <auto M, class Self>
  static constexpr auto call = &Signature::template CallMember<M, Self>;
};
template <class R, class T, class... A>
struct Signature<R (T::*)(A...) const> : Signature<R (T::*)(A...)> {};
template <class R, class T, class... A>
struct Signature<R (T::*)(A...) noexcept> : Signature<R (T::*)(A...)> {};
template <class R, class T, class... A>
struct Signature<R (T::*)(A...) const noexcept> : Signature<R (T::*)(A...)> {};
template <class R, class... A>
struct Signature<R (*)(A...)> : Passing<R, std::index_sequence_for<A...>, A...> {
  template <auto F>
  static void Call(void*, engine::Call& call) {
    Signature::CallFunction(call, F);
  }
};
template <class R, class... A>
struct Signature<R (*)(A...) noexcept> : Signature<R (*)(A...)> {};

// A function that serves as a member: it takes the object first.
template <class F>
struct Extension;
template <class R, class S, class... A>
struct Extension<R (*)(S, A...)> : Passing<R, std::index_sequence_for<A...>, A...> {
  template <auto F, class Self>
  static void Call(void* self, engine::Call& call) {
    Extension::CallFunction(call, [self](A... a) -> R {
      if constexpr (std::is_pointer_v<S>)
        return F(As<Self>(self), static_cast<A&&>(a)...);
      else
        return F(*As<Self>(self), static_cast<A&&>(a)...);
    });
  }
  template <auto F, class Self>
  static constexpr auto call = &Call<F, Self>;
};

// Lambdas without captures are functions.
template <auto M>
constexpr auto Plain() {
  if constexpr (std::is_class_v<decltype(M)>)
    return +M;
  else
    return M;
}
template <auto M>
using MemberOf = typename std::conditional_t<std::is_member_pointer_v<decltype(Plain<M>())>,
                                             std::type_identity<Signature<decltype(Plain<M>())>>,
                                             std::type_identity<Extension<decltype(Plain<M>())>>>::type;

}  // namespace detail

template <class... A>
struct OverloadOf {
  template <class R, class T>
  constexpr auto operator()(R (T::*method)(A...)) const {
    return method;
  }
  template <class R, class T>
  constexpr auto operator()(R (T::*method)(A...) const) const {
    return method;
  }
  template <class R>
  constexpr auto operator()(R (*function)(A...)) const {
    return function;
  }
};
// Picks one of several operations of the same name: .Method<Overload<int>(&B::SetPos)>().
template <class... A>
inline constexpr OverloadOf<A...> Overload{};

namespace detail {

// Pointers, and lists of them, whose use through null is a crash; a Ref or a Held throws.
template <class T>
inline constexpr bool isUnchecked = std::is_pointer_v<T>;
template <class T>
inline constexpr bool isUnchecked<std::shared_ptr<T>> = true;
template <PointerList T>
inline constexpr bool isUnchecked<T> = isUnchecked<typename T::value_type>;

}  // namespace detail

// Whether a field's value may hold references into an object tree, which a copy of the tree redirects.
template <class T>
inline constexpr bool mayRefer = !std::is_arithmetic_v<T> && !std::is_enum_v<T> && !detail::Tuple<T>;
template <>
inline constexpr bool mayRefer<std::string> = false;
template <class T>
inline constexpr bool mayRefer<Held<T>> = false;
template <class T>
inline constexpr bool mayRefer<std::shared_ptr<T>> = false;
template <class T>
inline constexpr bool mayRefer<std::vector<T>> = mayRefer<T>;

template <class T>
class Class {
 public:
  explicit Class(ClassInfo& info) : info_(info) {}

  template <class B>
  Class& Base() {
    info_.base_ = &classOf<B>;
    return *this;
  }

  Class& Scriptable() {
    info_.isScriptable_ = true;
    return *this;
  }

  // An enumeration that lies in this class or is used by it, with all its enumerators.
  template <auto First, decltype(First)... Others>
  Class& Enum(std::string_view name = {}) {
    static constexpr int64_t values[] = {static_cast<int64_t>(First), static_cast<int64_t>(Others)...};
    enumOf<decltype(First)> =
        info_.AddEnum(name, typeid(First), detail::Spelling<First, Others...>(), values);
    return *this;
  }

  // Scripts may give nil, or a destroyed object, for the pointers of the member described last: for all, or
  // for the given arguments, counted from 1. Fields that are a Ref or a Held, or have a setter, take nil
  // anyway.
  Class& AllowNil(std::same_as<int> auto... arguments) {
    info_.AllowNil({arguments...});
    return *this;
  }

  template <auto M>
  Class& Field(std::string_view name = {}) {
    using V = typename detail::Member<decltype(M)>::Value;
    name = detail::MemberName(name, detail::Spelling<M>());
    if constexpr (requires { typename V::Listener; }) Event<M>(name);
    if constexpr (!detail::isEvent<V>) {
      ClassInfo::Field& field = info_.AddField(
          name, [](void* self, Call& call) { detail::Give<const V&>(call, detail::As<T>(self)->*M); },
          [](void* self, Call& call) {
            if constexpr (std::same_as<V, std::string_view>)
              detail::As<T>(self)->*M = detail::KeepText(call.Text(0));
            else
              detail::As<T>(self)->*M = detail::Take<V>(call, 0);
          },
          detail::isUnchecked<V> ? detail::parametersOf<V> : nullptr);
      field.copy = [](void* self, const void* from) { detail::As<T>(self)->*M = detail::As<T>(from)->*M; };
      field.refers = mayRefer<V>;
    }
    return *this;
  }

  template <auto Get, auto Set>
  Class& Field(std::string_view name = {}) {
    ClassInfo::Field& field = info_.AddField(detail::MemberName(name, detail::Spelling<Get>()), Thunk<Get>(),
                                             Thunk<Set>(), nullptr);
    field.copy = [](void* self, const void* from) {
      (detail::As<T>(self)->*Set)((detail::As<T>(from)->*Get)());
    };
    field.refers = mayRefer<std::remove_cvref_t<typename detail::MemberOf<Get>::Result>>;
    return *this;
  }

  // Read and written by functions that many classes share.
  Class& Field(std::string_view name, ClassInfo::Reader read, ClassInfo::Writer write) {
    info_.AddField(name, read.run, write.run, nullptr);
    return *this;
  }

  // Without a setter it can only be read.
  template <auto Get, auto Set = nullptr>
  Class& Property(std::string_view name = {}) {
    const Parameter* value = nullptr;
    if constexpr (!std::is_null_pointer_v<decltype(Set)>) value = detail::MemberOf<Set>::parameters;
    info_.AddField(detail::MemberName(name, detail::Spelling<Get>()), Thunk<Get>(), Thunk<Set>(), value);
    return *this;
  }

  // A member function, or a function that takes the object first.
  template <auto M>
  Class& Method(std::string_view name = {}) {
    info_.AddMethod(detail::MemberName(name, detail::Spelling<M>()), Thunk<M>(),
                    detail::MemberOf<M>::parameters, false);
    return *this;
  }

  // A member of type Event, or an operation that returns one by reference.
  template <auto M>
  Class& Event(std::string_view name = {}) {
    info_.AddEvent(
        detail::MemberName(name, detail::Spelling<M>()),
        [](void* self, Call& call) { call.GiveFlag(EventOf<M>(self).Add(Listener<M>(call))); },
        [](void* self, Call& call) {
          if (call.Count() == 0)
            detail::RemoveListeners(EventOf<M>(self));
          else
            call.GiveFlag(EventOf<M>(self).Remove(Listener<M>(call)));
        });
    return *this;
  }

  // A static function, or a static variable.
  template <auto S>
  Class& Static(std::string_view name = {}) {
    using V = std::remove_pointer_t<decltype(detail::Plain<S>())>;
    name = detail::MemberName(name, detail::Spelling<S>());
    if constexpr (std::is_function_v<V>) {
      info_.AddMethod(name, StaticThunk<S>(), detail::Signature<V*>::parameters, true);
    } else {
      ClassInfo::Thunk write = nullptr;
      if constexpr (!std::is_const_v<V>) write = [](void*, Call& call) { *S = detail::Take<V>(call, 0); };
      info_.AddStatic(
          name, [](void*, Call& call) { detail::Give<const V&>(call, *S); }, write,
          detail::isUnchecked<V> ? detail::parametersOf<V> : nullptr);
    }
    return *this;
  }
  template <auto Get, auto Set = nullptr>
  Class& StaticProperty(std::string_view name = {}) {
    const Parameter* value = nullptr;
    if constexpr (!std::is_null_pointer_v<decltype(Set)>)
      value = detail::Signature<decltype(detail::Plain<Set>())>::parameters;
    info_.AddStatic(detail::MemberName(name, detail::Spelling<Get>()), StaticThunk<Get>(), StaticThunk<Set>(),
                    value);
    return *this;
  }

  Class& Constant(std::string_view name, Value value) {
    info_.AddConstant(name, std::move(value));
    return *this;
  }

  // Scripts make one by New(...). It lives as long as they or a shared pointer hold it.
  template <class... A>
  Class& New() {
    using Signature = detail::Signature<Value (*)(A...)>;
    info_.AddMethod("New", &Signature::template Call<&Construct<A...>>, Signature::parameters, true);
    return *this;
  }

 private:
  template <auto M>
  static constexpr ClassInfo::Thunk Thunk() {
    if constexpr (std::is_same_v<decltype(M), std::nullptr_t>)
      return nullptr;
    else
      return detail::MemberOf<M>::template call<M, T>;
  }
  template <auto F>
  static constexpr ClassInfo::Thunk StaticThunk() {
    if constexpr (std::is_same_v<decltype(F), std::nullptr_t>)
      return nullptr;
    else
      return &detail::Signature<decltype(detail::Plain<F>())>::template Call<F>;
  }

  template <auto M>
  static auto& EventOf(void* self) {
    if constexpr (std::is_member_object_pointer_v<decltype(M)>)
      return detail::As<T>(self)->*M;
    else
      return (detail::As<T>(self)->*M)();
  }
  template <auto M>
  static auto Listener(Call& call) {
    return FromValue<typename std::remove_cvref_t<decltype(EventOf<M>(nullptr))>::Listener>(call.Any(0));
  }

  template <class... A>
  static Value Construct(A... arguments) {
    if constexpr (!std::is_base_of_v<Object, T>)
      return ToValue(std::make_shared<T>(static_cast<A&&>(arguments)...));
    else if constexpr (std::is_base_of_v<Asset, T>)
      return ToValue(Held<T>(new T(static_cast<A&&>(arguments)...)));
    else
      return ToValue(std::shared_ptr<T>(new T(static_cast<A&&>(arguments)...), Release()));
  }

  ClassInfo& info_;
};

template <class T>
void Register(std::string_view name) {
  ClassInfo& info = ClassInfo::Add(name, typeid(T));
  classOf<T> = &info;
  if constexpr (std::is_base_of_v<Object, T>) {
    info.cast_ = [](Object* object) -> void* { return static_cast<T*>(object); };
    info.search_ = [](Object* object) -> void* { return dynamic_cast<T*>(object); };
    info.toObject_ = [](void* pointer) -> Object* { return static_cast<T*>(pointer); };
    if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>)
      info.create_ = []() -> Object* { return new T; };
  }
  Class<T> type(info);
  Describe(type);
}
template <class T>
void Register() {
  Register<T>({});
}

}  // namespace engine
