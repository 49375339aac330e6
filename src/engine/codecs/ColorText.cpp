#include "engine/codecs/ColorText.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>

namespace engine {

std::optional<Color> ReadColor(std::string_view text) {
  if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return std::nullopt;
  text.remove_prefix(1);
  uint32_t value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  if (text.size() == 6) value = value << 8 | 0xFF;
  const auto channel = [&](int shift) { return (value >> shift & 0xFF) / 255.0f; };
  return Color{channel(24), channel(16), channel(8), channel(0)};
}

std::string ColorDigits(const Color& color) {
  std::string digits;
  for (const float channel : {color.r, color.g, color.b}) {
    const int value = std::lround(std::clamp(channel, 0.0f, 1.0f) * 255);
    digits += "0123456789ABCDEF"[value >> 4];
    digits += "0123456789ABCDEF"[value & 15];
  }
  return digits;
}

}  // namespace engine
