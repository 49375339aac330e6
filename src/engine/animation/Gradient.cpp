#include "engine/animation/Gradient.h"

#include <algorithm>

#include "engine/core/Class.h"

namespace engine {
namespace {

template <class Key, class V>
V Blend(const std::vector<Key>& keys, V Key::*value, float time, const V& withoutKeys) {
  if (keys.empty()) return withoutKeys;
  const auto after = std::ranges::upper_bound(keys, time, {}, &Key::time);
  if (after == keys.begin()) return keys.front().*value;
  if (after == keys.end()) return keys.back().*value;
  const Key& from = after[-1];
  return Lerp(from.*value, *after.*value, (time - from.time) / (after->time - from.time));
}

}  // namespace

void Gradient::SetColors(std::vector<ColorKey> keys) {
  std::ranges::stable_sort(keys, {}, &ColorKey::time);
  colors_ = std::move(keys);
}

void Gradient::SetAlphas(std::vector<AlphaKey> keys) {
  std::ranges::stable_sort(keys, {}, &AlphaKey::time);
  alphas_ = std::move(keys);
}

Color Gradient::At(float time) const {
  Color color = Blend(colors_, &ColorKey::color, time, Color::White());
  color.a = Blend(alphas_, &AlphaKey::alpha, time, 1.0f);
  return color;
}

void Describe(Class<Gradient::ColorKey>& type) {
  type.Field<&Gradient::ColorKey::time>().Field<&Gradient::ColorKey::color>();
}

void Describe(Class<Gradient::AlphaKey>& type) {
  type.Field<&Gradient::AlphaKey::time>().Field<&Gradient::AlphaKey::alpha>();
}

void Describe(Class<Gradient>& type) {
  type.Field<&Gradient::Colors, &Gradient::SetColors>("colors")
      .Field<&Gradient::Alphas, &Gradient::SetAlphas>("alphas")
      .Method<&Gradient::At>();
}

}  // namespace engine
