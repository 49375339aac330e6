#include "engine/codecs/Text.h"

#include <charconv>
#include <cmath>
#include <cstdint>
#include <stdexcept>

namespace engine {
namespace {

// A finite number as decimal digits: 0.<digits> times ten to the power of <point>.
struct Decimal {
  bool negative = false;
  std::string digits;  // none for zero
  int point = 0;

  // The fewest digits that tell the number from its neighbours.
  template <class T>
  explicit Decimal(T value) : negative(value < 0) {
    char text[32];
    Take(text, std::to_chars(text, std::end(text), std::abs(value), std::chars_format::scientific).ptr);
  }
  // The given number of significant digits.
  template <class T>
  Decimal(T value, int precision) : negative(value < 0) {
    char text[32];
    const auto form = std::chars_format::scientific;
    Take(text, std::to_chars(text, std::end(text), std::abs(value), form, precision - 1).ptr);
  }

  // Keeps so many digits; a half is rounded up.
  void Round(int kept) {
    if (kept >= static_cast<int>(digits.size())) return;
    const bool up = kept >= 0 && digits[kept] >= '5';
    digits.resize(std::max(kept, 0));
    if (up) {
      while (!digits.empty() && digits.back() == '9') digits.pop_back();
      if (digits.empty()) {
        digits = "1";
        ++point;
      } else {
        ++digits.back();
      }
    }
    DropZeros();
  }

  std::string Plain(int decimals) const {
    std::string text(negative && !digits.empty() ? "-" : "");
    const auto digit = [&](int place) {
      return place >= 0 && place < static_cast<int>(digits.size()) ? digits[place] : '0';
    };
    if (point <= 0) text += '0';
    for (int place = 0; place < point; ++place) text += digit(place);
    if (decimals > 0) text += '.';
    for (int place = point; place < point + decimals; ++place) text += digit(place);
    return text;
  }

  // In plain decimals while the whole part has at most so many digits.
  std::string General(int longest) const {
    const int size = static_cast<int>(digits.size());
    if (point > -4 && point <= longest) return Plain(std::max(size - point, 0));
    std::string text(negative ? "-" : "");
    text += digits[0];
    if (size > 1) text.append(".").append(digits, 1);
    const std::string exponent = std::to_string(std::abs(point - 1));
    text += point > 0 ? "E+" : "E-";
    return text + (exponent.size() < 2 ? "0" : "") + exponent;
  }

 private:
  void Take(const char* text, const char* end) {
    for (; *text != 'e'; ++text)
      if (*text != '.') digits += *text;
    ++text;
    std::from_chars(*text == '+' ? text + 1 : text, end, point);
    ++point;
    DropZeros();
  }
  void DropZeros() {
    while (!digits.empty() && digits.back() == '0') digits.pop_back();
    if (digits.empty()) point = 1;
  }
};

template <class T>
std::string NotFinite(T value) {
  if (std::isnan(value)) return "NaN";
  return value > 0 ? "Infinity" : "-Infinity";
}

template <class T>
std::string Significant(T value, int digits) {
  return std::isfinite(value) ? Decimal(value, digits).General(digits) : NotFinite(value);
}

template <class T>
std::string Exact(T value) {
  return std::isfinite(value) ? Decimal(value).General(15) : NotFinite(value);
}

template <class T>
std::string Fixed(T value, int decimals) {
  if (!std::isfinite(value)) return NotFinite(value);
  Decimal decimal(value);
  decimal.Round(decimal.point + decimals);
  return decimal.Plain(decimals);
}

constexpr std::string_view blanks = " \t\n\v\f\r";

}  // namespace

std::string ToText(bool value) {
  return value ? "True" : "False";
}
std::string ToText(float value) {
  return Significant(value, 7);
}
std::string ToText(double value) {
  return Significant(value, 15);
}
std::string ExactText(float value) {
  return Exact(value);
}
std::string ExactText(double value) {
  return Exact(value);
}
std::string FixedText(float value, int decimals) {
  return Fixed(value, decimals);
}
std::string FixedText(double value, int decimals) {
  return Fixed(value, decimals);
}

std::string GroupedText(std::string number) {
  const size_t start = number.starts_with('-') ? 1 : 0;
  size_t place = std::min(number.find_first_not_of("0123456789", start), number.size());
  while (place > start + 3) number.insert(place -= 3, ",");
  return number;
}

template <class T>
std::optional<T> ReadNumber(std::string_view text) {
  text = Trim(text);
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  T value;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return value;
}

template <class T>
T ParseNumber(std::string_view text) {
  if (const std::optional<T> value = ReadNumber<T>(text)) return *value;
  throw std::invalid_argument(Concat("not a number of this kind: \"", text.substr(0, 100), "\""));
}

#define INSTANTIATE(T)                                    \
  template std::optional<T> ReadNumber(std::string_view); \
  template T ParseNumber(std::string_view);
INSTANTIATE(int8_t)
INSTANTIATE(uint8_t)
INSTANTIATE(int16_t)
INSTANTIATE(uint16_t)
INSTANTIATE(int32_t)
INSTANTIATE(uint32_t)
INSTANTIATE(int64_t)
INSTANTIATE(uint64_t)
INSTANTIATE(float)
INSTANTIATE(double)
#undef INSTANTIATE

std::string Format(std::string_view pattern, std::span<const std::string> arguments) {
  std::string text;
  for (size_t i = 0; i < pattern.size(); ++i) {
    const char each = pattern[i];
    if (each == '{' || each == '}') {
      if (i + 1 < pattern.size() && pattern[i + 1] == each) {
        ++i;
      } else if (const size_t end = pattern.find('}', i); each == '{' && end != std::string_view::npos) {
        size_t index = 0;
        const char* last = pattern.data() + end;
        const auto read = std::from_chars(pattern.data() + i + 1, last, index);
        if (read.ec == std::errc() && read.ptr == last && index < arguments.size()) {
          text += arguments[index];
          i = end;
          continue;
        }
      }
    }
    text += each;
  }
  return text;
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  for (;;) {
    const size_t end = text.find(separator);
    parts.push_back(text.substr(0, end));
    if (end == std::string_view::npos) return parts;
    text.remove_prefix(end + 1);
  }
}

std::string_view Trim(std::string_view text) {
  text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
  return text.substr(0, text.find_last_not_of(blanks) + 1);
}

std::string ReplaceAll(std::string_view text, std::string_view what, std::string_view with) {
  std::string result;
  for (;;) {
    const size_t found = what.empty() ? std::string_view::npos : text.find(what);
    result += text.substr(0, found);
    if (found == std::string_view::npos) return result;
    result += with;
    text.remove_prefix(found + what.size());
  }
}

std::string LowerCase(std::string_view text) {
  std::string result(text);
  for (char& each : result)
    if (each >= 'A' && each <= 'Z') each += 'a' - 'A';
  return result;
}

namespace detail {

std::string Join(std::initializer_list<Piece> pieces) {
  size_t size = 0;
  for (const Piece& piece : pieces) size += piece.Text().size();
  std::string text;
  text.reserve(size);
  for (const Piece& piece : pieces) text += piece.Text();
  return text;
}

std::string IntegerText(long long value) {
  return std::to_string(value);
}
std::string IntegerText(unsigned long long value) {
  return std::to_string(value);
}

}  // namespace detail
}  // namespace engine
