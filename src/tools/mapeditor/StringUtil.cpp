/*
 * Turns the text of vectors, quaternions and colours into values. Each function tells Numbers how
 * many numbers to expect and how many characters stand before the first.
 */
#include "tools/mapeditor/StringUtil.h"

#include <array>
#include <stdexcept>

#include "engine/codecs/Text.h"

// The numbers between a prefix and the last character. What follows the last one counts to it.
template <size_t count>
static std::array<float, count> Numbers(std::string_view text, size_t prefix) {
  // Without this check the length below would wrap round to a huge one: "(" has one character, but
  // a prefix of 1 needs at least two.
  if (text.size() < prefix + 1) throw std::invalid_argument("too short for a vector");
  text = text.substr(prefix, text.size() - prefix - 1);
  std::array<float, count> numbers;
  for (size_t i = 0; i < count; ++i) {
    // From "(1, 2.5)" the text left is "1, 2.5". The first number ends at the comma, and " 2.5"
    // with its blank remains for the second.
    const size_t end = i + 1 < count ? text.find(',') : text.size();
    if (end == text.npos) throw std::invalid_argument("too few numbers for a vector");
    numbers[i] = engine::ParseNumber<float>(text.substr(0, end));
    // After the last number, end is the size of the text, and removing one more character than
    // there are would be undefined.
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return numbers;
}

engine::Vector2 StringUtil::StringToVector2(std::string_view str) {
  const auto [x, y] = Numbers<2>(str, 1);
  return {x, y};
}

engine::Vector3 StringUtil::StringToVector3(std::string_view str) {
  const auto [x, y, z] = Numbers<3>(str, 1);
  return {x, y, z};
}

engine::Vector4 StringUtil::StringToVector4(std::string_view str) {
  const auto [x, y, z, w] = Numbers<4>(str, 1);
  return {x, y, z, w};
}

engine::Quaternion StringUtil::StringToQuaternion(std::string_view str) {
  const auto [x, y, z, w] = Numbers<4>(str, 1);
  return {x, y, z, w};
}

engine::Color StringUtil::StringToColor4(std::string_view str) {
  const auto [r, g, b, a] = Numbers<4>(str, std::string_view("RGBA(").size());
  return {r, g, b, a};
}
