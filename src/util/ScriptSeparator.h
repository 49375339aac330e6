#pragma once

#include <string_view>

#include "engine/core/Value.h"

// An operation that splits a text, as scripts call it: they give the separator as a text or as the
// character's number.
template <auto Parse>
auto SplitBy(std::string_view text, const engine::Value& separator) {
  return Parse(text, separator.IsText() ? separator.Text().at(0) : static_cast<char>(separator.Integer()));
}
