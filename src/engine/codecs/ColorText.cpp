/*
 * Reads a colour by bringing names and short forms to one number of eight hexadecimal digits,
 * which is then split into four channels. ColorDigits goes the other way, without the opacity.
 */
#include "engine/codecs/ColorText.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <string>
#include <utility>

#include "engine/codecs/Text.h"

namespace engine {

std::optional<Color> ReadColor(std::string_view text) {
  static constexpr std::pair<std::string_view, std::string_view> names[] = {
      {"black", "#000000"},   {"white", "#FFFFFF"},  {"red", "#FF0000"},    {"green", "#008000"},
      {"blue", "#0000FF"},    {"yellow", "#FFFF00"}, {"orange", "#FFA500"}, {"grey", "#808080"},
      {"gray", "#808080"},    {"cyan", "#00FFFF"},   {"aqua", "#00FFFF"},   {"magenta", "#FF00FF"},
      {"fuchsia", "#FF00FF"}, {"purple", "#800080"}, {"brown", "#A52A2A"},  {"lime", "#00FF00"},
      {"navy", "#000080"},    {"teal", "#008080"},   {"olive", "#808000"},  {"maroon", "#800000"},
      {"silver", "#C0C0C0"}};
  const std::string lowerCase = LowerCase(text);
  const auto named = std::ranges::find(names, lowerCase, [](const auto& each) { return each.first; });
  // A name only stands for its digits, which then take the same path as any other text.
  if (named != std::end(names)) text = named->second;
  if (!text.starts_with('#')) return std::nullopt;
  text.remove_prefix(1);

  std::string digits;
  // Short forms double each digit: "F80" becomes "FF8800", and the next line makes it opaque,
  // "FF8800FF". Other lengths don't reach eight digits and are refused below.
  for (const char digit : text) digits.append(text.size() <= 4 ? 2 : 1, digit);
  if (digits.size() == 6) digits += "FF";
  uint32_t value = 0;
  const char* end = digits.data() + digits.size();
  const auto read = std::from_chars(digits.data(), end, value, 16);
  // from_chars stops at the first character that is no digit, so "12G45678" would read as 0x12
  // without the test of where it ended.
  if (digits.size() != 8 || read.ec != std::errc() || read.ptr != end) return std::nullopt;
  // Red is in the highest byte: in 0xFF8800FF a shift of 16 gives 0x88, which is 136 / 255 or
  // about 0.53.
  const auto channel = [&](int shift) { return (value >> shift & 0xFF) / 255.0f; };
  return Color{channel(24), channel(16), channel(8), channel(0)};
}

std::string ColorDigits(const Color& color) {
  std::string digits;
  for (const float channel : {color.r, color.g, color.b}) {
    // The limits keep both indices below within the 16 digits. 0.5 gives 127.5, rounded to 128,
    // written "80".
    const int value = std::lround(std::clamp(channel, 0.0f, 1.0f) * 255);
    digits += "0123456789ABCDEF"[value >> 4];
    digits += "0123456789ABCDEF"[value & 15];
  }
  return digits;
}

}  // namespace engine
