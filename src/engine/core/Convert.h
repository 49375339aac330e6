/*
 * Converts between C++ types and Value through the specializations of Convert, where From reads a
 * Value and To makes one. Containers, optionals and callbacks convert their contents through the
 * same templates, and a type that no specialization matches is taken for a described record and
 * copied. For calls by name, ParameterOf works out at compile time what a parameter accepts, Take
 * fetches the argument in that form, and Give hands back the result. Descriptions are reached
 * through classOf and enumOf, which must be filled by registration before a conversion needs them.
 */
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/core/Call.h"
#include "engine/core/Event.h"
#include "engine/core/ScriptReference.h"

// How C++ types become values and back, and how they are passed in a call by name.
namespace engine {

// The description of a class, null until it is registered. The class need not be complete.
template <class T>
inline const ClassInfo* classOf = nullptr;
// Null until registration, like classOf. ParameterOf stores the address of this variable and not
// its value, so parameter tables that are constants still see a description registered later.
template <class E>
inline const EnumInfo* enumOf = nullptr;

// As a last parameter: all further arguments of a call by name.
struct Rest : Value::List {
  using Value::List::List;
};

// ---------------------------------------------------------------- between C++ types and Value

template <class T>
struct Convert;

template <class T>
T FromValue(const Value& value) {
  // Const and references are stripped first, since the specializations are written for bare types.
  return Convert<std::remove_cvref_t<T>>::From(value);
}
template <class T>
Value ToValue(const T& content) {
  return Convert<std::remove_cvref_t<T>>::To(content);
}

namespace detail {

int64_t EnumFromValue(const Value& value, const EnumInfo* info);
int64_t EnumFromText(std::string_view member, const EnumInfo* info);
// The value's object, its component or its scene object, or its record: whatever is of the wanted class.
// Throws when nothing is.
Call::Target Related(const Value& value, const ClassInfo* wanted);
// Writes the entries of a map into the fields of a record; unknown names are logged and skipped.
void WriteFields(void* record, const ClassInfo* type, const Value::Map& fields);
void WriteFields(void* record, const ClassInfo* type, const Value& fields);
// What a pointer of a described class refers to.
Value PointerToValue(void* pointer, const ClassInfo* type);
bool IsOf(const Record& record, const ClassInfo* type);
// A signed or unsigned decimal number; throws for any other text.
int64_t LongFromText(std::string_view text);
// Numbers are written as scripts write them.
std::string TextFromValue(const Value& value);
// Interns a text for the rest of the run: for fields that are a string_view.
std::string_view KeepText(std::string_view text);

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
    // The sign of T picks the reading, and both go through uint64_t to give the conditional one
    // type. The cast to T then keeps the low bits: -1 becomes 2^64 - 1 and is -1 again as an
    // int32_t, while 257 ends as 1 in a uint8_t. Nothing is thrown for a number that does not fit.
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
  static std::string From(const Value& value) { return detail::TextFromValue(value); }
  static Value To(const std::string& text) { return text; }
};
template <>
struct Convert<std::string_view> {
  static std::string_view From(const Value& value) {
    // The converted text is a temporary that ends with this statement, so the view has to point to
    // the interned copy. None gives an empty view and interns nothing.
    return value.IsNone() ? std::string_view() : detail::KeepText(detail::TextFromValue(value));
  }
  static Value To(std::string_view text) { return text; }
};
// Bytes are a text of any content.
template <>
struct Convert<std::vector<uint8_t>> {
  static std::vector<uint8_t> From(const Value& value) {
    // Anything but a text, none included, gives no bytes and no error.
    if (!value.IsText()) return {};
    return {value.Text().begin(), value.Text().end()};
  }
  static Value To(const std::vector<uint8_t>& bytes) { return std::string(bytes.begin(), bytes.end()); }
};
template <detail::Tuple T>
struct Convert<T> {
  static T From(const Value& value) {
    // A value that already holds this very type is copied as it is; only others are taken apart
    // into numbers.
    if (const T* same = value.As<T>()) return *same;
    // The number of parts follows from the size, which holds as long as these types consist of
    // floats alone: 3 for a Vector3. The four-part types share the last branch below.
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
    // Const is removed because classOf<const T> would be a different variable, which registering T
    // does not fill.
    const Call::Target target = detail::Related(value, classOf<std::remove_const_t<T>>);
    // A target can have a pointer without an object, as a plain record does. A Ref needs the
    // object, so the result is then empty.
    if (!target.object) return {};
    return Ref<T>(static_cast<T*>(target.pointer), target.object);
  }
  static Value To(const Ref<T>& object) { return Convert<T*>::To(object.Get()); }
};
template <class T>
struct Convert<T*> {
  static T* From(const Value& value) {
    return static_cast<T*>(detail::Related(value, classOf<std::remove_const_t<T>>).pointer);
  }
  static Value To(T* pointer) {
    return detail::PointerToValue(const_cast<std::remove_const_t<T>*>(pointer),
                                  classOf<std::remove_const_t<T>>);
  }
};
template <class T>
struct Convert<Held<T>> {
  static Held<T> From(const Value& value) { return Convert<Ref<T>>::From(value); }
  static Value To(const Held<T>& asset) { return asset.Reference(); }
};
template <class T>
struct Convert<std::optional<T>> {
  static std::optional<T> From(const Value& value) {
    // None is tested before T is converted, so an absent value stays distinct from a T made of
    // none, such as 0 or an empty text.
    if (value.IsNone()) return std::nullopt;
    return FromValue<T>(value);
  }
  static Value To(const std::optional<T>& content) { return content ? ToValue<T>(*content) : Value(); }
};
template <class T>
struct Convert<std::vector<T>> {
  static std::vector<T> From(const Value& value) {
    std::vector<T> items;
    // The loop runs over a List of its own, which lives until the loop ends. An item that can't be
    // converted throws, and the vector built so far is dropped.
    for (const Value& item : Value::List(value.Items())) items.push_back(FromValue<T>(item));
    return items;
  }
  static Value To(const std::vector<T>& items) {
    Value::List list;
    for (const auto& item : items) list.push_back(ToValue<T>(item));
    return Value(std::move(list));
  }
};
namespace detail {

template <class M, class K, class V>
struct ConvertMap {
  static M From(const Value& value) {
    M map;
    // Keys may coincide once converted, and the later pair then wins: with uint8_t keys, 1 and 257
    // both become 1. V needs a default constructor, as operator[] makes the entry before it is
    // assigned.
    for (const auto& [key, content] : value.AllPairs()) map[FromValue<K>(key)] = FromValue<V>(content);
    return map;
  }
  static Value To(const M& map) {
    Value::Pairs pairs;
    // The pairs keep the order in which the map is walked: sorted for std::map, unspecified for
    // std::unordered_map.
    for (const auto& [key, content] : map) pairs.emplace_back(ToValue<K>(key), ToValue<V>(content));
    return Value(std::move(pairs));
  }
};

}  // namespace detail
template <class K, class V>
struct Convert<std::map<K, V>> : detail::ConvertMap<std::map<K, V>, K, V> {};
template <class K, class V>
struct Convert<std::unordered_map<K, V>> : detail::ConvertMap<std::unordered_map<K, V>, K, V> {};
template <class K, class V>
struct Convert<OrderedMap<K, V>> : detail::ConvertMap<OrderedMap<K, V>, K, V> {};

// A function of a script as a callback: equal to another one of the same function.
template <class R, class... A>
struct ScriptCall {
  // Shared, so that the function lives as long as any copy of the callback.
  std::shared_ptr<ScriptReference> function;

