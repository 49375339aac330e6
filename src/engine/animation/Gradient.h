#pragma once

#include <vector>

#include "engine/core/Convert.h"

namespace engine {

// A colour over the times 0 to 1, with separate keys for colour and alpha; white without keys.
class Gradient {
 public:
  struct ColorKey {
    float time = 0;
    Color color = Color::White();  // its alpha is ignored
    bool operator==(const ColorKey&) const = default;
  };
  struct AlphaKey {
    float time = 0;
    float alpha = 1;
    bool operator==(const AlphaKey&) const = default;
  };

  const std::vector<ColorKey>& Colors() const { return colors_; }  // in order of time
  void SetColors(std::vector<ColorKey> keys);
  const std::vector<AlphaKey>& Alphas() const { return alphas_; }
  void SetAlphas(std::vector<AlphaKey> keys);

  Color At(float time) const;
  bool operator==(const Gradient&) const = default;

 private:
  std::vector<ColorKey> colors_;
  std::vector<AlphaKey> alphas_;
};
void Describe(Class<Gradient::ColorKey>& type);
void Describe(Class<Gradient::AlphaKey>& type);
void Describe(Class<Gradient>& type);

// In a template: a list of points [[time, colour], ...], or the record with its keys.
template <>
struct Convert<Gradient> {
  static Gradient From(const Value& value);
  static Value To(const Gradient& gradient);
};

}  // namespace engine
