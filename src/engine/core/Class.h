#pragma once

#include <string>
#include <string_view>
#include <tuple>
#include <typeinfo>
#include <vector>

#include "engine/core/Value.h"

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
//         .Property<&UI_Title::Visible, &UI_Title::SetVisible>("Visible")  // for scripts and code by name
//         only .Method<&UI_Title::Show>("Show");
//   }
//
// and its subsystem registers it by name: engine::Register<UI_Title>("UI_Title").
namespace engine {

template <class T>
class Class;

class ClassInfo {
 public:
  // Self is the Object* of an object, or the record's own address.
  struct Field {
    std::string name;
    Value (*read)(const void* self);
    void (*write)(void* self, const Value& value);         // null: can only be read
    void (*copy)(void* self, const void* from) = nullptr;  // authored fields only
    bool refers = false;                                   // may hold references into the own object tree
  };
  struct Method {
    std::string name;
    bool takesArgument;
    Value (*call)(void* self, const Value& argument);
  };

  const std::string& Name() const { return name_; }
  const ClassInfo* Base() const { return base_ ? *base_ : nullptr; }
  bool Is(const ClassInfo* other) const;

  // Own members first, then those of the bases; null when there is none.
  const Field* FindField(std::string_view name) const;
  // Operations with no or one argument, which can be called by name.
  const Method* FindMethod(std::string_view name) const;
  const std::vector<Field>& OwnFields() const { return fields_; }

  // A new object, or null for a class that can't be made by name. Its owner releases it.
  Object* Create() const { return create_ ? create_() : nullptr; }
  // The object as this class: what a T* of the class would hold, or null when it is none.
  void* Cast(Object* object) const;
  static const ClassInfo* Find(std::string_view name);
  // The description of the object's own class, or null.
  static const ClassInfo* Of(const Object& object);

 private:
  template <class T>
  friend class Class;
  template <class T>
  friend void Register(std::string_view name);

  static ClassInfo& Add(std::string_view name, const std::type_info& type);

  std::string name_;
  const ClassInfo* const* base_ = nullptr;
  std::vector<Field> fields_;
  std::vector<Method> methods_;
  Object* (*create_)() = nullptr;
  void* (*cast_)(Object*) = nullptr;
};

// The description of a class once it is registered; so classes that are only declared can be told, too.
template <class T>
inline const ClassInfo* classOf = nullptr;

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
  static const EnumInfo* Add(std::string_view name, std::vector<Member> members);

 private:
  std::string name_;
  std::vector<Member> members_;
};

template <class E>
inline const EnumInfo* enumOf = nullptr;

// Register<E>("UT_PrefabPoolManager.PrefabType", {{"PT_LOGIC", 0}, ...})
template <class E>
requires std::is_enum_v<E>
void RegisterEnum(std::string_view name, std::vector<EnumInfo::Member> members) {
  enumOf<E> = EnumInfo::Add(name, std::move(members));
}

// ---------------------------------------------------------------- between C++ types and Value

template <class T>
struct Convert;

template <class T>
T FromValue(const Value& value) {
  return Convert<std::remove_cvref_t<T>>::From(value);
}
template <class T>
Value ToValue(const T& content) {
  return Convert<std::remove_cvref_t<T>>::To(content);
}

namespace detail {

int64_t EnumFromValue(const Value& value, const EnumInfo* info);
// The object itself, its component or its scene object: whatever is of the wanted class. Throws when nothing
// is.
Object* Related(const Value& value, const ClassInfo* wanted);
// Writes the entries of a map into the fields of a record; unknown names are logged and skipped.
void WriteFields(void* record, const ClassInfo* type, const Value::Map& fields);

template <class T>
concept Tuple = std::same_as<T, Vector2> || std::same_as<T, Vector3> || std::same_as<T, Vector4> ||
    std::same_as<T, Quaternion> || std::same_as<T, Color> || std::same_as<T, Rect>;
Vector4 TupleFromValue(const Value& value, int parts);

}  // namespace detail