  R operator()(A... arguments) const {
    // The extra Value at the end keeps the array from having no elements when there are no
    // arguments. The span leaves it out: two arguments make an array of three, of which two are
    // passed.
    const Value values[] = {ToValue<std::remove_cvref_t<A>>(arguments)..., Value()};
    const Value::List results = function->Call({values, sizeof...(A)});
    // Only the first result counts. A function that returns nothing gives none, which is then
    // converted to R like any other value.
    if constexpr (!std::is_void_v<R>) return FromValue<R>(results.empty() ? Value() : results.front());
  }
};
template <class R, class... A>
struct Convert<Callback<R(A...)>> {
  static Callback<R(A...)> From(const Value& value) {
    // None is an empty callback, which Event::Add turns down; any other value that is not a
    // function throws.
    if (value.IsNone()) return {};
    const auto* function = value.As<std::shared_ptr<ScriptReference>>();
    if (!function || !(*function)->IsFunction()) throw ValueError("expected a function");
    // Each conversion makes a new callback. The identity makes those of one function equal, so
    // Event::Add notices a duplicate and Event::Remove finds what an earlier conversion has added.
    return Callback<R(A...)>::WithIdentity((*function)->Identity(), ScriptCall<R, A...>{*function});
  }
  static Value To(const Callback<R(A...)>& callback) {
    if (!callback) return {};
    // A callback that came from a script goes back as the same function instead of being wrapped
    // once more.
    if (const auto* script = callback.template Function<ScriptCall<R, A...>>()) return script->function;
    // The wrapper captures a copy of the callback, as the reference passed in may end long before
    // the script calls it.
    return std::shared_ptr<ScriptReference>(
        std::make_shared<NativeFunction>([callback](std::span<const Value> arguments) {
          return Run(callback, arguments, std::index_sequence_for<A...>());
        }));
  }

