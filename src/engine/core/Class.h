#pragma once

#include <string>
#include <string_view>
#include <tuple>
#include <typeinfo>
#include <vector>

#include "engine/core/Convert.h"

// Each class that templates, messages by name or scripts reach describes its members once, beside its code:
//
//   class UI_Title : public engine::Behaviour {
//     friend void Describe(engine::Class<UI_Title>& type);   // opens the private fields, too
//     ...
//   };
//   void Describe(engine::Class<UI_Title>& type) {
//     type.Base<engine::Behaviour>()
//         .Field<&UI_Title::m_kText>("m_kText")                            // authored in templates
//         .Field<&UI_Title::Size, &UI_Title::SetSize>("Size")              // the same, through operations
//         .Property<&UI_Title::Visible, &UI_Title::SetVisible>("Visible")  // only by scripts and by name
//         .Method<&UI_Title::Show>("Show")                                 // overloads may share a name
//         .Event<&UI_Title::Closed>("Closed")
//         .Static<&UI_Title::Count>("Count")                               // a function or a variable
//         .StaticProperty<&UI_Title::Instance>("Instance")
//         .Constant("Limit", 5)
//         .New<std::string>();                                             // scripts may make one
//   }
//
// and its subsystem registers it by name: engine::Register<UI_Title>("UI_Title"). A nested class carries the
// name of its outer one: "UI_Title.Entry". References to non-const plain values are further results.
namespace engine {

class Asset;
template <class T>
class Class;

class ClassInfo {
 public:
  // Self is the Object* of an object, or the record's own address. It is null for static members.
  struct Reader {
    void (*run)(void* self, Call& call);
    Value operator()(const void* self) const;
  };
  struct Writer {
    void (*run)(void* self, Call& call) = nullptr;
    explicit operator bool() const { return run; }
    void operator()(void* self, const Value& value) const;
  };
  struct Operation {
    void (*run)(void* self, Call& call);
    Value operator()(void* self, const Value& argument = {}) const;
  };

  struct Field {
    std::string name;
    Reader read;
    Writer write;                                          // none: can only be read
    void (*copy)(void* self, const void* from) = nullptr;  // authored fields only
    bool refers = false;                                   // may hold references into the own object tree
    bool isStatic = false;
  };
  struct Method {
    std::string name;
    Operation call;
    const Parameter* parameters;  // ended by one of kind None
    bool isStatic = false;

    int Parameters() const;
  };
  struct Event {
    std::string name;
    // Each takes a function; to remove none is to remove all.
    Operation add, remove;
  };

  const std::string& Name() const { return name_; }
  const ClassInfo* Base() const { return base_ ? *base_ : nullptr; }
  bool Is(const ClassInfo* other) const;
  // Whether it derives from Object; others are plain records.
  bool IsObject() const { return cast_; }

  // Own members first, then those of the bases; null when there is none.
  const Field* FindField(std::string_view name) const;
  // Operations with no or one argument, which can be called by name. Of several the one that suits it best.
  const Method* FindMethod(std::string_view name, const Value& argument = {}) const;
  const Event* FindEvent(std::string_view name) const;

  const std::vector<Field>& OwnFields() const { return fields_; }
  const std::vector<Field>& OwnStatics() const { return statics_; }
  const std::vector<Method>& OwnMethods() const { return methods_; }  // those of one name are overloads
  const std::vector<Event>& OwnEvents() const { return events_; }
  const std::vector<std::pair<std::string, Value>>& OwnConstants() const { return constants_; }

  // A new object, or null for a class that can't be made by name. Its owner releases it.
  Object* Create() const { return create_ ? create_() : nullptr; }
  // The object as this class: what a T* of the class would hold, or null when it is none.
  void* Cast(Object* object) const;
  // The same for an object that is known to be one.
  void* CastKnown(Object* object) const { return cast_(object); }
  // The object that such a T* points to.
  Object* ToObject(void* pointer) const { return toObject_(pointer); }

  static const ClassInfo* Find(std::string_view name);
  // In the order in which they were registered.
  static std::vector<const ClassInfo*> All();
  // The description of the object's own class, or null.
  static const ClassInfo* Of(const Object& object);

 private:
  template <class T>
  friend class Class;
  template <class T>
  friend void Register(std::string_view name);

  using Thunk = void (*)(void* self, Call& call);
  static ClassInfo& Add(std::string_view name, const std::type_info& type);
  Field& AddField(std::string_view name, Thunk read, Thunk write);
  void AddStatic(std::string_view name, Thunk read, Thunk write);
  void AddMethod(std::string_view name, Thunk run, const Parameter* parameters, bool isStatic);
  void AddEvent(std::string_view name, Thunk add, Thunk remove);

