#pragma once

namespace engine {

// How a change speeds up and slows down.
enum class Ease {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  Custom  // by a curve of its own
};

// From 0 to 1; exact at both ends.
float Eased(Ease ease, float share);

void RegisterEase();

}  // namespace engine
