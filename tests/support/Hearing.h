#pragma once

#include <cmath>

#include "engine/audio/Sound.h"
#include "engine/audio/SoundCard.h"

// A test program that includes this file plays on no speakers; it can listen to what it plays.
inline const bool usesLoopback = (engine::SoundCard::UseLoopback(), true);

// The root mean square of each channel.
struct Loudness {
  float left = 0, right = 0;
  float Both() const { return (left + right) / 2; }
};

// Lets a tenth of a second of sound pass. The first half is skipped: changes of volume are smoothed.
inline Loudness Hear() {
  engine::SoundCard::Render(0.05f);
  const std::vector<float> samples = engine::SoundCard::Render(0.05f);
  float sums[2] = {};
  for (size_t i = 0; i < samples.size(); ++i) sums[i % 2] += samples[i] * samples[i];
  return {std::sqrt(sums[0] * 2 / samples.size()), std::sqrt(sums[1] * 2 / samples.size())};
}

// A steady tone at half the full level.
inline engine::Held<engine::Sound> Tone(float seconds) {
  engine::SoundData data{1, 8000, {}};
  for (int i = 0; i < seconds * data.rate; ++i)
    data.samples.push_back(static_cast<int16_t>(16384 * std::sin(i * std::numbers::pi / 10)));
  return engine::MakeAsset<engine::Sound>(data);
}