template <>
struct Convert<Value> {
  static Value From(const Value& value) { return value; }
  static Value To(const Value& value) { return value; }
};
template <>
struct Convert<bool> {
  static bool From(const Value& value) { return value.Flag(); }
  static Value To(bool flag) { return flag; }
};
template <std::integral T>
struct Convert<T> {
  static T From(const Value& value) {
    return static_cast<T>(std::is_signed_v<T> ? static_cast<uint64_t>(value.Integer()) : value.Unsigned());
  }
  static Value To(T number) { return number; }
};
template <std::floating_point T>
struct Convert<T> {
  static T From(const Value& value) { return static_cast<T>(value.Number()); }
  static Value To(T number) { return number; }
};
template <class T>
requires std::is_enum_v<T>
struct Convert<T> {
  static T From(const Value& value) { return static_cast<T>(detail::EnumFromValue(value, enumOf<T>)); }
  static Value To(T member) { return member; }
};
template <>
struct Convert<std::string> {
  static std::string From(const Value& value) { return value.IsNone() ? std::string() : value.Text(); }
  static Value To(const std::string& text) { return text; }
};
template <detail::Tuple T>
struct Convert<T> {
  static T From(const Value& value) {
    if (const T* same = value.As<T>()) return *same;
    const Vector4 parts = detail::TupleFromValue(value, sizeof(T) / sizeof(float));
    if constexpr (std::same_as<T, Vector2>)
      return {parts.x, parts.y};
    else if constexpr (std::same_as<T, Vector3>)
      return {parts.x, parts.y, parts.z};
    else
      return {parts.x, parts.y, parts.z, parts.w};
  }
  static Value To(const T& tuple) { return tuple; }
};
template <class T>
struct Convert<Ref<T>> {
  static Ref<T> From(const Value& value) {
    if constexpr (std::same_as<T, Object>) return value.ObjectOrNone();
    Object* object = detail::Related(value, classOf<T>);
    if (!object) return {};
    return Ref<T>(static_cast<T*>(classOf<T>->Cast(object)), object);
  }
  static Value To(const Ref<T>& object) { return object; }
};
template <class T>
struct Convert<Held<T>> {
  static Held<T> From(const Value& value) { return Convert<Ref<T>>::From(value); }
  static Value To(const Held<T>& asset) { return asset.Reference(); }
};
template <class T>
struct Convert<std::vector<T>> {
  static std::vector<T> From(const Value& value) {
    std::vector<T> items;
    for (const Value& item : value.Items()) items.push_back(FromValue<T>(item));
    return items;
  }
  static Value To(const std::vector<T>& items) {
    Value::List list;
    for (const auto& item : items) list.push_back(ToValue<T>(item));
    return Value(std::move(list));
  }
};
// A record with several owners stays the same record.
template <class T>
struct Convert<std::shared_ptr<T>> {
  static std::shared_ptr<T> From(const Value& value) {
    if (value.IsNone()) return nullptr;
    if (const Record* record = value.As<Record>(); record && record->type && record->type->Is(classOf<T>))
      return std::static_pointer_cast<T>(record->data);
    auto made = std::make_shared<T>();
    detail::WriteFields(made.get(), classOf<T>, value.Entries());
    return made;
  }
  static Value To(const std::shared_ptr<T>& record) {
    return record ? Value(Record{record, classOf<T>}) : Value();
  }
};
// A described record held by value is copied.
template <class T>
struct Convert {
  static T From(const Value& value) {
    if (const std::shared_ptr<T> record = Convert<std::shared_ptr<T>>::From(value)) return *record;
    return T();
  }
  static Value To(const T& record) { return Record{std::make_shared<T>(record), classOf<T>}; }
};

// ---------------------------------------------------------------- describing a class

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

