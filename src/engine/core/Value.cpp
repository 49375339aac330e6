/*
 * Reads the content of a Value as the type that a caller wants. Each reader picks the alternatives
 * it can convert and hands the rest to Refuse, which throws a ValueError naming both kinds. None
 * reads as false, as no object and as an empty list or map, but is refused as a number or a text.
 */
#include "engine/core/Value.h"

#include <cmath>

#include "engine/core/ClassInfo.h"
#include "engine/core/Convert.h"

namespace engine {
namespace {

[[noreturn]] void Refuse(const char* wanted, const Value& value) {
  // In the order of Value::Content, whose index picks the name; the assertion below compares only
  // the counts.
  static constexpr const char* kinds[] = {
      "nothing",   "a flag",   "a number",         "a number", "a number", "a number", "a number",
      "a text",    "a vector", "a vector",         "a vector", "a turn",   "a colour", "a rectangle",
      "an object", "a record", "a script's value", "a list",   "a map",    "a map"};
  static_assert(std::size(kinds) == std::variant_size_v<Value::Content>);
  throw ValueError(std::string("expected ") + wanted + ", got " + kinds[value.Raw().index()]);
}

// Converts like a cast, but a number outside the range takes the nearest end.
template <class T>
T Whole(double number) {
  if (std::isnan(number)) return 0;
  if (number <= static_cast<double>(std::numeric_limits<T>::min())) return std::numeric_limits<T>::min();
  // Equality counts as too large: the greatest int64_t becomes 2^63 as a double, one more than
  // fits, and casting that would be undefined.
  if (number >= static_cast<double>(std::numeric_limits<T>::max())) return std::numeric_limits<T>::max();
  return static_cast<T>(number);
}

template <class T>
T ReadNumber(const Value& value) {
  return std::visit(
      [&](const auto& content) -> T {
        using C = std::decay_t<decltype(content)>;
        // Only a double is clamped, while integers are cast: as Unsigned, -1.0 gives 0 but an
        // int32_t of -1 gives 2^64 - 1. Text is read for whole numbers only, so Number refuses it.
        if constexpr (std::is_same_v<C, double> && std::is_integral_v<T>)
          return Whole<T>(content);
        else if constexpr (std::is_same_v<C, std::string> && std::is_integral_v<T>)
          return static_cast<T>(detail::LongFromText(content));  // as scripts may write ids
        else if constexpr (std::is_arithmetic_v<C> && !std::is_same_v<C, bool>)
          return static_cast<T>(content);
        else
          Refuse("a number", value);
      },
      value.Raw());
}

}  // namespace

bool Value::IsNone() const {
  if (const auto* object = As<Ref<Object>>()) return !*object;
  return As<std::monostate>();
}

bool Value::Flag() const {
  if (const bool* flag = As<bool>()) return *flag;
  // An object that is gone reads as false; one that still exists is refused.
  if (IsNone()) return false;
  Refuse("a flag", *this);
}

int64_t Value::Integer() const {
  return ReadNumber<int64_t>(*this);
}
uint64_t Value::Unsigned() const {
  return ReadNumber<uint64_t>(*this);
}
double Value::Number() const {
  return ReadNumber<double>(*this);
}

const std::string& Value::Text() const {
  if (const auto* text = As<std::string>()) return *text;
  Refuse("a text", *this);
}

Ref<Object> Value::ObjectOrNone() const {
  if (const auto* object = As<Ref<Object>>()) return *object;
  // A record passes only if its type is an Object's; one without data or type is refused.
  if (const Record* shared = As<Record>(); shared && shared->data && shared->type && shared->type->IsObject())
    return shared->type->ToObject(shared->data.get());
  if (As<std::monostate>()) return {};
  Refuse("an object", *this);
}

const Value::List& Value::Items() const {
  static const List empty;
  if (const auto* list = As<std::shared_ptr<const List>>()) return **list;
  // This list belongs to the script's side and is good only until the next call, so copy what must
  // last longer.
  if (const auto* script = As<std::shared_ptr<ScriptReference>>()) return (*script)->Items();
  if (As<std::monostate>()) return empty;
  Refuse("a list", *this);
}

const Value::Map& Value::Entries() const {
  static const Map empty;
  if (const auto* map = As<std::shared_ptr<const Map>>()) return **map;
  if (As<std::monostate>()) return empty;
  Refuse("a map", *this);
}

Value::Pairs Value::AllPairs() const {
  if (const auto* pairs = As<std::shared_ptr<const Pairs>>()) return **pairs;
  if (const auto* script = As<std::shared_ptr<ScriptReference>>()) return (*script)->Pairs();
  Pairs pairs;
  // Keys become text Values here. None gives no pairs, and Entries refuses whatever is no map.
  for (const auto& [key, value] : Entries()) pairs.emplace_back(key, value);
  return pairs;
}

}  // namespace engine
