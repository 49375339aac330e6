// Values out of texts of the game tables.
#include <charconv>
#include <stdexcept>

#include "engine/codecs/Text.h"
#include "ui/helpers/UI_Helper.h"

using engine::Color;

Color UI_Helper::StringToColor(std::string_view colorStr) {
  if (colorStr.size() == 7 && colorStr.starts_with('#')) colorStr.remove_prefix(1);
  if (colorStr.size() == 8 && colorStr.starts_with("0x")) colorStr.remove_prefix(2);
  if (colorStr.size() != 6) return Color::Black();
  uint32_t rgb = 0;
  const auto [end, error] = std::from_chars(colorStr.data(), colorStr.data() + 6, rgb, 16);
  if (error != std::errc() || end != colorStr.data() + 6)
    throw std::invalid_argument(engine::Concat("no colour: ", colorStr));
  const auto part = [=](int shift) { return static_cast<float>(rgb >> shift & 0xFF) / 255; };
  return {part(16), part(8), part(0), 1};
}

// None unless the text has exactly so many numbers.
static std::optional<std::vector<float>> ReadNumbers(std::string_view text, char separator, size_t count) {
  std::vector<float> numbers;
  for (const std::string_view part : engine::Split(text, separator))
    if (const auto number = engine::ReadNumber<float>(part))
      numbers.push_back(*number);
    else
      return std::nullopt;
  return numbers.size() == count ? std::optional(std::move(numbers)) : std::nullopt;
}

engine::Vector3 UI_Helper::StringToVec3(std::string_view str, char spl) {
  const auto n = ReadNumbers(str, spl, 3);
  return n ? engine::Vector3{(*n)[0], (*n)[1], (*n)[2]} : engine::Vector3::One();
}
engine::Vector4 UI_Helper::StringToVec4(std::string_view str, char spl) {
  const auto n = ReadNumbers(str, spl, 4);
  return n ? engine::Vector4{(*n)[0], (*n)[1], (*n)[2], (*n)[3]} : engine::Vector4{};
}

float UI_Helper::StringToFloat(std::string_view str) {
  return engine::ReadNumber<float>(str).value_or(0);
}
