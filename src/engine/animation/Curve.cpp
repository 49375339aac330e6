#include "engine/animation/Curve.h"

#include <algorithm>

#include "engine/core/Class.h"

namespace engine {

Curve Curve::Lines(const std::vector<Vector2>& points) {
  std::vector<Key> keys;
  for (const Vector2& point : points) keys.push_back({point.x, point.y});
  std::ranges::stable_sort(keys, {}, &Key::time);
  for (size_t i = 1; i < keys.size(); ++i) {
    const float seconds = keys[i].time - keys[i - 1].time;
    const float slope = seconds > 0 ? (keys[i].value - keys[i - 1].value) / seconds : 0;
    keys[i - 1].outSlope = keys[i].inSlope = slope;
  }
  return Curve(std::move(keys));
}

void Curve::SetKeys(std::vector<Key> keys) {
  std::ranges::stable_sort(keys, {}, &Key::time);
  keys_ = std::move(keys);
}

float Curve::At(float time) const {
  if (keys_.empty()) return 0;
  const auto after = std::ranges::upper_bound(keys_, time, {}, &Key::time);
  if (after == keys_.begin()) return keys_.front().value;
  if (after == keys_.end()) return keys_.back().value;
  const Key& from = after[-1];
  const Key& to = *after;
  const float length = to.time - from.time;
  const float t = (time - from.time) / length;
  const float t2 = t * t, t3 = t2 * t;
  return from.value * (2 * t3 - 3 * t2 + 1) + to.value * (3 * t2 - 2 * t3) +
         length * (from.outSlope * (t3 - 2 * t2 + t) + to.inSlope * (t3 - t2));
}

void Describe(Class<Curve::Key>& type) {
  type.Field<&Curve::Key::time>()
      .Field<&Curve::Key::value>()
      .Field<&Curve::Key::inSlope>()
      .Field<&Curve::Key::outSlope>();
}

void Describe(Class<Curve>& type) {
  type.Field<&Curve::Keys, &Curve::SetKeys>("keys").Property<&Curve::Length>();
  type.Method<&Curve::At>();
}

Curve Convert<Curve>::From(const Value& value) {
  const auto* script = value.As<std::shared_ptr<ScriptReference>>();
  if (value.As<std::shared_ptr<const Value::List>>() || (script && !(*script)->Items().empty()))
    return Curve::Lines(FromValue<std::vector<Vector2>>(value));
  const auto record = FromValue<std::shared_ptr<Curve>>(value);
  return record ? *record : Curve();
}

Value Convert<Curve>::To(const Curve& curve) {
  return Record{std::make_shared<Curve>(curve), classOf<Curve>};
}

}  // namespace engine
