#pragma once

#include <vector>

namespace engine {

// The device that voices play on. It is opened when the first sound is made.
class SoundCard {
 public:
  static bool IsOpen();

  // For tests, before the first sound is made: nothing is played, and Render gives what would have been.
  static void UseLoopback();
  // The next seconds of the mix: left and right samples in turn, from -1 to 1. Empty without the loopback.
  static std::vector<float> Render(float seconds);
};

}  // namespace engine
