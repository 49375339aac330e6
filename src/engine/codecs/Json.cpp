#include "engine/codecs/Json.h"

#include <stdexcept>

namespace engine {

Json ReadJson(std::string_view text) {
  return Json::parse(text);
}

std::string WriteJson(const Json& json, int indent) {
  return json.dump(indent, ' ', false, Json::error_handler_t::replace);
}

std::string TextOf(const Json& value) {
  switch (value.type()) {
    case Json::value_t::null:
      return {};
    case Json::value_t::string:
      return value.get<std::string>();
    case Json::value_t::boolean:
      return ToText(value.get<bool>());
    case Json::value_t::number_integer:
      return ToText(value.get<int64_t>());
    case Json::value_t::number_unsigned:
      return ToText(value.get<uint64_t>());
    case Json::value_t::number_float:
      return ExactText(value.get<double>());
    default:
      throw std::invalid_argument("a JSON value without a text of its own");
  }
}

}  // namespace engine
