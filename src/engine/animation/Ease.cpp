#include "engine/animation/Ease.h"

#include <cmath>

namespace engine {
namespace {

using Shape = float (*)(float);  // the slow start

constexpr Shape shapes[] = {
    [](float x) { return 1 - std::cos(x * std::numbers::pi_v<float> / 2); },
    [](float x) { return x * x; },
    [](float x) { return x * x * x; },
    [](float x) { return x * x * x * x; },
};

}  // namespace

float Eased(Ease ease, float fraction) {
  if (fraction <= 0) return 0;
  if (fraction >= 1) return 1;
  if (ease <= Ease::Linear || ease >= Ease::Custom) return fraction;  // scripts may give any number
  const int index = static_cast<int>(ease) - 1;
  const Shape in = shapes[index / 3];
  switch (index % 3) {
    case 0:
      return in(fraction);
    case 1:
      return 1 - in(1 - fraction);
    default:
      return fraction < 0.5f ? in(2 * fraction) / 2 : 1 - in(2 - 2 * fraction) / 2;
  }
}

}  // namespace engine
