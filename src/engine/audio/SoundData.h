#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace engine {

// A sound in memory: 16 bits for each sample, left and right in turn when there are two channels.
struct SoundData {
  int channels = 1;  // or 2
  int rate = 44100;  // samples of a channel a second
  std::vector<int16_t> samples;

  float Length() const { return static_cast<float>(samples.size()) / static_cast<float>(channels * rate); }

  // From the bytes of an OGG or WAV file. Throws std::runtime_error, which says what is wrong.
  static SoundData Decode(std::string_view bytes);

  // Makes room for so many samples. Throws for more than twelve minutes of music: silence packs to nothing.
  void Resize(size_t count);
};

}  // namespace engine