  std::string name_;
  const ClassInfo* const* base_ = nullptr;
  std::vector<Field> fields_;
  std::vector<Field> statics_;
  std::vector<Method> methods_;
  std::vector<Event> events_;
  std::vector<std::pair<std::string, Value>> constants_;
  Object* (*create_)() = nullptr;
  void* (*cast_)(Object*) = nullptr;
  void* (*search_)(Object*) = nullptr;  // the same for an object of any class
  Object* (*toObject_)(void*) = nullptr;
};

// The one among operations of the same name that suits the arguments best, or null.
const ClassInfo::Method* Choose(std::span<const ClassInfo::Method* const> overloads, Call& call);

// An enumeration's members by name and back.
class EnumInfo {
 public:
  struct Member {
    std::string name;
    int64_t value;
  };
  const std::string& Name() const { return name_; }
  const std::vector<Member>& Members() const { return members_; }
  const int64_t* ValueOf(std::string_view member) const;
  // The first member of that value, or null.
  const std::string* NameOf(int64_t value) const;

  static const EnumInfo* Find(std::string_view name);
  static std::vector<const EnumInfo*> All();
  static const EnumInfo* Add(std::string_view name, std::vector<Member> members);

 private:
  std::string name_;
  std::vector<Member> members_;
};

// Register<E>("UT_PrefabPoolManager.PrefabType", {{"PT_LOGIC", 0}, ...})
template <class E>
requires std::is_enum_v<E>
void RegisterEnum(std::string_view name, std::vector<EnumInfo::Member> members) {
  enumOf<E> = EnumInfo::Add(name, std::move(members));
}

// ---------------------------------------------------------------- the wrappers of members

namespace detail {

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
// Picks one of several operations of the same name: .Method<Overload<int>(&B::SetPos)>("SetPos").
template <class... A>
inline constexpr OverloadOf<A...> Overload{};

// Whether a field's value may hold references into an object tree, which a copy of the tree aims anew.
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

  template <auto M>
  Class& Field(std::string_view name) {
    using V = typename detail::Member<decltype(M)>::Value;
    if constexpr (requires { typename V::Listener; }) Event<M>(name);
    if constexpr (!detail::isEvent<V>) {
      ClassInfo::Field& field = info_.AddField(
          name, [](void* self, Call& call) { detail::Give<const V&>(call, detail::As<T>(self)->*M); },
          [](void* self, Call& call) {
            if constexpr (std::same_as<V, std::string_view>)
              detail::As<T>(self)->*M = detail::KeepText(call.Text(0));
            else
              detail::As<T>(self)->*M = detail::Take<V>(call, 0);
          });
      field.copy = [](void* self, const void* from) { detail::As<T>(self)->*M = detail::As<T>(from)->*M; };
      field.refers = mayRefer<V>;
    }
    return *this;
  }

  template <auto Get, auto Set>
  Class& Field(std::string_view name) {
    Property<Get, Set>(name);
    ClassInfo::Field& field = info_.fields_.back();
    field.copy = [](void* self, const void* from) {
      (detail::As<T>(self)->*Set)((detail::As<T>(from)->*Get)());
    };
    field.refers = mayRefer<std::remove_cvref_t<typename detail::MemberOf<Get>::Result>>;
    return *this;
  }

  // Read and written by functions that many classes share.
  Class& Field(std::string_view name, ClassInfo::Reader read, ClassInfo::Writer write) {
    info_.AddField(name, read.run, write.run);
    return *this;
  }

  // Without a setter it can only be read.
  template <auto Get, auto Set = nullptr>
  Class& Property(std::string_view name) {
    info_.AddField(name, Thunk<Get>(), Thunk<Set>());
    return *this;
  }

  // A member function, or a function that takes the object first.
  template <auto M>
  Class& Method(std::string_view name) {
    info_.AddMethod(name, Thunk<M>(), detail::MemberOf<M>::parameters, false);
    return *this;
  }

  // A member of type Event, or an operation that returns one by reference.
  template <auto M>
  Class& Event(std::string_view name) {
    info_.AddEvent(
        name, [](void* self, Call& call) { call.GiveFlag(EventOf<M>(self).Add(Listener<M>(call))); },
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
  Class& Static(std::string_view name) {
    using V = std::remove_pointer_t<decltype(detail::Plain<S>())>;
    if constexpr (std::is_function_v<V>) {
      info_.AddMethod(name, StaticThunk<S>(), detail::Signature<V*>::parameters, true);
    } else {
      ClassInfo::Thunk write = nullptr;
      if constexpr (!std::is_const_v<V>) write = [](void*, Call& call) { *S = detail::Take<V>(call, 0); };
      info_.AddStatic(
          name, [](void*, Call& call) { detail::Give<const V&>(call, *S); }, write);
    }
    return *this;
  }
  template <auto Get, auto Set = nullptr>
  Class& StaticProperty(std::string_view name) {
    info_.AddStatic(name, StaticThunk<Get>(), StaticThunk<Set>());
    return *this;
  }

  Class& Constant(std::string_view name, Value value) {
    info_.constants_.emplace_back(name, std::move(value));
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

}  // namespace engine
