#pragma once

#include <algorithm>
#include <charconv>
#include <optional>
#include <string_view>

namespace Protocol {

// The first number under a key in a text such as "a=1|b=2.5". Pieces of another form are passed over.
template <class T>
std::optional<T> KeyedNumber(std::string_view text, char separator, std::string_view key) {
  while (!text.empty()) {
    const std::string_view piece = text.substr(0, text.find(separator));
    text.remove_prefix(std::min(text.size(), piece.size() + 1));
    if (piece.size() <= key.size() || !piece.starts_with(key) || piece[key.size()] != '=') continue;
    const std::string_view digits = piece.substr(key.size() + 1);
    if (digits.find_first_not_of("-.0123456789") != digits.npos) continue;
    T number{};
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    if (error == std::errc() && end == digits.data() + digits.size()) return number;
  }
  return {};
}

}  // namespace Protocol
