#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// The standard alphabet, filled up with "=".
std::string ToBase64(std::string_view bytes);
// None when the text is not whole and valid.
std::optional<std::string> FromBase64(std::string_view text);

}  // namespace engine
