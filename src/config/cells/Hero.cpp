#include "config/cells/Hero.h"

#include <charconv>

#include "engine/codecs/Text.h"
#include "util/UT_Helper.h"
#include "util/UT_Math.h"

namespace cells {
namespace {

engine::Vector3 ReadPlace(std::string_view text) {
  const auto parts = engine::Split(text, ' ');
  if (parts.size() != 3) return engine::Vector3::One();
  float numbers[3];
  for (int i = 0; i < 3; ++i) {
    const auto number = engine::ReadNumber<float>(parts[i]);
    if (!number) return engine::Vector3::One();
    numbers[i] = *number;
  }
  return {numbers[0], numbers[1], numbers[2]};
}

engine::Color ReadColor(std::string_view text) {
  if (text.starts_with('#')) text.remove_prefix(1);
  if (text.starts_with("0x")) text.remove_prefix(2);
  uint32_t rgb = 0;
  const auto [end, error] = std::from_chars(text.begin(), text.end(), rgb, 16);
  if (text.size() != 6 || error != std::errc() || end != text.end()) return engine::Color::Black();
  const auto share = [rgb](int shift) { return static_cast<float>(rgb >> shift & 0xFF) / 255; };
  return {share(16), share(8), share(0), 1};
}

struct NumberKey {
  std::string_view key;
  std::optional<float> Light::*number;
};
constexpr NumberKey numberKeys[] = {
    {"intensity", &Light::intensity}, {"indirect", &Light::indirect},     {"strength", &Light::strength},
    {"bias", &Light::bias},           {"normalbias", &Light::normalBias}, {"nearplane", &Light::nearPlane},
};

}  // namespace

Light ReadLight(std::string_view cell) {
  Light light;
  for (const std::string_view part : engine::Split(cell, '|')) {
    const auto pieces = engine::Split(part, '=');
    if (pieces.size() != 2) continue;
    const std::string key = engine::LowerCase(pieces[0]);
    if (key == "pos") light.position = ReadPlace(pieces[1]);
    if (key == "rotate") light.rotation = ReadPlace(pieces[1]);
    if (key == "color") light.color = ReadColor(pieces[1]);
    for (const NumberKey& each : numberKeys)
      if (key == each.key) light.*each.number = UT_Math::ParseFloat(pieces[1]);
  }
  return light;
}

ItemCount RecruitCost(const CF_HeroList::DataEntry* hero) {
  if (!hero) return {};
  const auto cost = UT_Helper::ParseVectorInt4Parameter(hero->SyntheticQuantity);
  return {cost->Y, cost->W};
}

std::vector<float> Numbers(std::string_view cell) {
  return cell.empty() ? std::vector<float>()
                      : UT_Helper::ParseFloatList(engine::ReplaceAll(cell, "|", " "), ' ');
}

}  // namespace cells