 private:
  // The indices pair each parameter type with its argument. Missing arguments are read as none and
  // surplus ones are ignored: with parameters (int, bool) and one argument, index 1 is not below
  // 1, so the bool is converted from an empty Value.
  template <size_t... I>
  static Value::List Run(const Callback<R(A...)>& callback, [[maybe_unused]] std::span<const Value> arguments,
                         std::index_sequence<I...>) {
    if constexpr (std::is_void_v<R>) {
      callback(FromValue<A>(I < arguments.size() ? arguments[I] : Value())...);
      return {};
    } else {
      return {ToValue<R>(callback(FromValue<A>(I < arguments.size() ? arguments[I] : Value())...))};
    }
  }
};
// From returns a Callback, which becomes a Listener through the constructor that takes one. That
// constructor does not have the check on captures, which a ScriptCall could not pass because it
// holds its function.
template <class... A>
struct Convert<Listener<A...>> : Convert<Callback<void(A...)>> {};

// A record with several owners stays the same record.
template <class T>
struct Convert<std::shared_ptr<T>> {
  using Type = std::remove_const_t<T>;
  static std::shared_ptr<T> From(const Value& value) {
    if (value.IsNone()) return nullptr;
    // A record of the wanted class is shared and not copied, so both sides see each other's
    // changes.
    if (const Record* record = value.As<Record>(); record && detail::IsOf(*record, classOf<Type>))
      return std::static_pointer_cast<T>(record->data);
    // Other values, such as a table, are read as the fields of a new record. This needs a type
    // that can be made without arguments and is no Object; for the rest, the branch that throws is
    // compiled instead.
    if constexpr (std::is_default_constructible_v<Type> && !std::is_base_of_v<Object, Type>) {
      auto made = std::make_shared<Type>();
      detail::WriteFields(made.get(), classOf<Type>, value);
      return made;
    } else {
      throw ValueError("expected a shared object");
    }
  }
  static Value To(const std::shared_ptr<T>& record) {
    // Record holds its data without const, so a shared_ptr<const T> loses it here, and classOf is
    // asked for the bare type.
    return record ? Value(Record{std::const_pointer_cast<Type>(record), classOf<Type>}) : Value();
  }
};
template <>
struct Convert<std::shared_ptr<ScriptReference>> {
  static std::shared_ptr<ScriptReference> From(const Value& value) {
    const auto* reference = value.As<std::shared_ptr<ScriptReference>>();
    // Unlike the conversion to a Callback, this gives null for a value of another kind and does
    // not throw.
    return reference ? *reference : nullptr;
  }
  static Value To(const std::shared_ptr<ScriptReference>& reference) {
    return reference ? Value(reference) : Value();
  }
};
// A described record held by value is copied.
template <class T>
struct Convert {
  static T From(const Value& value) {
    // From shares an existing record or makes one from fields, and the content is copied out in
    // both cases. Null comes back for none, which gives a default T.
    if (const std::shared_ptr<T> record = Convert<std::shared_ptr<T>>::From(value)) return *record;
    return T();
  }
  // The Value gets a copy of its own: changes that a script makes to it do not reach the original.
  static Value To(const T& record) { return Record{std::make_shared<T>(record), classOf<T>}; }
};

// ---------------------------------------------------------------- arguments and results

namespace detail {

template <class T>
inline constexpr bool isEvent = false;
template <class... A>
inline constexpr bool isEvent<Event<A...>> = true;

template <class T>
inline constexpr bool isCollection = false;
template <class T>
inline constexpr bool isCollection<std::vector<T>> = true;
template <class K, class V>
inline constexpr bool isCollection<std::map<K, V>> = true;
template <class K, class V>
inline constexpr bool isCollection<std::unordered_map<K, V>> = true;
template <class K, class V>
inline constexpr bool isCollection<OrderedMap<K, V>> = true;

template <class T>
inline constexpr bool isHandle = std::is_pointer_v<T>;
template <class T>
inline constexpr bool isHandle<Ref<T>> = true;
template <class T>
inline constexpr bool isHandle<Held<T>> = true;
template <class T>
inline constexpr bool isHandle<std::shared_ptr<T>> = true;
// A reference to something in a script has no described class. As a handle, it would make
// ParameterOf ask for an object of one.
template <>
inline constexpr bool isHandle<std::shared_ptr<ScriptReference>> = false;

// The test for an iterator keeps out std::optional, which has a value_type too. Maps don't match
// either, even with pointers as content, because their value_type is a pair.
template <class T>
concept PointerList = isHandle<typename T::value_type> && requires { typename T::iterator; };

// Peels off one layer at a time until none of the specializations fits: const T* becomes const T
// and then T, and Held<const T> ends at T as well. The result is the type under which classOf is
// filled.
template <class T>
struct Pointee {
  using Type = T;
};
template <class T>
struct Pointee<T*> : Pointee<T> {};
template <class T>
struct Pointee<const T> : Pointee<T> {};
template <class T>
struct Pointee<Ref<T>> : Pointee<T> {};
template <class T>
struct Pointee<Held<T>> : Pointee<T> {};
template <class T>
struct Pointee<std::shared_ptr<T>> : Pointee<T> {};

template <class T>
inline constexpr bool isCallback = false;
template <class S>
inline constexpr bool isCallback<Callback<S>> = true;
// Needed although Listener derives from Callback: a partial specialization matches the type itself
// and not its bases.
template <class... A>
inline constexpr bool isCallback<Listener<A...>> = true;

// Types that are passed by value; all other classes need a description.
template <class T>
inline constexpr bool isPlain =
    std::is_arithmetic_v<T> || std::is_enum_v<T> || Tuple<T> || isHandle<T> || isCollection<T> ||
    isCallback<T> || std::same_as<T, std::string> || std::same_as<T, std::string_view> ||
    std::same_as<T, Value> || std::same_as<T, Rest>;

// A reference to a plain value that the call fills: no argument, but a further result.
template <class A>
inline constexpr bool isOut = std::is_lvalue_reference_v<A> && !std::is_const_v<std::remove_reference_t<A>> &&
                              isPlain<std::remove_cvref_t<A>>;

template <class T>
constexpr Kind TupleKind() {
  if (std::same_as<T, Vector2>) return Kind::Vector2;
  if (std::same_as<T, Vector3>) return Kind::Vector3;
  if (std::same_as<T, Vector4>) return Kind::Vector4;
  if (std::same_as<T, Quaternion>) return Kind::Quaternion;
  return std::same_as<T, Color> ? Kind::Color : Kind::Rect;
}

// For classes with a conversion of their own.
template <class T>
inline constexpr Kind kindOf = Kind::Any;

// The first branch that fits decides, so their order matters. A vector of uint8_t is a collection
// too, but has to be found as text before that test. Near the end, a class taken by value accepts
// any value, since Convert can build it, while pointers and references to described classes ask
// for an object. These two differ in the last entry, which is true for handles only.
template <class A>
constexpr Parameter ParameterOf() {
  using T = std::remove_cvref_t<A>;
  // Has to come first, or a reference to be filled would count as an argument of its type: int& is
  // Out, const int& is Int32.
  if constexpr (isOut<A>)
    return {Kind::Out};
  else if constexpr (std::same_as<T, bool>)
    return {Kind::Flag};
  else if constexpr (std::is_enum_v<T>)
    return {Kind::Int32, nullptr, &enumOf<T>};
  else if constexpr (std::is_integral_v<T>)
    return {sizeof(T) > 4 ? Kind::Int64 : Kind::Int32};
  else if constexpr (std::is_floating_point_v<T>)
    return {Kind::Float};
  else if constexpr (std::same_as<T, std::string> || std::same_as<T, std::string_view> ||
                     std::same_as<T, std::vector<uint8_t>>)
    return {Kind::Text};
  else if constexpr (Tuple<T>)
    return {TupleKind<T>()};
  else if constexpr (isCollection<T> || PointerList<T>)
    return {Kind::Table, nullptr, nullptr, PointerList<T>};
  else if constexpr (isCallback<T>)
    return {Kind::Function};
  else if constexpr (std::same_as<T, Rest>)
    return {Kind::Rest};
  else if constexpr (std::same_as<T, Value> || kindOf<T> != Kind::Any ||
                     !(isHandle<T> || std::is_reference_v<A>))
    return {kindOf<T>};
  else
    return {Kind::Object, &classOf<typename Pointee<T>::Type>, nullptr, isHandle<T>};
}
// The closing entry marks the end for code that gets only a pointer, and keeps the array from
// being empty: (int, bool&) gives Int32, Out, None.
template <class... A>
inline constexpr Parameter parametersOf[] = {ParameterOf<A>()..., {Kind::None}};

Rest TakeRest(Call& call, int at);
// Take dereferences the result without testing it, so this must not return null.
void* NeedTarget(Call& call, int at, const ClassInfo* wanted);

// The argument as the parameter type A takes it.
template <class A>
decltype(auto) Take(Call& call, int at) {
  using T = std::remove_cvref_t<A>;
  if constexpr (std::same_as<T, bool>) {
    return call.Flag(at);
  } else if constexpr (std::is_integral_v<T>) {
    // Types of up to four bytes are read as an int and cut to size; only wider ones take the long
    // way.
    return static_cast<T>(sizeof(T) > 4 ? call.Long(at) : call.Int(at));
  } else if constexpr (std::is_enum_v<T>) {
    // A script may name the member or give its number. Only a text needs the description of the
    // enumeration.
    if (call.KindAt(at) == Kind::Text) return static_cast<T>(EnumFromText(call.Text(at), enumOf<T>));
    return static_cast<T>(call.Int(at));
  } else if constexpr (std::is_floating_point_v<T>) {
    return static_cast<T>(call.Number(at));
  } else if constexpr (std::same_as<T, std::string> || std::same_as<T, std::string_view>) {
    // A string_view is not interned here, unlike in Convert: it refers to the text of the call and
    // must not be kept beyond it.
    return T(call.Text(at));
  } else if constexpr (std::same_as<T, Rest>) {
    return TakeRest(call, at);
  } else if constexpr (std::is_pointer_v<T>) {
    return static_cast<T>(call.At(at, classOf<typename Pointee<T>::Type>).pointer);
  } else if constexpr (!isPlain<T> && std::is_lvalue_reference_v<A> &&
                       !std::is_const_v<std::remove_reference_t<A>>) {
    // The parameter is bound to the script's own object or record, so what the operation changes
    // in it stays changed.
    return static_cast<A>(*static_cast<T*>(NeedTarget(call, at, classOf<T>)));
  } else if constexpr (!isPlain<T> && std::is_base_of_v<Object, T>) {
    // Objects are bound in place for const parameters too, whereas a described record falls to the
    // last branch and arrives as a converted copy.
    return static_cast<const T&>(*static_cast<T*>(NeedTarget(call, at, classOf<T>)));
  } else {
    // Returns a new value by value; for a const reference, the caller has to keep it alive until
    // the operation returns.
    return Convert<T>::From(call.Any(at));
  }
}

// Hands a result of the declared type R to the caller.
template <class R, class C>
void Give(Call& call, C&& result) {
  using T = std::remove_cvref_t<R>;
  if constexpr (std::same_as<T, bool>) {
    call.GiveFlag(result);
  } else if constexpr (std::is_enum_v<T> ||
                       (std::is_integral_v<T> && (sizeof(T) < 4 || std::same_as<T, int32_t>))) {
    // uint32_t and the 64-bit types are left to the last branch: as an int32_t, 4294967295 would
    // turn into -1.
    call.GiveInt(static_cast<int32_t>(result));
  } else if constexpr (std::is_floating_point_v<T>) {
    call.GiveNumber(result);
  } else if constexpr (std::same_as<T, std::string> || std::same_as<T, std::string_view>) {
    call.GiveText(result);
  } else if constexpr (std::is_pointer_v<T>) {
    using Type = typename Pointee<T>::Type;
    call.GiveTarget(const_cast<Type*>(result), classOf<Type>);
  } else if constexpr (!isPlain<T> && std::is_lvalue_reference_v<R> &&
                       !std::is_const_v<std::remove_reference_t<R>>) {
    // Only R still tells a returned reference from a value, since result is an lvalue in here
    // either way. A mutable reference hands out the original, which must therefore outlive the
    // call.
    call.GiveTarget(&result, classOf<T>);
  } else if constexpr (!isPlain<T> && std::is_base_of_v<Object, T>) {
    // An Object is never copied, so a const reference to one also gives the object itself.
    call.GiveTarget(const_cast<T*>(&result), classOf<T>);
  } else {
    // A described record returned by value or by const reference is copied into a new shared
    // record by Convert.
    call.Give(Convert<T>::To(result));
  }
}

}  // namespace detail
}  // namespace engine
