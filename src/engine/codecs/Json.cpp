#include "engine/codecs/Json.h"

#include <stdexcept>

namespace engine {

static void CheckSize(std::string_view text, int mostValues) {
  constexpr int maxDepth = 256;
  int depth = 0, values = 0;
  bool inString = false;
  for (size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (c == '"') {
      inString = !inString;
    } else if (inString) {
      if (c == '\\') ++i;
    } else if (c == '[' || c == '{') {
      if (++depth > maxDepth) throw std::runtime_error(Concat("JSON nested too deeply at byte ", i));
    } else if (c == ',') {
      if (++values == mostValues) throw std::runtime_error(Concat("JSON with too many values at byte ", i));
    } else if ((c == ']' || c == '}') && depth > 0) {
      --depth;
    }
  }
}

Json ReadJson(std::string_view text, int mostValues) {
  CheckSize(text, mostValues);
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
