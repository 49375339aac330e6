/*
 * Copies a parsed JSON tree into the engine's own Value tree, calling itself for the items of
 * arrays and objects.
 */
#include "engine/assets/JsonValue.h"

namespace engine {

static Value ValueAt(const Json& json, int depth) {
  constexpr int deepest = 100;
  // The outermost value has depth 0, so one at depth 100 still passes and one at 101 throws, which
  // bounds the stack.
  if (depth > deepest) throw std::runtime_error("values are nested too deeply");
  switch (json.type()) {
    case Json::value_t::boolean:
      return json.get<bool>();
    case Json::value_t::number_integer:
      return json.get<int64_t>();
    case Json::value_t::number_unsigned:
      return json.get<uint64_t>();
    case Json::value_t::number_float:
      return json.get<double>();
    case Json::value_t::string:
      return json.get_ref<const std::string&>();
    case Json::value_t::array: {
      Value::List items;
      for (const Json& item : json) items.push_back(ValueAt(item, depth + 1));
      return Value(std::move(items));
    }
    case Json::value_t::object: {
      Value::Map entries;
      for (const auto& [name, item] : json.items()) entries.Set(name, ValueAt(item, depth + 1));
      return Value(std::move(entries));
    }
    // A JSON null ends here and becomes a default-made Value, not an error.
    default:
      return {};
  }
}

Value ValueOf(const Json& json) {
  return ValueAt(json, 0);
}

}  // namespace engine
