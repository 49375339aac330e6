#pragma once

#include <vector>

#include "engine/core/Convert.h"

namespace engine {

// A number that changes over time: cubic Hermite between its keys, and held before the first and after the
// last.
class Curve {
 public:
  struct Key {
    float time = 0, value = 0;
    float inSlope = 0, outSlope = 0;  // before and after the key
    bool operator==(const Key&) const = default;
  };

  Curve() : Curve({{0, 0}, {1, 1}}) {}
  explicit Curve(std::vector<Key> keys) { SetKeys(std::move(keys)); }
  // Straight lines through the points (time, value).
  static Curve Lines(const std::vector<Vector2>& points);

  const std::vector<Key>& Keys() const { return keys_; }  // in order of time
  void SetKeys(std::vector<Key> keys);
  float Length() const { return keys_.empty() ? 0 : keys_.back().time; }

  float At(float time) const;  // 0 without keys
  bool operator==(const Curve&) const = default;

 private:
  std::vector<Key> keys_;
};
void Describe(Class<Curve::Key>& type);
void Describe(Class<Curve>& type);

// In a template: a list of points [[time, value], ...] joined by straight lines, or the record with its keys.
template <>
struct Convert<Curve> {
  static Curve From(const Value& value);
  static Value To(const Curve& curve);
};

}  // namespace engine
