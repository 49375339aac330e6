#pragma once

#include <cstring>

#include "engine/core/Convert.h"

// Whatever is animated is one to four numbers: a number, a point, a colour. Unused ones are 0.
namespace engine {

template <class T>
concept Animatable = std::same_as<T, float> || detail::Tuple<T>;

template <Animatable T>
Vector4 ToNumbers(const T& value) {
  Vector4 numbers;
  std::memcpy(&numbers.x, &value, sizeof value);
  return numbers;
}
template <Animatable T>
T FromNumbers(const Vector4& numbers) {
  T value;
  std::memcpy(static_cast<void*>(&value), &numbers, sizeof value);
  return value;
}

// The numbers in a value. It may also be a list of numbers, as templates write it; a missing fourth one is 1.
Vector4 NumbersOf(const Value& value);
// Numbers as a value of the same kind as another one.
Value ValueLike(const Value& other, const Vector4& numbers);

Vector4 Lerp(const Vector4& from, const Vector4& to, float fraction);

}  // namespace engine