template <class M>
struct Signature;
template <class R, class T, class... A>
struct Signature<R (T::*)(A...)> {
  using Result = R;
  using Arguments = std::tuple<std::remove_cvref_t<A>...>;
  static constexpr size_t count = sizeof...(A);
};
template <class R, class T, class... A>
struct Signature<R (T::*)(A...) const> : Signature<R (T::*)(A...)> {};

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
    info_.fields_.push_back(
        {std::string(name), [](const void* self) { return ToValue<V>(detail::As<T>(self)->*M); },
         [](void* self, const Value& value) { detail::As<T>(self)->*M = FromValue<V>(value); },
         [](void* self, const void* from) { detail::As<T>(self)->*M = detail::As<T>(from)->*M; },
         mayRefer<V>});
    return *this;
  }

  template <auto Get, auto Set>
  Class& Field(std::string_view name) {
    Property<Get, Set>(name);
    ClassInfo::Field& field = info_.fields_.back();
    field.copy = [](void* self, const void* from) {
      (detail::As<T>(self)->*Set)((detail::As<T>(from)->*Get)());
    };
    field.refers = mayRefer<std::remove_cvref_t<typename detail::Signature<decltype(Get)>::Result>>;
    return *this;
  }

  template <auto Get, auto Set = nullptr>
  Class& Property(std::string_view name) {
    using V = std::remove_cvref_t<typename detail::Signature<decltype(Get)>::Result>;
    void (*write)(void*, const Value&) = nullptr;
    if constexpr (!std::is_same_v<decltype(Set), std::nullptr_t>)
      write = [](void* self, const Value& value) {
        using A = std::tuple_element_t<0, typename detail::Signature<decltype(Set)>::Arguments>;
        if constexpr (std::is_pointer_v<A>)
          (detail::As<T>(self)->*Set)(FromValue<Ref<std::remove_pointer_t<A>>>(value));
        else
          (detail::As<T>(self)->*Set)(FromValue<A>(value));
      };
    info_.fields_.push_back({std::string(name),
                             [](const void* self) { return Result<V>((detail::As<T>(self)->*Get)()); },
                             write});
    return *this;
  }

  template <auto M>
  Class& Method(std::string_view name) {
    using S = detail::Signature<decltype(M)>;
    if constexpr (S::count <= 1)
      info_.methods_.push_back({std::string(name), S::count == 1, [](void* self, const Value& argument) {
                                  return Call<M, S>(detail::As<T>(self), argument);
                                }});
    return *this;
  }

 private:
  template <class V>
  static Value Result(const V& result) {
    if constexpr (std::is_pointer_v<V>)
      return ToValue(Ref<std::remove_pointer_t<V>>(result));
    else
      return ToValue<V>(result);
  }
  template <auto M, class S>
  static Value Call(T* self, [[maybe_unused]] const Value& argument) {
    const auto call = [&]() -> decltype(auto) {
      if constexpr (S::count == 0) {
        return (self->*M)();
      } else {
        using A = std::tuple_element_t<0, typename S::Arguments>;
        if constexpr (std::is_pointer_v<A>)
          return (self->*M)(FromValue<Ref<std::remove_pointer_t<A>>>(argument));
        else
          return (self->*M)(FromValue<A>(argument));
      }
    };
    if constexpr (std::is_void_v<typename S::Result>) {
      call();
      return {};
    } else {
      return Result<std::remove_cvref_t<typename S::Result>>(call());
    }
  }

  ClassInfo& info_;
};

template <class T>
void Register(std::string_view name) {
  ClassInfo& info = ClassInfo::Add(name, typeid(T));
  classOf<T> = &info;
  if constexpr (std::is_base_of_v<Object, T>) {
    info.cast_ = [](Object* object) -> void* { return static_cast<T*>(object); };
    if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>)
      info.create_ = []() -> Object* { return new T; };
  }
  Class<T> type(info);
  Describe(type);
}

}  // namespace engine
