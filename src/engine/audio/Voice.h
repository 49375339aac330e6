#pragma once

#include <memory>

#include "engine/audio/SoundData.h"
#include "engine/core/Math.h"

// Playback on the sound card. Without a card all of this does nothing, so callers track the time themselves.
namespace engine {

// A sound as the card keeps it, for all voices that play it.
class VoiceBuffer {
 public:
  explicit VoiceBuffer(const SoundData& sound);
  ~VoiceBuffer();
  VoiceBuffer(const VoiceBuffer&) = delete;
  VoiceBuffer& operator=(const VoiceBuffer&) = delete;

 private:
  friend class Voice;
  unsigned name_ = 0;
};

// One playing of a sound. It stops when it is destroyed.
class Voice {
 public:
  Voice(std::shared_ptr<const VoiceBuffer> buffer, bool loops);
  ~Voice();
  Voice(const Voice&) = delete;
  Voice& operator=(const Voice&) = delete;

  void Play();  // for the first time, or after a pause
  void Pause();
  void SetVolume(float volume);  // 0 to 1
  void SetLoops(bool loops);
  // As the listener sees it: x right, y up, z ahead. Only its direction counts, and only for one channel.
  void SetDirection(const Vector3& direction);

 private:
  std::shared_ptr<const VoiceBuffer> buffer_;
  unsigned name_ = 0;
};

}  // namespace engine
