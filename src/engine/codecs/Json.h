#pragma once

// Include this in source files only: it takes long to compile.
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "engine/codecs/Text.h"

namespace engine {

// Objects keep their keys in order. Read members with at(), which throws when the key is missing.
using Json = nlohmann::ordered_json;

// Throws std::exception with the place of the fault. That is also where arrays and objects are nested more
// than 256 deep, since code that walks such a value would overflow the stack, or after so many values.
Json ReadJson(std::string_view text, int mostValues = 1'000'000);
// On one line, or over several with an indent. Never fails: damaged UTF-8 is replaced.
std::string WriteJson(const Json& json, int indent = -1);

// A text as it is, a number in plain digits, "True" or "False"; empty for null. Others throw.
std::string TextOf(const Json& value);

// A number that may also be given as text; none when it is neither or doesn't fit.
template <class T>
std::optional<T> NumberOf(const Json& value) {
  if (!value.is_number() && !value.is_string()) return std::nullopt;
  return ReadNumber<T>(TextOf(value));
}

}  // namespace engine
