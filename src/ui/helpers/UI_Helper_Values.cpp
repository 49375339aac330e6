#include <charconv>
#include <stdexcept>

#include "engine/codecs/Text.h"
#include "ui/helpers/UI_Helper.h"

engine::Color UI_Helper::StringToColor(std::string_view colorStr) {
  if (colorStr.size() == 7 && colorStr.starts_with('#')) colorStr.remove_prefix(1);
  if (colorStr.size() == 8 && colorStr.starts_with("0x")) colorStr.remove_prefix(2);
  if (colorStr.size() != 6) return engine::Color::Black();
  uint32_t rgb = 0;
  const auto [end, error] = std::from_chars(colorStr.data(), colorStr.data() + 6, rgb, 16);
  if (error != std::errc() || end != colorStr.data() + 6)
    throw std::invalid_argument("\"" + std::string(colorStr) + "\" is no colour");
  const auto part = [=](int shift) { return static_cast<float>(rgb >> shift & 0xFF) / 255; };
  return {part(16), part(8), part(0), 1};
}

engine::Vector3 UI_Helper::StringToVec3(std::string_view str, char spl) {
  const auto parts = engine::Split(str, spl);
  if (parts.size() != 3) return engine::Vector3::One();
  const auto x = engine::ReadNumber<float>(parts[0]);
  const auto y = engine::ReadNumber<float>(parts[1]);
  const auto z = engine::ReadNumber<float>(parts[2]);
  if (!x || !y || !z) return engine::Vector3::One();
  return {*x, *y, *z};
}

float UI_Helper::StringToFloat(std::string_view str) {
  return engine::ReadNumber<float>(str).value_or(0);
}
