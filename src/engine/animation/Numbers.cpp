#include "engine/animation/Numbers.h"

#include "engine/core/Convert.h"

namespace engine {

Vector4 NumbersOf(const Value& value) {
  return std::visit(
      [&](const auto& content) -> Vector4 {
        using T = std::remove_cvref_t<decltype(content)>;
        if constexpr (std::is_arithmetic_v<T>)
          return {static_cast<float>(content)};
        else if constexpr (detail::Tuple<T>)
          return ToNumbers(content);
        else
          return detail::TupleFromValue(value, 4);
      },
      value.Raw());
}

Value ValueLike(const Value& other, const Vector4& numbers) {
  return std::visit(
      [&](const auto& content) -> Value {
        using T = std::remove_cvref_t<decltype(content)>;
        if constexpr (std::same_as<T, bool>)
          return numbers.x >= 0.5f;
        else if constexpr (std::integral<T>)
          return static_cast<int64_t>(std::lround(numbers.x));
        else if constexpr (std::floating_point<T>)
          return numbers.x;
        else if constexpr (detail::Tuple<T>)
          return FromNumbers<T>(numbers);
        else
          return other;
      },
      other.Raw());
}

Vector4 Lerp(const Vector4& from, const Vector4& to, float fraction) {
  if (fraction == 1) return to;
  return {Lerp(from.x, to.x, fraction), Lerp(from.y, to.y, fraction), Lerp(from.z, to.z, fraction),
          Lerp(from.w, to.w, fraction)};
}

}  // namespace engine
