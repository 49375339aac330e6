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
  Custom  // by the tween's curve
};

// Maps a fraction of the time to a fraction of the change; exact at 0 and 1.
float Eased(Ease ease, float fraction);

}  // namespace engine
