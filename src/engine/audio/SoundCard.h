#pragma once

#include <vector>

namespace engine {

// Plays the voices on the device that the desktop uses. It is opened when the first sound is made.
class SoundCard {
 public:
  static bool IsOpen();

  // Before the first sound is made: nothing is played, and Render gives what would have been.
  static void UseLoopback();
  // The next seconds of the mix: left and right samples in turn, from -1 to 1. Empty without the loopback.
  static std::vector<float> Render(float seconds);
};

}  // namespace engine
