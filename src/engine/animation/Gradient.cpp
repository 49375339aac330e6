#include "engine/animation/Gradient.h"

#include <algorithm>

#include "engine/core/Class.h"

namespace engine {
namespace {

template <class Key, class V>
V Blend(const std::vector<Key>& keys, V Key::* value, float time, const V& withoutKeys) {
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

Gradient Convert<Gradient>::From(const Value& value) {
  const auto* script = value.As<std::shared_ptr<ScriptReference>>();
  if (!value.As<std::shared_ptr<const Value::List>>() && !(script && !(*script)->Items().empty())) {
    const auto record = FromValue<std::shared_ptr<Gradient>>(value);
    return record ? *record : Gradient();
  }
  std::vector<Gradient::ColorKey> colors;
  std::vector<Gradient::AlphaKey> alphas;
  for (const std::vector<Value>& point : FromValue<std::vector<std::vector<Value>>>(value)) {
    if (point.size() != 2) throw ValueError("expected [time, colour]");
    colors.push_back({FromValue<float>(point[0]), FromValue<Color>(point[1])});
    alphas.push_back({colors.back().time, colors.back().color.a});
  }
  Gradient gradient;
  gradient.SetColors(std::move(colors));
  gradient.SetAlphas(std::move(alphas));
  return gradient;
}

Value Convert<Gradient>::To(const Gradient& gradient) {
  return Record{std::make_shared<Gradient>(gradient), classOf<Gradient>};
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
